/*
 * Provides the home screen's buttons for game modes, which can be hidden, locked, opening, missing
 * or usable. Init takes the state and the condition text, ChangeState shows them, and OnPress
 * decides between a message and opening the mode. The castle button adds a schedule: it turns a
 * usable state into a missing one while no castle runs, and corrects this whenever the schedule
 * changes.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Home;

/// A button on the home screen for another game mode, unlocked by a battle.
public class UiHomeButton : Component, IUnlockButton
{
    protected readonly ScreenType openType;
    readonly BattleModeEnum mode;
    readonly Label title;
    readonly Label condition = Skin.Words("", 25, smallest: 16, wrap: false);
    readonly LockedShade shade = new(RectTransform.Fill(6, 6, 6, 9), Skin.Middle(44, 44, 0, 0));

    protected IUnlockButton.State state { get; private set; }

    /// Builds the tile, its <see cref="Component.owner"/>.
    public UiHomeButton(ScreenType openType, BattleModeEnum mode, RectTransform rect, string? icon = null, string? name = null)
    {
        this.openType = openType;
        this.mode = mode;
        Skin.Tile(icon ?? "modes/" + mode, name ?? "GAMEMODE_" + mode, OnPress, rect, out title)
            .With(shade.owner, Skin.Text(condition, Skin.At(4, 6, rect.sizeDelta.X - 8, 30)))
            .Add(this);
    }

    /// <summary>
    /// The condition text stays in its label, from where Unlock and OnPress pass it back in when
    /// they only want to change the state.
    /// </summary>
    public virtual void Init(IUnlockButton.State newState, string conditionText)
    {
        condition.text = conditionText;
        ChangeState(newState);
    }

    /// <summary>
    /// Kept apart from Init so that a subclass can change the state without running its own Init
    /// again.
    /// </summary>
    protected void ChangeState(IUnlockButton.State newState)
    {
        state = newState;
        owner.Active = state != IUnlockButton.State.HIDDEN;
        // An opening button looks locked until the shade has opened or the player presses it.
        var isLocked = state is IUnlockButton.State.LOCKED or IUnlockButton.State.OPENING;
        // A missing mode is shaded as well, but without the condition, since no battle would
        // unlock it.
        shade.Show(isLocked || state == IUnlockButton.State.MISSING, isLocked);
        condition.owner.Active = isLocked;
    }

    /// <summary>
    /// The state turns to BASIC only when the shade calls back, so until then the button still
    /// counts as opening.
    /// </summary>
    public void Unlock() => shade.Open(() => Init(IUnlockButton.State.BASIC, condition.text));

    void OnPress()
    {
        // A press ends the opening at once and goes on with the checks below in the new state.
        // That is why no else follows: the castle's Init may have made it MISSING, which must give
        // a message instead of opening.
        if (state == IUnlockButton.State.OPENING)
            Init(IUnlockButton.State.BASIC, condition.text);
        if (state == IUnlockButton.State.LOCKED)
            PopupManager.NotifyUser(condition.text);
        else if (state == IUnlockButton.State.MISSING)
            PopupManager.NotifyUserLoca("ERROR_NOT_AVAILABLE_" + mode);
        else
            Open();
    }

    protected virtual void Open() => Navigation.BasicMenuOpen(openType);
}

/// The castle is only there while it is scheduled.
public sealed class HomeCastleButton(RectTransform rect) : UiHomeButton(ScreenType.CASTLE, BattleModeEnum.CASTLE, rect)
{
    /// <summary>
    /// Without loaded content the id is -1. The event has to be about this castle and also be
    /// running.
    /// </summary>
    public static bool IsThere =>
        ScheduleManager.instance.eventList.Values.Any(e =>
            e.IsAbout(ScheduleKind.Castle, GameDataManager.Current?.castleId ?? -1) && e.IsActiveAndRunning()
        );

    protected override void OnCreate() => this.Listen(OnCastleStatusUpdate, Notification.Type.SCHEDULEDEVENT_UPDATED);

    /// <summary>
    /// Only BASIC is replaced. Locked, opening and hidden buttons keep their state whatever the
    /// schedule says.
    /// </summary>
    public override void Init(IUnlockButton.State newState, string conditionText) =>
        base.Init(newState == IUnlockButton.State.BASIC && !IsThere ? IUnlockButton.State.MISSING : newState, conditionText);

    void OnCastleStatusUpdate(Notification notification)
    {
        // The schedule may only switch between these two states, otherwise an update could unlock
        // a button whose battle hasn't been won.
        if (state is IUnlockButton.State.BASIC or IUnlockButton.State.MISSING)
            ChangeState(IsThere ? IUnlockButton.State.BASIC : IUnlockButton.State.MISSING);
    }

    /// Continues the current run, or starts one.
    protected override void Open() =>
        UserInfo.Get().CastleHistoryManager.StartCastle(GameDataManager.Current!.castleId, () => Navigation.BasicMenuOpen(openType));
}
