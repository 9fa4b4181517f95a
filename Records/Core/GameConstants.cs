using Tarnwick.Engine;

namespace Tarnwick.Records.Core;

/// Rules that are the same for any content.
public static class GameConstants
{
    /// Identifies the game to services that several games share.
    public const string appId = "100110";

    public const int maxUnitsPerTeam = 4;
    public static readonly int maxStarLevel = 10;
    public static readonly int maxSkillLevel = 3;
    public static readonly int maxUnitLevel = 200;

    /// The number of stars in one row of a hero's card.
    public static readonly int starRange = 5;

    /// The battle that opens the castle, the mirrors and the beanstalk once it is won.
    public const int modesBattleId = 5;

    /// The battle that opens the Crusher, whose materials come with the castle.
    public const int crusherBattleId = 8;

    /// The battle that opens the celestial temple, which needs more heroes than fit into a team.
    public const int templeBattleId = 12;

    /// The battle that opens gear once it is won, and the level from which a hero may wear it.
    public static readonly int gearsBattleId = 445;
    public static readonly int gearsUnitLevel = 96;

    /// The battle that unlocks each row of stars.
    public static readonly IReadOnlyList<int> starsBattleId = [-1, 445];
    public static readonly int powerHealthCoeff = 1;
    public static readonly int powerAttackCoeff = 2;
    public static readonly float powerSkillCoeff = 1.2f;

    /// The levels at which the tiers of each action skill, of the ultimate and of each passive are reached.
    public static readonly IReadOnlyList<IReadOnlyList<int>> actionsSkillUpgrading =
    [
        [1, 20, 60, 140],
        [1, 30, 70, 160],
        [5, 35, 75],
        [10, 45, 80],
        [50, 70, 90],
    ];
    public static readonly IReadOnlyList<int> ultimateSkillUpgrading = [10, 40, 90, 200];
    public static readonly IReadOnlyList<IReadOnlyList<int>> passiveSkillUpgrading =
    [
        [50, 80, 180],
        [120, 220],
        [100],
    ];
    public static readonly int maxLevelPerStarLevel = 20;

    public static readonly Color textHighlightColor = new(0, 200 / 255f, 0);
    public static readonly Color textStandardColor = new(0, 0, 0);
    public static readonly Color imageHighlightColor = new(0, 200 / 255f, 0);
    public static readonly Color imageStandardColor = new(218 / 255f, 134 / 255f, 40 / 255f);

    public static readonly float ultimateSkillGaugeSize = 10;
    public static readonly float ultimateSkillPointPerAction = 1;
    public static readonly float ultimateSkillPointPerUltimate = 0;
    public static readonly float ultimateSkillPointPerKill = 1;
    public static readonly float ultimateSkillPointPerDeath = 1;

    // Hours.
    public static readonly int idleModeDuration = 12;
    public static readonly int idleModeUnlockGiftInHour = 2;
    public static readonly int idleAdsBoostDurationInHours = 4;
    public static readonly int idleBoostDurationToUpdate = 8;
    public static readonly int maxIdleBoostDuration = 12;
    public static readonly int mirrorModeRefreshInterval = 24;

    public static readonly int maxPlayerLevel = 200;
    public static readonly int changeNameCost = 200;
    public static readonly string tutorialHeroEventTitle = "LEADERBOARD_REWARD_TITLE";
    public static readonly string? tutorialHeroEventKind;
    public static readonly string tutorialHeroEventContent = "LEADERBOARD_REWARD_DESC";

    /// The temple lends the lowest level among this many of the strongest heroes.
    public static readonly int linkedLvlCount = 4;
    public static readonly int guildMemberLimit = 30;
    public static readonly int guildCreationGemsCost = 500;
    public static readonly int guildRenameGemsCost = 200;

    /// The maximum length of notices, letters and introductions.
    public static readonly int guildTextLimit = 300;
}
