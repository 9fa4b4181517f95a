/*
 * Draws a hero's star row and a bar of how far the shards go towards the next star. Create builds
 * the scene around a star container that the caller supplies. Init must run before UpdateDisplay,
 * because it sets up the stars and the callback for the end of the bar's run. UpdateDisplay takes
 * its numbers from a fresh UnitItemUtils and keeps the counts in fields, so that OnFilled can
 * later decide whether the bar turns to its full look.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Units;

/// The stars of a hero, and a bar of shards for the next one.
public sealed class ShardProgressBar : LoadedImage
{
    /// Looks of the bar: when there are enough shards for a star, and before.
    const string highlightLook = "green";
    const string standardLook = "honey";
    readonly Color textHighlightColor = Color.Hex("#D8FFC9");
    readonly Color textStandardColor = Skin.Cream;

    readonly UIStarContainer starContainer;
    readonly Label shardText;
    readonly ProgressBar progressBar = Skin.Bar("honey", RectTransform.Fill(), true);

    long shardCount;
    int shardsRequired;
    float finalRate;

    ShardProgressBar(UIStarContainer stars, float height)
    {
        starContainer = stars;
        shardText = Skin.Words("", height * 0.7f, wrap: false, smallest: 18);
        icon = new Icon { raycastTarget = false, preserveAspect = true };
    }

    public void Init()
    {
        starContainer.Init();
        progressBar.Value = 0;
        progressBar.onFillAnimationCompleteCallback = OnFilled;
    }

    /// With <paramref name="animate"/> the bar runs from before the <paramref name="shardGain"/> to now.
    public void UpdateDisplay(PlayableUnitData? data, bool animate, long shardGain)
    {
        if (data == null)
        {
            Log.Error("DisplayFromUnit requires a non null unit");
            return;
        }
        LoadIcon(data.GetShardIcon());
        var utils = new UnitItemUtils(data, UserInfo.Get().UnitManager.GetUnitConfig(data.internalId));
        shardCount = utils.availableShards;
        shardsRequired = utils.shardsRequired;
        shardText.text = utils.shardCountText;
        // The gain is capped at the shards now held, so a run does not start below 0: a gain of 30
        // with 20 held starts at 0.
        var start = shardCount - (animate ? Math.Min(shardGain, shardCount) : 0);
        // A maxed-out hero leaves shardsRequired at 0 in the new utils, so this test fails and
        // ShowFull runs without a division by zero.
        if (start < shardsRequired)
        {
            // Can pass 1: with 50 of 40 shards after a gain of 20 the bar runs from 0.75 to 1.25,
            // and OnFilled then switches to the full look.
            finalRate = shardCount / (float)shardsRequired;
            (progressBar.Look, shardText.color) = (standardLook, textStandardColor);
            // The count is hidden during the run and comes back in OnFilled.
            shardText.owner.Active = !animate;
            if (animate)
                progressBar.SetValueAnimated(start / (float)shardsRequired, finalRate);
            else
                progressBar.Value = finalRate;
        }
        else
            ShowFull();
        starContainer.SetStarLevel(utils.stars);
    }

    void OnFilled()
    {
        shardText.owner.Active = true;
        if (shardCount >= shardsRequired)
            ShowFull();
    }

    void ShowFull()
    {
        progressBar.Value = 1;
        (progressBar.Look, shardText.color) = (highlightLook, textHighlightColor);
        shardText.owner.Active = true;
    }

    public static SceneObject Create(RectTransform rect, UIStarContainer stars, out ShardProgressBar gauge)
    {
        var height = rect.sizeDelta.Y;
        gauge = new(stars, height);
        return new("Shards", rect, gauge)
        {
            gauge.progressBar.owner,
            new SceneObject("Count", RectTransform.Fill(40, 14, 0, 3), gauge.shardText),
            new SceneObject("Shard", RectTransform.At(Anchor.MiddleLeft, -26, 0, height * 1.7f, height * 1.7f), gauge.icon),
        };
    }
}
