using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.Core;

namespace Tarnwick.Main.UI;

/// Shows received rewards one after the other.
public class PopupResultRewards : BasePopup
{
    const float cell = 156;

    /// Above and below the rewards.
    const int margin = 12;

    /// Stays free below the last reward while they appear.
    const float below = 20;

    protected readonly UIRewardAnimationController anim = new();
    protected readonly ScrollView scroll;
    readonly MenuSound? rewardSound = BattleSounds.First("reward-pop");

    protected PopupResultRewards(RectTransform cells)
    {
        genericSoundOnAppear = GenericButtonSfxEnum.None;
        scroll = Skin.Scroll(
            cells,
            false,
            new GridLayout
            {
                cellSize = new(cell),
                spacing = new(18, 18),
                padding = new(20, 20, margin, margin),
                childAlignment = Anchor.UpperCenter,
                centresLastRow = true,
            }
        );
        // Enabled when all rewards are shown.
        scroll.vertical = false;
    }

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        anim.ClearRewardList();
        var rewards = ((ResultRewardsData)navigationData).shownLoots;
        // A few rewards are shown larger, if there is room.
        var size = Math.Min(
            scroll.owner.rect!.sizeDelta.Y - 2 * margin,
            cell
                * rewards.Count switch
                {
                    1 => 1.5f,
                    2 or 3 => 1.25f,
                    _ => 1,
                }
        );
        scroll.content.owner.Need<GridLayout>().cellSize = new(size);
        foreach (var loot in rewards)
            anim.AddReward(
                RewardUtils.Create(true, loot.item, loot.quantity, scroll.content.owner, () => UIReward.Create(size), false, true)
            );
        // A single row keeps its places while it fills; several rows scroll.
        scroll.content.owner.Need<GridLayout>().keepsPlaces = rewards.Count <= 5;
        anim.StartAnim(rewardSound);
        anim.SetOnAnimationCompletedCallback(() => Delay(() => scroll.vertical = true, 0.5f));
        anim.SetOnAnimationRewardAppearCallback(ShowLast);
    }

    void ShowLast()
    {
        // The new cell may have begun a row.
        Layout.Rebuild(scroll.content);
        if (scroll.View.Size.Y >= scroll.content.Size.Y)
            return;
        scroll.verticalNormalizedPosition = 0;
        scroll.content.anchoredPosition += new Vector2(0, below);
    }

    /// The second press of a double click does not close what nobody has seen yet.
    public override void Dismiss()
    {
        if (anim.IsNoticed)
            base.Dismiss();
    }

    [Template("popup/SHOP_RESULT_POPUP")]
    static SceneObject Create()
    {
        var popup = new PopupResultRewards(Skin.Middle(1060, 372, 0, 60));
        return new("Rewards", RectTransform.Fill(), popup, popup.anim)
        {
            // The popup has no background of its own, and the texts of a window below would be visible between the rewards.
            new SceneObject("Shade", RectTransform.Fill(), new Image { color = Skin.Night.WithAlpha(0.7f), raycastTarget = false }),
            new SceneObject("Rays", Skin.Middle(1200, 1200), new Piece("rays") { raycastTarget = false }, new SlowTurn()),
            Skin.Art("warm-glow", Skin.Middle(760, 760)),
            Skin.Art("ribbon", Skin.Middle(740, 110, 0, -200))
                .With(Skin.Text(Skin.Words("", 60), RectTransform.Fill(80, 80, 0, 26), "REWARDS_TITLE")),
            popup.scroll.owner,
            Skin.CloseButton("BUTTON_OK", Tone.Green, Skin.Middle(380, 112, 0, 330), 54),
        };
    }
}
