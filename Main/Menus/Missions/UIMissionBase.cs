using Tarnwick.Engine;
using Tarnwick.Main.Network;
using Tarnwick.Main.Player;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Missions;

/// Where missions lie that can be collected.
public interface IMissionPanel
{
    void Collect(UIMissionBase mission);

    /// Some are still to come, and nothing can be collected yet.
    bool IsDisplaying { get; }
}

/// One mission on screen: its rewards, and a button that goes there, collects, or says why not.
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

    /// As many rewards as there are cells can be shown.
    public readonly MultiStateReward[] uiLoots;
    public readonly MultiStateButton button;

    /// While it takes no touches, the mission is not collected along with others.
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

    /// The panel that is on screen.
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

    /// Looks again how far the mission is.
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

    /// It has been collected.
    public virtual void Disappear() { }

    public void Collect()
    {
        if (missionPanel?.IsDisplaying == false)
            missionPanel.Collect(this);
    }

    protected static void Notify(string key) => PopupManager.NotifyUserLoca(key);

    /// Something more that a press does in a state.
    public void AddCallback(Action action, State state) => states[(int)state].onClick += action;
}
