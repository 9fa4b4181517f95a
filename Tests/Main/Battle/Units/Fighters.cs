using Tarnwick.Records;

namespace Tarnwick.Tests.Main.Fights;

/// The heroes and enemies of the published content, with levels at which they have all their skills.
public static class Fighters
{
    const int level = 130;
    const int stars = 7;

    static List<PlayableUnitData> Heroes => [.. GameDataManager.Current!.GetPlayableUnitDataList().Values];

    /// Enemies are only listed in their battles. Those of the castle are heroes whom nobody can win.
    static List<UnitData> Foes =>
        [
            .. GameDataManager
                .Current!.GetBattleDataList()
                .Values.SelectMany(b => b.GetEnemyList())
                .Select(e => e.unitData)
                .OfType<MobUnitData>()
                .Distinct(),
            .. GameDataManager.Current!.names.All<PlayableUnitData>().OrderBy(u => u.internalId),
        ];

    public static PlayableUnitConfig Hero(string name) => Hero(Heroes.Find(h => h.unitNameReference == name)!);

    public static PlayableUnitConfig AnyHero(Random dice) => Hero(Heroes[dice.Next(Heroes.Count)]);

    static PlayableUnitConfig Hero(PlayableUnitData data)
    {
        var hero = new PlayableUnitConfig();
        hero.Init(data, stars, level, 0, [], 0);
        return hero;
    }

    public static BattleData.Enemy Foe(string name) => Foe(Foes.First(u => u.unitNameReference == name));

    public static BattleData.Enemy AnyFoe(Random dice)
    {
        var all = Foes;
        return Foe(all[dice.Next(all.Count)]);
    }

    static BattleData.Enemy Foe(UnitData data) =>
        new()
        {
            unitData = data,
            unitDataType = data is MobUnitData ? UnitDataType.MOB : UnitDataType.PLAYABLE,
            hp = 3000,
            attack = 400,
            level = level,
            starLevel = stars,
        };
}
