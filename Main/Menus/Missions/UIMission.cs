/*
 * Shows one mission as a row and keeps its button, texts and progress in step with the mission.
 * Init fills the row through the base class, which calls CollectRefresh or SetClaimedVisuals; both
 * end in ChangeState, which sets the button, its words and the paper together. Appear and
 * Disappear open and close the row with one shared motion.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Missions;

/// A row of a mission list: the mission, its progress, its rewards and a button.
public sealed partial class UIMission : UIMissionBase
{
    /// Why the mission's screen cannot be opened.
    string notification = "";
    /// <summary>
    /// The running opening or closing; Move stops it before it starts another.
    /// </summary>
    Motion? motion;

    /// <summary>
    /// Looked up anew at each use. It is null without game data or for an unknown id.
    /// </summary>
    MissionListData? List => GameDataManager.Current?.GetMissionListDataList().GetValueOrDefault(missionListId);

    /// Back on the errands the stored way back is no longer needed.
    protected override void OnEnable() => Navigation.ClearNavigationReplacer();

    public override void Init(UIMissionInfo info, bool fadeIn)
    {
        // Has to come first: it stores the mission that the lines below read.
        base.Init(info, fadeIn);
        highlightOutline.Active = info.isHighlighted;
        missionDescription.text = missionData!.GetDescriptionText();
        // Keeps the text clear of the rewards: three of them put its right edge at -288 - 3 * 104
        // = -600. Rewards beyond the cells are not shown and take no room.
        missionDescription.owner.rect!.offsetMax = new(
            -besideDescription - rewardWidth * Math.Min(missionData.loots.Count, uiLoots.Length),
            -12
        );
    }

    void ChangeState(State state, string textKey)
    {
        ChangeState(state);
        buttonText.text = TextProvider.GetText(textKey);
        background.Name = state switch
        {
            State.COLLECT => "panel-ready",
            State.CLAIMED => "panel-inset",
            _ => "panel-paper",
        };
    }

    public override void SetClaimedVisuals()
    {
        base.SetClaimedVisuals();
        ChangeState(State.CLAIMED, "CLAIMED");
        progress.ForceText(TextProvider.GetText("MISSION_COMPLETED"), false);
        progress.text!.horizontal = HorizontalAlignment.Left;
    }

    public override void CollectRefresh()
    {
        // Sets the look of the reward cells. The button state it chooses is replaced below by a
        // finer one, but the cells keep theirs.
        base.CollectRefresh();
        progress.text!.horizontal = HorizontalAlignment.Center;
        var mission = missionData!;
        var isDone = mission.IsCompleted(missionListId);
        progress.fill.Look = isDone ? "green" : "blue";
        // Must be set before IsBlocked runs, which may replace it with a more precise reason. A
        // finished mission, an unknown list and an unlocked one get the general text.
        notification = (isDone || List is not { } list ? null : WhyLocked(list)) ?? TextProvider.GetText("MISSIONS_DISABLED_NOTIFICATION");
        if (isDone)
        {
            ChangeState(collectAllowed ? State.COLLECT : State.LOCKED, "ACHIEVEMENT_COLLECT");
            progress.Refresh(mission.VisualGoal, mission.VisualGoal);
            return;
        }
        progress.Refresh(mission.GetSpecialVisualCurrentValue(missionListId), mission.VisualGoal);
        // The order matters: a mission without a screen hides its button before anything is
        // checked, and GOLOCKED is chosen only if the list itself is locked. An unknown list gives
        // LOCKED.
        ChangeState(
            mission.missionGoType == MissionGoScreenType.NOTHING ? State.HIDDEN
                : !IsBlocked() ? State.GO
                : List?.IsUnlocked() == false ? State.GOLOCKED
                : State.LOCKED,
            "ACHIEVEMENT_SHORCUT"
        );
    }

    /// Closes the row, and the others move up.
    public override void Disappear()
    {
        // CanCollect is false from here on, so a closing row is not collected again.
        canvasGroup!.interactable = false;
        Move(1, 0, Close);
    }

    public override void Appear()
    {
        canvasGroup!.interactable = true;
        Move(0, 1, share =>
        {
            // Close leaves a height of zero, so a reused row needs its full height back.
            Height = height;
            canvasGroup.alpha = share;
            owner.localScale = new(0.94f + 0.06f * share);
        });
    }

    void Move(float from, float to, Action<float> show)
    {
        motion?.Kill();
        // Shows the starting look at once instead of waiting for the first step of the tween.
        show(from);
        motion = new Tween(this, from, to, 0.2f, show) { ease = Ease.OutCubic };
    }

    /// <summary>
    /// Fades during the first half and then closes the empty gap: at 0.75 the alpha is 0.5, at 0.5
    /// it is 0 while the height is still 59.
    /// </summary>
    void Close(float left) => (Height, canvasGroup!.alpha) = (height * left, Math.Max(0, left * 2 - 1));

    float Height
    {
        set => owner.rect!.sizeDelta = owner.rect.sizeDelta with { Y = value };
    }
}
