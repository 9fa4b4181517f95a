/*
 * Brings a new unit onto the sender's side during a battle. Apply builds a configuration from the
 * linked one and the summoner, lets Player.CreateUnit fill the slot, and then sets what only the
 * finished unit can hold.
 */
namespace BattleLib;

/// Summons a unit into an empty slot or into that of a dead unit. If a stat is −1, it is a percentage of the summoner's.
[Effect(SkillEffectType.Invocation, EffectKind.Summons, IsInstant = true, Needs = EffectNeeds.Unit)]
public sealed class SkillEffectInvocation(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender = null)
    : SkillEffect(data, sender, target, false, baseSender)
{
    public UnitSlot? UnitInvokedSlot { get; private set; }

    public override bool CanBeLaunchOnEmptySlot() => true;

    public override SkillEffectResult? Apply(UnitSlot target)
    {
        var summoner = sender!.unit!;
        // Stats and type flags are changed below, so the copy keeps the linked configuration
        // intact for later summons.
        var config = Data.linkedUnitConfig!.Clone();
        ref var stats = ref config.baseStats;
        stats.hp = stats.startingHp = Stat(Data.hardValue, stats.hp, summoner.GetBaseStats().hp);
        stats.attack = Stat(Data.dynamicValue, stats.attack, summoner.GetBaseStats().attack);
        config.typeFlags = summoner.unitConfig.typeFlags;
        sender.player.CreateUnit(config, target, true);
        var unit = target.unit!;
        // If this is false, Battle empties the slot after the summon's death, unless it is revived
        // first.
        unit.canBeSkeleton = Data.boolValue;
        unit.SetAI(Data.linkedUnitAI?.Clone());
        UnitInvokedSlot = target;
        return new() { source = this };
    }

    /// <summary>
    /// With −1 given, the configuration's own stat is the percentage: 30 with a summoner's 1255
    /// gives 376.5, cut to 376.
    /// </summary>
    static float Stat(float given, float percent, float summoners) =>
        given != -1 ? given : (float)Math.Truncate(summoners * Exact.Widen(percent) / 100);

    public override SkillEffectResult? ApplyEndTurn(UnitSlot target) => null;

    public override string Tell(SkillEffectResult result) => "appears";
}
