/*
 * Asks the player to confirm an action and runs a callback on consent. Create builds the window
 * with empty texts, Init fills it from a ConfirmPopupData, and the cost button calls Confirm,
 * which reads the callback from the same stored data. Init must therefore run before Confirm, and
 * with that type of data, or the casts fail.
 */
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

public sealed class ConfirmPopupData(
    string title,
    string desc,
    Action? onConfirm,
    IReadOnlyList<Cost>? costs = null,
    bool cancel = true,
    string confirmKey = "",
    bool underHeader = false,
    string keepKey = ""
) : NavigationLayerData(SceneType.MENU, ScreenType.CONFIRM_POPUP)
{
    public readonly string title = title;
    public readonly string desc = desc;
    public readonly string confirmKey = confirmKey;
    public readonly Action? onConfirm = onConfirm;
    public readonly IReadOnlyList<Cost>? costs = costs;
    public readonly bool cancel = cancel;
    public readonly bool underHeader = underHeader;

    /// For an action that cannot be undone: names the button that keeps everything, which becomes the main one.
    public readonly string keepKey = keepKey;
}

/// Asks for confirmation, with an optional price.
public sealed class ConfirmPopup : BasePopup
{
    readonly Label title = Skin.Words("", 50);
    readonly Label desc = AssetText.AddIcons(Skin.Sentence("", 38, smallest: 24));
    readonly SceneObject cancel = Skin.CloseButton("BUTTON_CANCEL", Tone.Blue, Skin.Middle(330, 112));
    readonly CostButton costButton;

    ConfirmPopup() => CostButton.Create("BUTTON_OK", Tone.Green, Confirm, Skin.Middle(410, 112), out costButton, 48, 2);

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        var record = (ConfirmPopupData)navigationData;
        // Hiding the button does not force an answer: canClickToClose is unchanged here, so the
        // back key can still close the popup, and onConfirm is not called then.
        cancel.Active = record.cancel;
        (title.text, desc.text) = (record.title, record.desc);
        // Switches the parent of the label, so that what holds an empty title disappears with it.
        title.owner.Parent!.Active = record.title.Length > 0;
        // An empty key leaves the label at BUTTON_OK from the constructor.
        if (record.confirmKey.Length > 0)
            costButton.label!.Get<TextLocalizer>()!.UpdateKey(record.confirmKey);
        // Who can say no is asked for something, which no press for what was there before may give.
        costButton.isDear = record.cancel;
        costButton.ButtonUpdateUI(record.costs);
        if (record.keepKey.Length > 0)
            Warn(record.keepKey);
        // Two prices need more room.
        if (record.costs is { Count: > 1 })
            (cancel.rect!.sizeDelta, costButton.owner.rect!.sizeDelta) = (new(240, 112), new(500, 112));
        SetUnderHeader(record.underHeader);
    }

    /// <summary>
    /// Swaps the two sizes, so the button that keeps everything grows from 330 to 410 wide and the
    /// confirming one shrinks to 330. With two prices, Init sets 240 and 500 afterwards, and those
    /// sizes win.
    /// </summary>
    void Warn(string keepKey)
    {
        cancel.GetBelow<TextLocalizer>(true)!.UpdateKey(keepKey);
        Skin.Choices(cancel, costButton.owner);
        (cancel.rect!.sizeDelta, costButton.owner.rect!.sizeDelta) = (costButton.owner.rect.sizeDelta, cancel.rect.sizeDelta);
    }

    public void Confirm()
    {
        // Close ignores a second call by itself, but the callback after it would run again without
        // this check.
        if (isClosing)
            return;
        // Closing first takes the popup out of the navigation, so a screen that onConfirm opens
        // comes after it. Close leaves data set, so the callback can still be read.
        Close();
        ((ConfirmPopupData)data!).onConfirm?.Invoke();
    }

    [Template("popup/CONFIRM_POPUP")]
    static SceneObject Create()
    {
        // Made before the tree, which takes in its labels and buttons.
        var popup = new ConfirmPopup();
        return new SceneObject("Confirm", RectTransform.Fill(), popup).With(
            Skin.Onlooker("tuft", 322, -180, looksBack: true),
            Skin.Window("Window", Skin.Middle(860, 430), popup.title)
                .With(
                    new SceneObject("Description", RectTransform.Fill(64, 64, 74, 176), popup.desc),
                    new SceneObject(
                        "Actions",
                        RectTransform.At(Anchor.LowerCenter, 0, 54, 760, 112),
                        new Row { spacing = 24, childAlignment = Anchor.MiddleCenter }
                    )
                    {
                        popup.costButton.owner,
                        // The answer that changes nothing is at the right.
                        popup.cancel,
                    }
                )
        );
    }
}
