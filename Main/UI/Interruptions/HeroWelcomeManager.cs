using Tarnwick.Main.Core;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// Introduces heroes who have joined in a battle, once the player is back at home.
public sealed class HeroWelcomeManager : ScreenInterruption<HeroWelcomeManager>
{
    readonly Queue<PlayableUnitData> heroes = [];

    public override bool IsWaiting => heroes.Count > 0;

    public void Expect(PlayableUnitData hero) => heroes.Enqueue(hero);

    public override void Run()
    {
        IsRunning = true;
        SceneFieldManager
            .instance.GetFadingTransition()
            ?.SetTransitionAnimation(AnimatedTransition.NEW_UNIT_TRANSITION, BattleSounds.Of("hero-transition"));
        Navigation.OpenMenu(new NewUnitMenuData(heroes.Dequeue(), () => IsRunning = false), Engine.Color.White);
    }

    public override void Reset()
    {
        base.Reset();
        heroes.Clear();
    }
}
