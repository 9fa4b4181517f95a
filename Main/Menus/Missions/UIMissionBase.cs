using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Missions;

/// A panel with collectable missions.
public interface IMissionPanel
{
    void Collect(UIMissionBase mission);

    /// True while rows are still being added. Nothing can be collected then.
    bool IsDisplaying { get; }
}

/// One mission with its rewards and a button that opens its screen, collects, or says what is missing.
public abstract class UIMissionBase : Component, IAutoCollectable
{
    public enum State
    {
        GO,
        COLLECT,
        LOCKED,
        GOLOCKED,
        HIDDEN,
        CLAIMED,
    }

    static IMissionPanel? missionPanel;

    protected int missionListId = -1;
    protected MissionData? missionData;
    protected bool collectAllowed;

    /// Further rewards are not shown.
    public readonly MultiStateReward[] uiLoots;
    public readonly MultiStateButton button;

    /// Missions that are not interactable are not collected together with others.
    public CanvasGroup? canvasGroup;

    protected UIMissionBase(Button button, params MultiStateReward[] uiLoots)
    {
        this.button = new() { button = button };
        this.uiLoots = uiLoots;
    }

    /// By <see cref="State"/>.
    protected abstract MultiStateButton.ButtonState[] states { get; }

    public State MissionState { get; private set; } = State.HIDDEN;

    public MissionData? Mission => missionData;
    public int Id => missionData!.id;
    public virtual bool CanCollect => MissionState == State.COLLECT && canvasGroup?.interactable != false;
    public virtual bool ShowResultScreen => missionData!.resultScreen;
    public virtual bool SceneObjectActive => owner.ActiveInHierarchy;

    public static void SetMissionPanel(IMissionPanel panel) => missionPanel = panel;

    public virtual void Init(UIMissionInfo info, bool fadeIn)
    {
        if (missionData != info.mission)
        {
            (missionData, missionListId) = (info.mission, info.missionListId);
            DisplayLoots();
        }
        collectAllowed = info.collectAllowed;
        if (info.claimed)
            SetClaimedVisuals();
        else
            CollectRefresh();
        if (fadeIn)
            Appear();
    }

    void DisplayLoots()
    {
        foreach (var (i, cell) in uiLoots.Index())
            if (i >= missionData!.loots.Count)
                cell.ChangeState(MultiStateReward.RewardState.HIDDEN);
            else if (missionData.loots[i].GetLootData() is SimpleLootData { itemData: { } item, quantity: var quantity })
                cell.Init(
                    MultiStateReward.RewardState.CLASSIC,
                    item,
                    quantity,
                    false,
                    -1,
                    item.itemType == ItemType.IDLE_HOURS ? RewardUtils.GetIdleHoursKey(quantity) : null
                );
    }

    /// Updates the state after the mission's progress has changed.
    public virtual void CollectRefresh()
    {
        var state =
            !collectAllowed ? State.LOCKED
            : missionData!.IsCompleted(missionListId) ? State.COLLECT
            : State.GO;
        ChangeState(state);
        ChangeLootsState((MultiStateReward.RewardState)state);
    }

    public virtual void SetClaimedVisuals()
    {
        ChangeState(State.CLAIMED);
        ChangeLootsState(MultiStateReward.RewardState.CLAIMED);
    }

    protected void ChangeState(State state)
    {
        MissionState = state;
        button.ChangeState(states[(int)state]);
    }

    void ChangeLootsState(MultiStateReward.RewardState state)
    {
        foreach (var cell in uiLoots)
            if (!cell.IsHidden)
                cell.ChangeState(state);
    }

    public virtual void Appear() { }

    /// Called when the mission has been collected.
    public virtual void Disappear() { }

    public void Collect()
    {
        if (missionPanel?.IsDisplaying == false)
            missionPanel.Collect(this);
    }

    protected static void Notify(string key) => PopupManager.NotifyUserLoca(key);

    /// Adds an action to the button's press in a state.
    public void AddCallback(Action action, State state) => states[(int)state].onClick += action;
}
