using Tarnwick.Engine;

namespace Tarnwick.Records.Core;

/// Rules that are the same for any content.
public static class GameConstants
{
    /// Identifies the game to services that several games share.
    public const string appId = "100110";

    public const int maxPlayerLevel = 200;

    // Heroes and teams.
    public const int maxUnitsPerTeam = 4;
    public const int maxUnitLevel = 200;
    public const int maxStarLevel = 10;
    public const int maxLevelPerStarLevel = 20;

    /// The number of stars in one row of a hero's card.
    public const int starRange = 5;

    /// The level from which a hero may wear gear.
    public const int gearsUnitLevel = 96;

    /// The temple lends the lowest level among this many of the strongest heroes.
    public const int linkedLvlCount = 4;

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

    // Battles that open something once they are won.

    /// The castle, the mirrors and the beanstalk.
    public const int modesBattleId = 5;

    /// The Crusher, whose materials come with the castle.
    public const int crusherBattleId = 8;

    /// The celestial temple, which needs more heroes than fit into a team.
    public const int templeBattleId = 12;
    public const int gearsBattleId = 445;

    /// Each row of stars.
    public static readonly IReadOnlyList<int> starsBattleId = [-1, 445];

    // The ultimate's energy in a battle.
    public const float ultimateSkillGaugeSize = 10;
    public const float ultimateSkillPointPerAction = 1;
    public const float ultimateSkillPointPerUltimate = 0;
    public const float ultimateSkillPointPerKill = 1;
    public const float ultimateSkillPointPerDeath = 1;

    // Hours.
    public const int idleModeDuration = 12;
    public const int idleAdsBoostDurationInHours = 4;
    public const int idleBoostDurationToUpdate = 8;
    public const int maxIdleBoostDuration = 12;
    public const int mirrorModeRefreshInterval = 24;

    // Gems.
    public const int changeNameCost = 200;
    public const int guildCreationGemsCost = 500;
    public const int guildRenameGemsCost = 200;

    public const int guildMemberLimit = 30;

    /// The maximum length of notices, letters and introductions.
    public const int guildTextLimit = 300;

    // Nothing reads the rest: content and screens have values of their own.
    public const int maxSkillLevel = 3;
    public const int powerHealthCoeff = 1;
    public const int powerAttackCoeff = 2;
    public const float powerSkillCoeff = 1.2f;
    public const int idleModeUnlockGiftInHour = 2;
    public static readonly Color textHighlightColor = new(0, 200 / 255f, 0);
    public static readonly Color textStandardColor = new(0, 0, 0);
    public static readonly Color imageHighlightColor = new(0, 200 / 255f, 0);
    public static readonly Color imageStandardColor = new(218 / 255f, 134 / 255f, 40 / 255f);
    public const string tutorialHeroEventTitle = "LEADERBOARD_REWARD_TITLE";
    public const string? tutorialHeroEventKind = null;
    public const string tutorialHeroEventContent = "LEADERBOARD_REWARD_DESC";
}
