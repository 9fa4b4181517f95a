using Tarnwick.Engine;
using Tarnwick.Main.Player;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Units;

/// The way to the next star: the stars that are there, and a bar of shards.
public sealed class ShardProgressBar : LoadedImage
{
    public UIStarContainer? starContainer;
    public required Label shardText;
    public required ProgressBar progressBar;
    public Color textHighlightColor = Color.Hex("#D8FFC9");
    public Color textStandardColor = Skin.Cream;

    /// Drawn bars, in the place of colours: one that can be emptied into a star, and the usual one.
    public string highlightLook = "green",
        standardLook = "honey";

    long shardCount;
    int shardsRequired;
    float finalRate;

    public void Init()
    {
        if (starContainer == null)
        {
            Log.Error("No star container configured in Shard progress bar");
            return;
        }
        starContainer.Init();
        progressBar.Value = 0;
        progressBar.onFillAnimationCompleteCallback = OnFilled;
    }

    /// An animated bar runs through the <paramref name="shardGain"/> that brought it here.
    public void UpdateDisplay(PlayableUnitData? data, bool animate, long shardGain)
    {
        if (data == null)
        {
            Log.Error("DisplayFromUnit requires a non null unit");
            return;
        }
        LoadIcon(ShardCount.Piece);
        var utils = new UnitItemUtils(data, UserInfo.Get().UnitManager.GetUnitConfig(data.internalId));
        shardCount = utils.availableShards;
        shardsRequired = utils.shardsRequired;
        shardText.text = utils.shardCountText;
        var start = shardCount - (animate ? Math.Min(shardGain, shardCount) : 0);
        if (!utils.maxedOut && start < shardsRequired)
        {
            finalRate = shardCount / (float)shardsRequired;
            (progressBar.Look, shardText.color) = (standardLook, textStandardColor);
            shardText.owner.SetActive(!animate);
            if (animate)
                progressBar.SetValueAnimated(start / (float)shardsRequired, finalRate);
            else
                progressBar.Value = finalRate;
        }
        else
            ShowFull();
        starContainer?.SetStarLevel(utils.stars);
    }

    void OnFilled()
    {
        shardText.owner.SetActive(true);
        if (shardCount >= shardsRequired)
            ShowFull();
    }

    void ShowFull()
    {
        progressBar.Value = 1;
        (progressBar.Look, shardText.color) = (highlightLook, textHighlightColor);
        shardText.owner.SetActive(true);
    }

    public static SceneObject Create(RectTransform rect, UIStarContainer? stars, out ShardProgressBar gauge)
    {
        var words = Skin.Words("", rect.sizeDelta.Y * 0.7f, wrap: false, smallest: 18);
        var icon = new Icon { raycastTarget = false, preserveAspect = true };
        var bar = Skin.Bar("honey", RectTransform.Fill(), out var progress, true);
        gauge = new()
        {
            icon = icon,
            shardText = words,
            progressBar = progress,
            starContainer = stars,
        };
        return new("Shards", rect, gauge)
        {
            bar,
            new SceneObject("Count", RectTransform.Fill(40, 14, 0, 3), words),
            new SceneObject("Shard", RectTransform.At(Anchor.MiddleLeft, -26, 0, rect.sizeDelta.Y * 1.7f, rect.sizeDelta.Y * 1.7f), icon),
        };
    }
}
