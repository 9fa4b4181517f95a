namespace Tarnwick.Main.Battle;

/// What the interface of a battle needs from the player's side.
public interface IHudControllerInterface
{
    void ToggleAutoBattle();
    bool IsAutoBattleRunning();
    void SkipCurrentUnit();
    PlayerController GetController();
    PlayerCamera? GetPlayerCamera();
    BattleLib.Player GetBattleLibPlayer();
    Hud? GetHud();

    /// In auto battle only this unit uses its ultimate. If it is null, all may.
    void SetUnitAllowedToLaunchUltimate(Unit? unit);
}
