using Tarnwick.Main.Data;

namespace Tarnwick.Tests.Main.Battle;

/// The fighters of the published content, strong enough to know all their skills.
public static class Fighters
{
    static IEnumerable<PlayableUnitData> Heroes => GameDataManager.Current!.GetPlayableUnitDataList().Values;

    /// Enemies are only known by the battles in which they stand.
    static IEnumerable<UnitData> Enemies => GameDataManager.Current!.GetBattleDataList().Values.SelectMany(b => b.GetEnemyList()).Select(e => e?.unitData).OfType<MobUnitData>().Distinct();

    public static AbstractUnitConfig Of(string name) => Of(Heroes.Concat(Enemies).First(u => u.unitNameReference == name));

    public static AbstractUnitConfig Any(Random dice)
    {
        var all = Heroes.Concat(Enemies).ToList();
        return Of(all[dice.Next(all.Count)]);
    }

    static AbstractUnitConfig Of(UnitData data)
    {
        if (data is PlayableUnitData hero)
        {
            var config = new PlayableUnitConfig();
            config.Init(hero, 7, 130, 0, [], 0);
            return config;
        }
        var enemy = new MobUnitConfig { unitData = data, hp = 3000, attack = 400 };
        enemy.SetupSkillsAndPlayableInfo();
        return enemy;
    }
}
