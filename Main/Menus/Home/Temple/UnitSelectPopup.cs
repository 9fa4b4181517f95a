/*
 * Lets the player pick heroes from a given list and hands the picks to a callback. Init makes a
 * hidden card for each hero and starts the routine that shows them. OnClick keeps the selection
 * within the limit and shows the confirm button only while something is selected. OnConfirm closes
 * the popup and then reports the heroes.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Home.Temple;

/// Which heroes can be selected, and how many. At the limit a new one replaces the oldest, or is refused.
public sealed class UnitSelectData(
    string title,
    int unitMax,
    bool unselectAtMax,
    Action<List<PlayableUnitConfig>> result,
    IReadOnlyList<PlayableUnitConfig> units
) : NavigationLayerData(SceneType.MENU, ScreenType.UNIT_SELECTION)
{
    public readonly string title = title;

    /// −1 for no limit.
    public readonly int unitMax = unitMax;
    public readonly bool unselectAtMax = unselectAtMax;
    public readonly Action<List<PlayableUnitConfig>> result = result;

    /// In the order in which they are shown.
    public readonly IReadOnlyList<PlayableUnitConfig> units = units;
}

public sealed class UnitSelectPopup : BasePopup
{
    const float displayDelay = 0.1f;

    readonly UnitMiniItemList unitList = new()
    {
        scroll = Skin.Scroll(
            Skin.At(48, 76, 1204, 452),
            false,
            new GridLayout
            {
                cellSize = new(176, 194),
                spacing = new(20, 18),
                padding = new(20, 8, 14, 14),
            }
        ),
        template = () => UnitMiniItem.Create(176, paper: true),
    };
    readonly Label title = Skin.Words("", 56, wrap: false, smallest: 34);
    readonly Button confirm;
    /// <summary>
    /// In the order of tapping, so the first entry is the oldest, and the result lists the heroes
    /// in the same order.
    /// </summary>
    readonly List<UnitMiniItem> selected = [];

    /// <summary>
    /// The button is made in the constructor because its handler belongs to this instance, which a
    /// field initializer can't refer to.
    /// </summary>
    UnitSelectPopup() =>
        confirm = Skin.Button("UNIT_SELECTION_CHOOSE", Tone.Green, OnConfirm, Skin.Middle(380, 104, 0, 250), 54).Need<Button>();

    UnitSelectData Record => (UnitSelectData)data!;

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        title.text = Record.title;
        confirm.owner.Active = false;
        foreach (var hero in Record.units)
        {
            // Declared inside the loop, so each click handler keeps its own card.
            var card = unitList.Create();
            card.Init(hero, false, () => OnClick(card));
            card.Hide();
        }
        StartRoutine(unitList.ShowUnitItems(true, displayDelay));
    }

    void OnClick(UnitMiniItem card)
    {
        // Remove succeeds only for a selected card, so a second tap on it takes it back.
        if (selected.Remove(card))
            card.UpdateSelected(false);
        else
        {
            // With a limit of 1 and A selected, a tap on B finds 1 >= 1: A is dropped and B added,
            // or the tap is ignored if replacing isn't allowed. At −1 the limit is skipped.
            if (Record.unitMax != -1 && selected.Count >= Record.unitMax)
            {
                if (!Record.unselectAtMax)
                    return;
                selected[0].UpdateSelected(false);
                selected.RemoveAt(0);
            }
            card.UpdateSelected(true);
            selected.Add(card);
        }
        confirm.owner.Active = selected.Count > 0;
    }

    public void OnConfirm()
    {
        // A second press during the closing would otherwise report the picks twice.
        if (isClosing)
            return;
        // The heroes are collected before closing, so the callback doesn't depend on the cards any
        // more.
        var picks = selected.ConvertAll(c => c.UnitConfig!);
        Close();
        Record.result(picks);
    }

    [Template("popup/UNIT_SELECTION")]
    static SceneObject Create()
    {
        var popup = new UnitSelectPopup();
        return new("Selection", RectTransform.Fill(), popup)
        {
            Skin.Window("Window", Skin.Middle(1300, 690, 0, 40), popup.title, true).With(popup.unitList.scroll.owner, popup.confirm.owner),
        };
    }
}
