namespace Tarnwick.Main.Battle;

/// What the display of a battle may ask of the side that it serves.
public interface IHudControllerInterface
{
    void ToggleAutoBattle();
    bool IsAutoBattleRunning();
    void SkipCurrentUnit();
    PlayerController GetController();
    PlayerCamera? GetPlayerCamera();
    BattleLib.Player GetBattleLibPlayer();
    Hud? GetHud();

    /// In auto battle only this one uses its ultimate; without one everybody may.
    void SetUnitAllowedToLaunchUltimate(Unit? unit);
}
