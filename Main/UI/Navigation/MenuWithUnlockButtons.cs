using System.Collections;
using Tarnwick.Client;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.UI;

/// A button that is unlocked by a battle.
public interface IUnlockButton
{
    public enum State
    {
        BASIC,
        LOCKED,
        MISSING,
        HIDDEN,

        /// Unlocked, but the animation of the lock has not been shown yet.
        OPENING,
    }

    /// The text tells which battle unlocks it.
    void Init(State state, string conditionText);

    /// Plays the animation of unlocking.
    void Unlock();
}

/// A menu with buttons that are unlocked by battles. The animation for each is shown once, when nothing else is going on.
public abstract class MenuWithUnlockButtons : BaseMenu
{
    public sealed class UnlockHomepageButton
    {
        public int battleID = -1;
        public required IUnlockButton modeButton;
    }

    /// Before this battle is won, all buttons are hidden. Below 0 for no such battle.
    public int modeLockedId = GameConstants.modesBattleId;
    public List<UnlockHomepageButton> modes = [];

    public virtual bool ScreenNotReady =>
        AreActionsLocked
        || !IsReadyForDisplay
        || SceneFieldManager.instance.IsFadingInOrActive
        || Navigation.IsPopupActive
        || PopupManager.IsDialogRunning
        || ScreenInterruptionManager.instance.IsRunning;

    /// Whether to animate unlocking by this battle. Otherwise the button is unlocked at once.
    public virtual bool IsCurrentBattle(int battleId) => true;

    protected override void OnEnable()
    {
        base.OnEnable();
        var history = UserInfo.Get().BattleHistoryManager;
        if (modeLockedId >= 0 && !history.IsBattleFinished(modeLockedId))
        {
            foreach (var mode in modes)
                mode.modeButton.Init(IUnlockButton.State.HIDDEN, "");
            return;
        }
        var battles = GameDataManager.Current!.GetBattleDataList();
        var shown = UserHelper.GetBattleIDAnim();
        foreach (var mode in modes)
        {
            if (!battles.TryGetValue(mode.battleID, out var battle))
            {
                mode.modeButton.Init(IUnlockButton.State.HIDDEN, "");
                continue;
            }
            var won = history.IsBattleFinished(mode.battleID);
            var isNew = won && !shown.Contains(mode.battleID);
            var opens = isNew && IsCurrentBattle(mode.battleID);
            if (isNew && !opens)
                MarkAsShown(mode.battleID);
            mode.modeButton.Init(
                opens ? IUnlockButton.State.OPENING
                    : won ? IUnlockButton.State.BASIC
                    : IUnlockButton.State.LOCKED,
                TextProvider.GetText("LOCKED_MODE_BUTTON", battle.GetNodeText())
            );
            if (opens)
                StartRoutine(WaitToStartUnlockAnimation(mode));
        }
    }

    static void MarkAsShown(int battleId) => UserHelper.SetBattleIDAnim([.. UserHelper.GetBattleIDAnim().Union([battleId])]);

    /// If the menu is hidden before the animation starts, it is shown the next time.
    IEnumerator WaitToStartUnlockAnimation(UnlockHomepageButton mode)
    {
        while (ScreenNotReady)
            yield return null;
        MarkAsShown(mode.battleID);
        mode.modeButton.Unlock();
    }
}
