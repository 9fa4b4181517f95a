/*
 * Computes what other players see of a made-up reader: picture, level, heroes and progress in each
 * battle mode. Of asks the reader for its growth at the given moment and hands that same growth to
 * Hero and LastBattle, so the parts of a profile fit together. The order of the heroes matters,
 * because Hero derives strength from the place in the list.
 */
using Tarnwick.Records;
using Tarnwick.Server.Accounts;

namespace Tarnwick.Server.Company;

/// The public profile of a reader.
static class ReaderProfile
{
    /// Rarer heroes are owned less often.
    static double Rarity(PlayableUnitData hero) => 1 + (int)hero.rarity * 0.4;

    public static PublicProfile Of(Reader reader, GameDataManager world, DateTime now)
    {
        var growth = reader.Growth(now);
        // The lowest product of taste and rarity comes first. For the same positive taste, a hero
        // of rarity 2 weighs 1.8 times as much as one of rarity 0 and so comes later.
        var heroes = world
            .GetPlayableUnitDataList()
            .Values.Where(h => !h.hideInUnitList)
            .OrderBy(h => reader.Taste(h.internalId) * Rarity(h))
            .Take((int)growth.heroes)
            .Select((hero, place) => Hero(reader, hero, place, growth))
            .ToList();
        return new(
            reader.Name,
            reader.Id.ToString(System.Globalization.CultureInfo.InvariantCulture),
            world
                .registryProfilePicture.Records.Where(p =>
                    !p.hide || heroes.Exists(h => p.picture?.Key == $"portrait/{world.GetPlayableUnitDataList()[h.id].name}")
                )
                .OrderBy(p => reader.Taste(-p.internalId))
                .Select(p => p.internalId)
                .FirstOrDefault(1),
            (int)growth.level,
            heroes,
            [.. Enum.GetValues<BattleModeEnum>().Select(mode => LastBattle(world, mode, growth))]
        );
    }

    /// The first four heroes form the team, and are stronger than the others.
    static PublicProfile.Unit Hero(Reader reader, PlayableUnitData hero, int place, Growth growth)
    {
        // Places count from 0, so the team gets shares of 1, 0.96, 0.92 and 0.88.
        var share = place < 4 ? 1 - 0.04 * place : 0.7 * Fate.Of(reader.Id, 50, hero.internalId);
        return new(
            hero.internalId,
            Math.Max(hero.initialStarLevel, (int)(growth.star * (place < 4 ? 1 : 0.6))),
            Math.Max(1, (int)(growth.heroLevel * share)),
            0,
            [],
            (int)(growth.evenings * 8 * share)
        );
    }

    /// The last battle of a mode; for the castle its floor.
    static int LastBattle(GameDataManager world, BattleModeEnum mode, Growth growth)
    {
        if (mode == BattleModeEnum.CASTLE)
            return (int)((world.registryCastleData.Find(world.castleId)?.GetFloorCount() ?? 0) * Math.Min(1, growth.evenings / 60));
        var battles = world.GetRegionList(mode)?.regionList.SelectMany(r => r.battleDataIds).ToList() ?? [];
        var won = mode switch
        {
            BattleModeEnum.NORMAL => (int)growth.battles,
            BattleModeEnum.MIRROR or BattleModeEnum.MAGIC_BEAN => (int)(battles.Count * Math.Min(1, growth.evenings / 80)),
            _ => 0,
        };
        // Wins count from 1 and the list from 0: with 12 battles, 15 wins give index 11, the last
        // battle.
        return won > 0 && battles.Count > 0 ? battles[Math.Min(won, battles.Count) - 1] : 0;
    }
}
