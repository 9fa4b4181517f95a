using Tarnwick.Main.Core;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// Introduces heroes who have joined, wherever they came from, once the player is back at home.
public sealed class HeroWelcomeManager : ScreenInterruption<HeroWelcomeManager>
{
    readonly List<PlayableUnitData> heroes = [];

    public override bool IsWaiting => heroes.Count > 0;

    public void Expect(int heroId)
    {
        if (GameDataManager.Current?.GetPlayableUnitDataList().GetValueOrDefault(heroId) is { } hero)
            heroes.Add(hero);
    }

    /// To be called when a hero is introduced, which the pond does at once.
    public void OnIntroduced(PlayableUnitData hero) => heroes.Remove(hero);

    public override void Run()
    {
        IsRunning = true;
        SceneFieldManager
            .instance.GetFadingTransition()
            ?.SetTransitionAnimation(AnimatedTransition.NEW_UNIT_TRANSITION, BattleSounds.Of("hero-transition"));
        Navigation.OpenMenu(new NewUnitMenuData(heroes[0], () => IsRunning = false), Engine.Color.White);
    }

    public override void Reset()
    {
        base.Reset();
        heroes.Clear();
    }
}
