namespace Tarnwick.Main.Battle;

/// What the display of a battle may ask of the side that it serves.
public partial interface IHudControllerInterface
{
    Hud? GetHud();
}
