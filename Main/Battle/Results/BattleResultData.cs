/*
 * Carries the outcome of a battle from the battle to its result screen. Result chooses between the
 * victory and defeat pages, the loots fill the reward list, and the optional Score lets the player
 * open a breakdown of event points.
 */
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

public sealed class BattleResultData(
    BattleRunner battle,
    BattleResultData.Result result,
    int numStars,
    List<Receivable> loots,
    BattleResultData.Score? score
) : NavigationLayerData(SceneType.BATTLE, ScreenType.BATTLE_RESULT)
{
    public enum Result
    {
        VICTORY,
        DEFEAT,
        FORFEIT,
    }

    /// The factors of an event score.
    public sealed class Score(
        bool efficiency,
        int turns,
        int enemiesPower,
        List<(float Factor, string Key)> heroBonus,
        float globalBoost = 1
    )
    {
        public readonly int turns = turns;
        public readonly int enemiesPower = enemiesPower;
        public readonly List<(float Factor, string Key)> heroBonus = heroBonus;
        public readonly float globalBoost = globalBoost;

        /// <summary>
        /// Zero means that speed does not count. ScoreDetailData.Of relies on this to book the
        /// remainder as victory bonus instead of speed.
        /// </summary>
        public float Efficiency => efficiency ? EventPoints.EfficiencyOf(turns) : 0;
    }

    public readonly BattleRunner battle = battle;
    /// <summary>
    /// Taken from the battle once, so that retry, way back and rewards use the same configuration.
    /// </summary>
    public readonly BattleLaunchConfig battleConfig = battle.LaunchConfig;
    public readonly Result result = result;
    public readonly int numStars = numStars;
    public readonly List<Receivable> loots = loots;
    public readonly Score? score = score;
}
