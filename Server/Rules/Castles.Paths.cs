using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Server.Rules;

/// The castles of hero events have paths of different difficulty. Enemies of a harder one are as strong as if the player's heroes had more
/// levels.
static partial class Castles
{
    static HeroEventData? HeroOf(Call call, CastleData castle) =>
        call.Catalogue.registryEventData.Records.OfType<HeroEventData>().FirstOrDefault(e => ReferenceEquals(e.castleData, castle));

    /// Measures the player's power, which determines that of the enemies. A run begins on the easiest path.
    static void Measure(Call call, AccountCastle run, CastleData castle)
    {
        var least = call
            .Catalogue.GetJsonGameData<PlayerLevelData>(JsonGameDataType.PLAYER_LEVEL)
            ?.Get(call.Player.level)
            ?.castleInitialPower;
        var strength = Math.Max(1, CastleEnemies.StrengthOf(call.Facts.GetUnitList(), castle));
        var power = Math.Max(strength, least ?? 0);
        run.playerPowerAtStart = power;
        var strongest = call
            .Facts.GetUnitList()
            .OrderByDescending(u => u.GetPower())
            .Take(castle.powerCoefficients.numberOfAverageUnitLevel)
            .ToList();
        if (HeroOf(call, castle) is not { } hero || strongest.Count == 0)
            return;
        (run.difficulty, run.baseLvl) = (0, (int)Math.Round(strongest.Average(u => u.level)));
        call.Account.server.castlePaths[castle.internalId] =
        [
            .. hero.Difficulties.Cast<HeroEventData.Difficulty>().Select(path => power * StrengthWith(path.lvlDelta) / strength),
        ];

        long StrengthWith(int levels)
        {
            foreach (var unit in strongest)
                unit.UpdateLevel(unit.level + levels);
            var raised = CastleEnemies.StrengthOf(strongest, castle);
            foreach (var unit in strongest)
                unit.UpdateLevel(unit.level - levels);
            return raised;
        }
    }

    /// Keeps the position and changes the enemies that are still ahead.
    static CastleStartResponse ChooseDifficulty(Call call, CastleDifficultyRequest request)
    {
        var run = Run(call, request.castleId);
        var paths = call.Account.server.castlePaths.GetValueOrDefault(run.castleId) ?? [];
        if (request.difficulty < 0 || request.difficulty >= paths.Count)
            throw new Refusal("DIFFICULTY_NOT_FOUND");
        (run.difficulty, run.playerPowerAtStart) = (request.difficulty, paths[request.difficulty]);
        return new() { castle = run };
    }
}
