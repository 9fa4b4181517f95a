/*
 * Shows one item with its amount in a cell that can be filled, emptied and filled again. Create
 * builds the cell around a background that stays when Hide removes the item; Init puts an item in,
 * sets its click action and fades it in.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Crusher;

/// A cell of the crusher's grid, with or without an item.
public sealed class ItemGridElement : Component
{
    readonly UIReward reward;
    readonly Button button = new();
    readonly OpacityFadeIn fade = new() { fadeTime = 0.2f };

    ItemGridElement(float size)
    {
        reward = UIReward.Create(size, false);
        reward.owner.Add(fade);
    }

    /// <summary>
    /// Null while the cell is empty.
    /// </summary>
    public ItemData? Item { get; private set; }

    public void Init(ItemData item, long amount, Action click)
    {
        Item = item;
        reward.owner.Active = true;
        reward.Init(item, amount);
        // Cells are reused, so the previous item's action must go, or one click would run both.
        button.onClick.Clear();
        button.onClick.Add(click);
        button.interactable = true;
        FadeIn();
    }

    public void FadeIn() => fade.StartFade();

    public void Hide()
    {
        Item = null;
        reward.owner.Active = false;
        button.interactable = false;
    }

    public static ItemGridElement Create(float size)
    {
        // The item is 8 smaller than the cell, which matches the background's margin of 4 on each
        // side: a cell of 172 holds an item of 164.
        var place = new ItemGridElement(size - 8);
        return new SceneObject("Item", Skin.Middle(size, size), place.button, new GenericButtonSFX(GenericButtonSfxEnum.Open))
        {
            new SceneObject("Place", RectTransform.Fill(4, 4, 4, 4), new Piece("panel-dusk") { color = Color.White.WithAlpha(0.45f) }),
            place.reward.owner,
        }.Add(place);
    }
}
