/*
 * Fills one reusable bubble with the loots of a chest, places it under that chest and hides it
 * again on the next input. Open replaces the contents, activates the object and remembers the
 * focus, which OnFrame then compares with the current one.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Missions;

/// Shows the rewards of a chest below it. The next press anywhere closes it, or a key that moves the focus.
public sealed class ChestTip : Component
{
    Control? focus;

    public ChestTip() =>
        new SceneObject(
            "In the chest",
            Skin.Middle(150, 150),
            new Piece("tooltip") { raycastTarget = false },
            new Row { spacing = 14, padding = new(22, 22, 20, 24) },
            new SizeFitter { horizontalFit = FitMode.PreferredSize, verticalFit = FitMode.PreferredSize }
        )
            .Hidden()
            .Add(this);

    public void Open(SceneObject chest, List<Loot> loots)
    {
        // ToList copies the children first, because destroying them can change the list being
        // walked.
        foreach (var old in owner.Children.ToList())
            old.Destroy();
        foreach (var loot in loots)
            if (loot.GetLootData() is SimpleLootData { itemData: { } item } simple)
                RewardUtils.Create(false, item, simple.quantity, owner, () => UIReward.Create(108), true, false);
        // Keeps the tip within the page.
        var rect = owner.rect!;
        // The tip takes over the chest's relative position: for an anchor at 0.95, 95% of its
        // width lies to the left of the chest.
        rect.pivot = new(chest.rect!.anchorMin.X, 1);
        owner.Active = true;
        focus = Focus.Current;
        Layout.Rebuild(rect);
        owner.position = new(chest.ToWorld(new(0, chest.rect.Area.Min.Y - 12)), owner.position.Z);
    }

    protected override void OnFrame()
    {
        if (InputManager.InputEvent.inputType == InputType.Press || Focus.Current != focus)
            owner.Active = false;
    }
}
