using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Player;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// In auto battle the player may choose who uses the ultimate. The first button stands for anybody.
public sealed class HudAutoUltimateController : Component
{
    /// So many have to be there before there is anything to choose.
    const int leastToChoose = 3;

    public required SceneObject buttonContainer;
    public required Appearing appearing;
    Hud hud = null!;
    Unit? currentUnit;
    readonly List<HudAutoUltimateButton> buttons = [];

    public Unit? GetCurrentUnitSelected() => currentUnit.IsAlive() ? currentUnit : null;

    public void Init(Hud value)
    {
        hud = value;
        Add(null);
    }

    void Add(Unit? unit)
    {
        var made = HudAutoUltimateButton.Create(this, unit);
        buttonContainer.Add(made.owner);
        made.SetUnit(unit);
        made.SetCurrentSelectedUnit(currentUnit);
        buttons.Add(made);
    }

    public void AddUnit(Unit unit)
    {
        if (!buttons.Exists(b => b.Unit == unit))
            Add(unit);
    }

    /// With the unit that was chosen in the last battle, if it takes part.
    public void Show()
    {
        if (buttons.Count < leastToChoose)
            return;
        appearing.Show();
        var saved = UserHelper.GetBattleUltimateSave();
        foreach (var button in buttons.ToArray())
            if (button.Unit?.UnitConfig.GetUnitData()?.internalId == saved)
                button.OnClick();
    }

    public void Hide() => appearing.Hide();

    public void Clear()
    {
        foreach (var button in buttons.Skip(1).ToArray())
            button.owner.DestroyNow();
        buttons.RemoveRange(1, buttons.Count - 1);
        currentUnit = null;
        buttons[0].SetCurrentSelectedUnit(null);
    }

    public void SetUnitAllowedToLaunchUltimate(Unit? unit)
    {
        currentUnit = unit;
        UserHelper.SetBattleUltimateSave(unit?.UnitConfig.GetUnitData()?.internalId ?? -1);
        hud.SetUnitAllowedToLaunchUltimate(unit);
        foreach (var button in buttons)
            button.SetCurrentSelectedUnit(unit);
    }

    public static SceneObject Create(RectTransform rect, out HudAutoUltimateController controller)
    {
        var appearing = new Appearing();
        var row = new SceneObject(
            "Choices",
            RectTransform.Fill(16, 16, 8, 8),
            new Row { spacing = 12, childAlignment = Anchor.MiddleCenter }
        );
        controller = new() { buttonContainer = row, appearing = appearing };
        return new(nameof(HudPart.AutoUltimate), rect, new Piece("panel-dusk") { raycastTarget = false }, appearing, controller) { row };
    }
}

public sealed class HudAutoUltimateButton : Component
{
    public required HudAutoUltimateController controller;
    public required RoundImage unitImage;
    public required SceneObject selectedElements;
    public required SceneObject unitDeadElements;
    bool isLocked;

    public Unit? Unit { get; private set; }

    public bool IsSelected { get; private set; }

    public void SetUnit(Unit? value)
    {
        Unit = value;
        if (Unit == null)
            return;
        Unit.OnUnitDeathEvent += OnDeath;
        Unit.OnUnitResurrectEvent += OnResurrect;
        // The face, which home has shown already: the page with the large cards would hold up a frame.
        if (Unit.UnitConfig.GetUnitData()?.icon is { } icon && Assets.IsKnown(icon))
            Pieces.Get(icon.Key, found => (unitImage.sprite, unitImage.color) = (found, Color.White));
        if (Unit.IsDead())
            OnDeath();
    }

    protected override void OnDestroy()
    {
        if (Unit == null)
            return;
        Unit.OnUnitDeathEvent -= OnDeath;
        Unit.OnUnitResurrectEvent -= OnResurrect;
    }

    void OnDeath()
    {
        isLocked = true;
        unitDeadElements.SetActive(true);
        if (IsSelected)
            controller.SetUnitAllowedToLaunchUltimate(null);
    }

    void OnResurrect()
    {
        isLocked = false;
        unitDeadElements.SetActive(false);
    }

    public void OnClick()
    {
        if (!isLocked)
            controller.SetUnitAllowedToLaunchUltimate(Unit);
    }

    public void SetCurrentSelectedUnit(Unit? chosen)
    {
        IsSelected = chosen == Unit;
        selectedElements.SetActive(IsSelected);
    }

    public static HudAutoUltimateButton Create(HudAutoUltimateController controller, Unit? unit)
    {
        const float size = 104;
        var face = new RoundImage { raycastTarget = false, color = Skin.Dusk };
        var ring = new SceneObject("Chosen", Skin.Middle(size, size), new RoundImage { color = Skin.Honey, raycastTarget = false });
        var fallen = new SceneObject(
            "Fallen",
            Skin.Middle(size - 14, size - 14),
            new RoundImage { color = Skin.Night.WithAlpha(0.65f), raycastTarget = false }
        )
        {
            Active = false,
        };
        var button = new HudAutoUltimateButton
        {
            controller = controller,
            unitImage = face,
            selectedElements = ring,
            unitDeadElements = fallen,
        };
        const string name = "Hud_AutoUltimate_Hero";
        _ = new SceneObject(
            unit == null ? "Hud_AutoUltimate_Any" : name,
            Skin.Middle(size, size),
            new Image { color = Color.Clear },
            new Button(button.OnClick),
            new GenericButtonSFX(GenericButtonSfxEnum.Select),
            button
        )
        {
            ring,
            new SceneObject("Face", Skin.Middle(size - 14, size - 14), face),
            unit == null ? Skin.Art("stats/UltimateGauge", Skin.Middle(66, 66)) : null,
            fallen,
        };
        if (unit != null)
            button.owner.tag = name;
        return button;
    }
}
