/*
 * Shows the state of the star button and celebrates a new star. UpdateUI turns the shard figures
 * into one of four states, which also index the button looks and the texts. UNIT_STAR_UP, posted
 * once the server has accepted the star, starts an animation in front of and behind the hero and
 * hides the gauge meanwhile. EndCelebration clears it, both before a new one and when the page
 * turns.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Units;

/// The hero's stars, the shards for the next one, and the button that spends them.
public sealed partial class UnitEvolution : Component
{
    public enum EvolutionState
    {
        FIND,
        UNLOCK,
        EVOLVE,
        MAXED,
    }

    static readonly string[] locaStates = ["UNIT_STAR_FIND", "UNIT_STAR_UNLOCK", "UNIT_STAR_EVOLVE", "UNIT_STAR_MAXED"];

    readonly UnitDetail unitDetail;
    Motion? celebration;
    SceneObject? newStar;
    SceneObject? newStarBack;

    public bool AnimationIsRunning() => celebration is { IsDone: false };

    public void Init() => shardProgressBar.Init();

    protected override void OnCreate() => this.Listen(OnUpgrade, Notification.Type.UNIT_STAR_UP);

    public void UpdateUI(UnitItemUtils utils)
    {
        shardProgressBar.UpdateDisplay(unitDetail.UnitData, false, 0);
        upgradeButtonBadge.Active = utils.upgradeAvailable;
        // UNLOCK is tested before EVOLVE because upgradeAvailable is true for an unlock that can
        // be paid as well.
        ChangeState(
            utils.unlockAvailable ? EvolutionState.UNLOCK
            : utils.upgradeAvailable ? EvolutionState.EVOLVE
            : utils.maxedOut ? EvolutionState.MAXED
            : EvolutionState.FIND
        );
    }

    public void ChangeState(EvolutionState state)
    {
        multiState.ChangeState(states[(int)state]);
        upgradeButtonText.text = TextProvider.GetText(locaStates[(int)state]);
    }

    /// Stops the animation when another hero is shown.
    public void EndCelebration()
    {
        // Killed first, or its tweens would go on changing the alpha that is reset below.
        celebration?.Kill();
        gauge.alpha = 1;
        newStar?.Destroy();
        newStarBack?.Destroy();
        newStar = newStarBack = null;
    }

    public void OnUpgrade(Notification notification)
    {
        if (unitDetail.StarLevel < 1 || !owner.ActiveInHierarchy)
            return;
        EndCelebration();
        unitDetail.frontUnitViewer.Add(newStar = UnitDetailUIStarUp.Create(out var effect));
        // The level is already the new one: the fourth star of a rank shows 3, then 4.
        effect.Init(unitDetail.StarLevel, 1);
        unitDetail.backgroundUnitViewer.Add(newStarBack = UnitDetailUIStarUp.CreateBack());
        if (unitDetail.unitViewer.Viewer?.UnitVisualConfig is { } hero)
            effect.Flare(hero);
        SoundManager.instance.PlayMenuSound(BattleSounds.Of("rank-up"));
        // Fades in 0.2, waits 2.6 - 0.5 = 2.1 and returns in 0.3, so the gauge is back after 2.6
        // seconds, the LifeTime of the effect.
        celebration = new Sequence(this)
        {
            new Tween(this, gauge.alpha, 0, 0.2f, alpha => gauge.alpha = alpha),
            UnitDetailUIStarUp.LifeTime - 0.5f,
            new Tween(this, 0, 1, 0.3f, alpha => gauge.alpha = alpha),
        };
    }
}
