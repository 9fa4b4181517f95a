using BattleLib;
using Tarnwick.Engine;

namespace Tarnwick.Main.Battle;

/// A button that is held down for a while shows what its skills do.
public sealed partial class HudPlayerActionbutton : IPointerDown, IPointerUp
{
    public float longPressDuration = 1;

    float longPressTimer;
    bool allowCardDisplay;

    void ForgetCards() => longPressTimer = 0;

    void AddCard(BattleLib.Unit unit, SkillType type, Skill? skill) { }

    public void OnPointerDown(PointerEvent e)
    {
        if (allowCardDisplay) longPressTimer = longPressDuration;
    }

    public void OnPointerUp(PointerEvent e) => longPressTimer = 0;
}
