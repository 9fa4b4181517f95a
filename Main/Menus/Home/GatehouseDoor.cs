/*
 * Builds a pressable card for one room and keeps its lock, its condition text and its shade in
 * step. Init sets these three together from a state, and OnPress reads them to decide between a
 * notice and opening the room. Unlock hands the return to BASIC to the shade as a callback.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Home;

/// The card of a room in the gatehouse. Some are unlocked by a battle.
sealed class GatehouseDoor : Component, IUnlockButton
{
    readonly Label condition = Skin.Words("", 34, wrap: false, smallest: 22);
    readonly LockedShade shade = new(RectTransform.Fill(), Skin.Middle(84, 84, 0, -24));
    readonly ScreenType room;
    bool isLocked;

    public GatehouseDoor(ScreenType room, string picture, string key)
    {
        this.room = room;
        // Field initialisers have already run, so the label and the shade exist although the card
        // itself is built below.
        Init(IUnlockButton.State.BASIC, "");
        new SceneObject(
            key,
            Skin.Middle(288, 288),
            new Piece("panel-paper"),
            new Button(OnPress),
            new GenericButtonSFX(GenericButtonSfxEnum.Open),
            this
        )
        {
            Skin.Framed(
                Skin.At(12, 12, 264, 200),
                new SceneObject("Room", RectTransform.Fill(), new Piece(picture) { raycastTarget = false })
                {
                    shade.owner,
                    Skin.Text(condition, RectTransform.At(Anchor.LowerCenter, 0, 14, 240, 46)),
                }
            ),
            Skin.Text(Skin.Print("", 34, smallest: 22), Skin.At(14, 216, 260, 58), key),
        };
    }

    public void Init(IUnlockButton.State state, string conditionText)
    {
        // LOCKED alone blocks a press. Another state that is not BASIC is shaded and shows its
        // text, yet a press still opens the room.
        isLocked = state == IUnlockButton.State.LOCKED;
        var isShaded = state != IUnlockButton.State.BASIC;
        condition.text = isShaded ? conditionText : "";
        shade.Show(isShaded, isShaded);
    }

    /// <summary>
    /// Until the shade runs the callback, isLocked keeps its value, so a press on a locked card
    /// still shows the condition.
    /// </summary>
    public void Unlock() => shade.Open(() => Init(IUnlockButton.State.BASIC, ""));

    void OnPress()
    {
        if (isLocked)
            PopupManager.NotifyUser(condition.text);
        else
            Navigation.BasicMenuOpen(room);
    }
}
