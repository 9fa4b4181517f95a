using Tarnwick.Main.Core;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// Introduces heroes who have joined in a battle, after a purchase or with a letter, once the player is back at home.
public sealed class HeroWelcomeManager : ScreenInterruption<HeroWelcomeManager>
{
    readonly Queue<PlayableUnitData> heroes = [];

    public override bool IsWaiting => heroes.Count > 0;

    /// Heroes whom the player already had come as shards, so a card is always a new one.
    public void Expect(ItemData reward)
    {
        if (reward is UnitItemData card && card.GetPlayableUnitData() is { } hero)
            heroes.Enqueue(hero);
    }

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
