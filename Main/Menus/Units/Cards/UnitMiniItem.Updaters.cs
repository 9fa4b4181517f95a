/*
 * Adds to the small card what differs between lists: a boost icon, and for castles also a health
 * bar and a mercenary sign. The card creates one updater in its constructor, passes it the config
 * in Init and tells it when the card is destroyed. Callers can fetch it through GetUpdater to
 * change boost or health later.
 */
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Units;

public sealed partial class UnitMiniItem
{
    /// Shows the additional information of a kind of list.
    public class Updater(UnitMiniItem item)
    {
        protected readonly UnitMiniItem item = item;

        public virtual void Init(PlayableUnitConfig config) { }

        public virtual void OnDestroy() { }
    }

    /// Whether the hero is boosted.
    public class BoostUpdater(UnitMiniItem item, SceneObject boostIcon) : Updater(item)
    {
        public override void Init(PlayableUnitConfig config) => UnitIsBoosted(config.Boosted);

        public void UnitIsBoosted(bool boosted) => boostIcon.Active = boosted;
    }

    /// For castles: the remaining health, and whether the hero is a mercenary.
    public sealed class HPUpdater(UnitMiniItem item, SceneObject boostIcon, Image lifebar, SceneObject mercenaryIcon)
        : BoostUpdater(item, boostIcon)
    {
        /// <summary>
        /// Runs from 0 to 100, while fillAmount runs from 0 to 1: 45 fills 0.45 of the bar.
        /// RegenUnit updates it only when its tween completes.
        /// </summary>
        float percentHP;
        Tween? anim;

        public override void Init(PlayableUnitConfig config)
        {
            percentHP = config.startingHpPercentage;
            lifebar.fillAmount = percentHP / 100;
            mercenaryIcon.Active = config.IsMercenary();
            base.Init(config);
        }

        /// Animates the bar to the hero's new health.
        public void RegenUnit(PlayableUnitConfig config, float duration)
        {
            if (percentHP == 100)
                return;
            item.ChangeState(State.BASIC);
            // percentHP still holds the old health here, so 0 with more in the config means a
            // revived hero, which gets sparkles.
            if (percentHP == 0 && config.startingHpPercentage > 0)
                item.owner.Add(Template.Find("sparkles/here")!.Create());
            // A running tween keeps its target, and no second one may write to the same bar.
            if (anim is { IsDone: false })
                return;
            var health = config.startingHpPercentage;
            anim = new(item, lifebar.fillAmount, health / 100, duration, share => lifebar.fillAmount = share)
            {
                completed = () => percentHP = health,
            };
        }

        /// <summary>
        /// Ends a running tween, so that it does not go on with the bar of a destroyed card.
        /// </summary>
        public override void OnDestroy() => anim?.Complete();
    }
}
