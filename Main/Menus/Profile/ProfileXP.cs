/*
 * Shows how far the player is from the next level and what it will give. The constructor builds
 * the panel once, with a fixed set of reward cells; the Init with values refills it, and the one
 * without hides it.
 */
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Profile;

/// The progress to the next level and its reward.
public sealed class ProfileXP : Component
{
    readonly UIProgressBar xp;
    readonly SceneObject rewardContainer = new(
        "Rewards",
        RectTransform.At(Anchor.MiddleRight, -20, 2, 560, 124),
        new Row { spacing = 18, childAlignment = Anchor.MiddleRight }
    );
    readonly Label rewardNames = Skin.Sentence("", 22, smallest: 12, align: HorizontalAlignment.Left);
    /// <summary>
    /// These four cells are reused by Init, and their number limits how many rewards appear.
    /// </summary>
    readonly UIReward[] uiRewards = [UIReward.Create(122), UIReward.Create(122), UIReward.Create(122), UIReward.Create(122)];

    public ProfileXP(RectTransform rect)
    {
        rewardContainer.Add(uiRewards.Select(cell => cell.owner));
        // Adding this component to the new object makes that object its owner, which both Init
        // methods switch on or off.
        new SceneObject("Experience", rect, new Piece("panel-paper") { raycastTarget = false })
        {
            Skin.Art("currencies/PLAYER_XP", Skin.At(18, 24, 92, 92)),
            Skin.Text(Skin.Print("", 32, align: HorizontalAlignment.Left), Skin.At(126, 10, 400, 42), "PROFILE_NEXT_LEVEL"),
            UIProgressBar.Create(Skin.At(122, 52, 560, 48), out xp, "violet"),
            new SceneObject("Names", Skin.At(126, 102, 560, 36), rewardNames),
            rewardContainer,
        }.Add(this);
    }

    public void Init() => owner.Active = false;

    public void Init(long value, long max, IEnumerable<BaseCost> rewards)
    {
        owner.Active = true;
        xp.Refresh(value, max);
        var items = GameDataManager.Current!.GetItemDataList();
        // Unknown and hidden items drop out before the limit applies, so six rewards with two
        // hidden ones still fill four cells. The lookups by costId below rely on this filter.
        var shown = rewards.Where(r => items.GetValueOrDefault(r.costId) is { IsHidden: false }).Take(uiRewards.Length).ToList();
        rewardContainer.Active = shown.Count > 0;
        // Runs through all cells, so that those left from a longer list are switched off.
        foreach (var (i, cell) in uiRewards.Index())
        {
            cell.owner.Active = i < shown.Count;
            if (i < shown.Count)
                cell.Init(items[shown[i].costId], shown[i].quantity, key: KeyOf(items[shown[i].costId], shown[i].quantity));
        }
        rewardNames.text = string.Join(" - ", shown.Select(r => Tell(items[r.costId], r.quantity)));
    }

    /// <summary>
    /// Without a key the amount is written plainly: 50 gives "x50" before the item's name.
    /// </summary>
    static string Tell(ItemData item, long quantity) =>
        $"{(KeyOf(item, quantity) is { } key ? TextProvider.GetText(key, $"{quantity}") : $"x{quantity}")} {TextProvider.GetText(item.nameLoca)}";

    /// <summary>
    /// Idle hours have their own wording by amount; null means the plain number is used.
    /// </summary>
    static string? KeyOf(ItemData item, long quantity) =>
        item.itemType == ItemType.IDLE_HOURS ? RewardUtils.GetIdleHoursKey(quantity) : null;
}
