/*
 * Keeps a row of buttons, one for all heroes and one for each added hero, and passes the choice on
 * to the Hud. A press goes from the button to SetUnitAllowedToLaunchUltimate, which stores the
 * choice, saves its id, informs the Hud and then updates the mark on each button. AddUnit fills
 * the row before Show, which depends on the number of buttons, and Clear empties it again except
 * for the first button.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// Lets the player choose who uses the ultimate in auto battle. The first button allows all heroes.
public sealed class HudAutoUltimateController(Hud hud) : Component
{
    /// The least number of buttons for which a choice makes sense.
    const int leastToChoose = 3;

    public readonly Appearing appearing = new();
    readonly SceneObject buttonContainer = new(
        "Choices",
        RectTransform.Fill(16, 16, 8, 8),
        new Row { spacing = 12, childAlignment = Anchor.MiddleCenter }
    );
    Unit? currentUnit;
    readonly List<HudAutoUltimateButton> buttons = [];

    /// <summary>
    /// A chosen hero who is no longer alive counts as no choice, which means all heroes.
    /// </summary>
    public Unit? GetCurrentUnitSelected() => currentUnit.IsAlive() ? currentUnit : null;

    /// <summary>
    /// The button without a unit must be the first in the list, because Clear keeps index 0 and
    /// removes the rest.
    /// </summary>
    protected override void OnCreate() => Add(null);

    void Add(Unit? unit)
    {
        var made = new HudAutoUltimateButton(this, unit);
        buttonContainer.Add(made.Build());
        // A late button takes over the present choice. While that is null, the button for all
        // heroes is the marked one.
        made.SetCurrentSelectedUnit(currentUnit);
        buttons.Add(made);
    }

    public void AddUnit(Unit unit)
    {
        if (buttons.Exists(b => b.Unit == unit))
            return;
        Add(unit);
        // In the order of their positions, because figures are loaded in any order.
        var places = hud.Controller.GetController().GetUnitList().ToList();
        // The button for all heroes sorts first with -1. IndexOf also gives -1 for a position that
        // is not in the list, but the sort is stable and that button was added first, so it still
        // leads.
        foreach (var (i, button) in buttons.OrderBy(b => b.Unit == null ? -1 : places.IndexOf(b.Unit.SlotSelecter)).Index())
            button.owner.SiblingIndex = i;
    }

    /// Selects the unit that was chosen in the last battle, if it takes part.
    public void Show()
    {
        // One hero and the button for all make only two, so the row stays hidden and the saved
        // choice is not applied.
        if (buttons.Count < leastToChoose)
            return;
        appearing.Show();
        var saved = UserHelper.GetBattleUltimateSave();
        // Goes through OnClick like a press, so the locked button of a dead hero is not chosen.
        foreach (var button in buttons.ToArray())
            if (button.Unit?.UnitConfig.GetUnitData()?.internalId == saved)
                button.OnClick();
    }

    public void Hide() => appearing.Hide();

    public void Clear()
    {
        foreach (var button in buttons.Skip(1).ToArray())
            button.owner.DestroyNow();
        // The saved id stays as it is, so that the next Show can find the hero again.
        buttons.RemoveRange(1, buttons.Count - 1);
        currentUnit = null;
        buttons[0].SetCurrentSelectedUnit(null);
    }

    public void SetUnitAllowedToLaunchUltimate(Unit? unit)
    {
        currentUnit = unit;
        // Saves -1 if no hero is chosen or the hero has no data.
        UserHelper.SetBattleUltimateSave(unit?.UnitConfig.GetUnitData()?.internalId ?? -1);
        hud.SetUnitAllowedToLaunchUltimate(unit);
        foreach (var button in buttons)
            button.SetCurrentSelectedUnit(unit);
    }

    public SceneObject Build(RectTransform rect) =>
        new(nameof(HudPart.AutoUltimate), rect, new Piece("panel-dusk") { raycastTarget = false }, appearing, this) { buttonContainer };
}

/// <summary>
/// One choice in the row; a null unit stands for all heroes. The button does not mark itself when
/// pressed: it asks the controller, which calls SetCurrentSelectedUnit on all buttons, so only one
/// choice is marked.
/// </summary>
public sealed class HudAutoUltimateButton(HudAutoUltimateController controller, Unit? unit) : Component
{
    const float size = 104;
    const string ofHeroes = "Hud_AutoUltimate_Hero";

    readonly RoundImage unitImage = new() { raycastTarget = false, color = Skin.Dusk };
    readonly SceneObject selectedElements = Disc("Chosen", size, Skin.Honey);
    readonly SceneObject unitDeadElements = Disc("Fallen", size - 14, Skin.Night.WithAlpha(0.65f));
    bool isLocked;

    public Unit? Unit => unit;

    public bool IsSelected { get; private set; }

    protected override void OnCreate()
    {
        unitDeadElements.Active = false;
        if (unit == null)
            return;
        owner.tag = ofHeroes;
        unit.OnUnitDeathEvent += OnDeath;
        unit.OnUnitResurrectEvent += OnResurrect;
        // The picture arrives by callback. Until then, or if the icon is not known, the face is a
        // plain dark disc; white then shows the picture in its own colours.
        if (unit.UnitConfig.GetUnitData()?.ultimateHudIcon is { } icon && Assets.IsKnown(icon))
            Pieces.Get(icon.Key, owner, found => (unitImage.sprite, unitImage.color) = (found, Color.White));
        // A unit that died before this button existed has already sent its event, so the lock is
        // set here.
        if (unit.IsDead())
            OnDeath();
    }

    protected override void OnDestroy()
    {
        if (unit == null)
            return;
        unit.OnUnitDeathEvent -= OnDeath;
        unit.OnUnitResurrectEvent -= OnResurrect;
    }

    void OnDeath()
    {
        isLocked = true;
        unitDeadElements.Active = true;
        // The death of the chosen hero gives the ultimate back to all heroes and saves that. A
        // resurrection only unlocks the button and does not choose the hero again.
        if (IsSelected)
            controller.SetUnitAllowedToLaunchUltimate(null);
    }

    void OnResurrect()
    {
        isLocked = false;
        unitDeadElements.Active = false;
    }

    public void OnClick()
    {
        if (!isLocked)
            controller.SetUnitAllowedToLaunchUltimate(unit);
    }

    public void SetCurrentSelectedUnit(Unit? chosen)
    {
        // Null equals null here, so the button for all heroes is marked when no unit is chosen.
        IsSelected = chosen == unit;
        selectedElements.Active = IsSelected;
    }

    static SceneObject Disc(string name, float size, Color color) =>
        new(name, Skin.Middle(size, size), new RoundImage { color = color, raycastTarget = false });

    public SceneObject Build()
    {
        // The discs ignore touches, so the clear image provides the area for the press.
        return new(
            unit == null ? "Hud_AutoUltimate_Any" : ofHeroes,
            Skin.Middle(size, size),
            new Image { color = Color.Clear },
            new Button(OnClick),
            new GenericButtonSFX(GenericButtonSfxEnum.Select),
            this
        )
        {
            selectedElements,
            new SceneObject("Face", Skin.Middle(size - 14, size - 14), unitImage),
            unit == null ? Skin.Art("stats/UltimateGauge", Skin.Middle(66, 66)) : null,
            unitDeadElements,
        };
    }
}
