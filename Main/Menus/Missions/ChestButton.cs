/*
 * Shows one chest as an icon whose look and behaviour follow from a single state. Init stores the
 * step, the index and the action to run, writes the needed points, and ends with SetState, which
 * decides what is visible and whether a press collects. Only a Ready chest has its button switched
 * on; in the other states the tooltip condition holds instead. CollectAnim plays the opening
 * without touching the state, so the caller has to set Opened once the returned time has passed.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Missions;

/// A chest above the progress bar of a mission list. While it cannot be collected, a press explains the points that open it.
public sealed class ChestButton : ItemIcon, IToolTipHandler, IAutoCollectable
{
    /// <summary>
    /// Except for Hidden, the names double as clip names of the chest skeleton, since SetState
    /// plays State.ToString(). A name changed here needs a clip of the same name.
    /// </summary>
    public enum ChestVisualState
    {
        Locked,
        Ready,
        Opened,
        Hidden,
    }

    readonly LoadedSkeleton chest = LoadedSkeleton.Create("things/chest", Skin.Middle(10, 10, 0, 52));

    /// How many points the chest needs.
    readonly Label chestValue = Skin.Words("", 30, wrap: false);
    readonly Piece light = new("rays") { raycastTarget = false };
    readonly Button button;

    MissionChestStep? chestData;
    /// <summary>
    /// Stays -1 until Init has run; Id hands it out.
    /// </summary>
    int chestIndex = -1;
    Action? callback;

    public ChestButton(float size)
    {
        button = new(OnClick) { isFirst = true };
        new SceneObject(
            "Chest",
            Skin.Middle(130, 150),
            new Image { color = Color.Clear },
            button,
            new GenericButtonSFX(GenericButtonSfxEnum.Open_softer),
            new ClickToolTipOpener()
        )
        {
            new SceneObject("Light", Skin.Middle(230, 230, 0, -4), light, new SlowTurn()),
            chest.owner.Scaled(size),
            new SceneObject("Points", Skin.Middle(120, 40, 0, 68), chestValue),
        }.Add(this);
    }

    public ChestVisualState State { get; private set; }

    public bool CanCollect => State == ChestVisualState.Ready;
    public int Id => chestIndex;
    public bool ShowResultScreen => false;
    public bool SceneObjectActive => owner.ActiveInHierarchy;
    bool IToolTipHandler.ToolTipCondition => !CanCollect;

    public int GetCurrencyValueNeeded() => chestData?.currencyValueNeeded ?? 0;

    public void Init(MissionChestStep chestData, ChestVisualState visualState, int chestIndex, ItemData? points, Action collect)
    {
        Init(points);
        this.chestData = chestData;
        this.chestIndex = chestIndex;
        callback = collect;
        chestValue.text = TextProvider.BigNumbers(chestData.currencyValueNeeded);
        SetState(visualState);
    }

    public void SetState(ChestVisualState newState)
    {
        State = newState;
        // CanCollect reads State, so the assignment above must stay first.
        button.Enabled = CanCollect;
        owner.Active = State != ChestVisualState.Hidden;
        chestValue.owner.Active = State == ChestVisualState.Locked;
        light.owner.Active = State == ChestVisualState.Ready;
        if (State != ChestVisualState.Hidden)
            chest.Play(State.ToString(), true);
    }

    /// Plays the opening and returns its length in seconds.
    public float CollectAnim()
    {
        chest.Play("Ready_to_Opened");
        return chest.LengthOf("Ready_to_Opened");
    }

    public void OnClick() => callback?.Invoke();
}
