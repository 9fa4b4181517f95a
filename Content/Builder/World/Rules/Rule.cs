/*
 * Gathers the checks on the content in one array of delegates. A rule gets only the WorldBuilder,
 * looks up the records it wants there, and hands back pairs of a record and a fault; an empty
 * sequence means that it found nothing. Rules written as iterators or LINQ queries do their work
 * while the caller enumerates them, so calling the delegate alone does not run the check.
 */
using Tarnwick.Records;

namespace Tarnwick.Content.Builder.World;

/// A rule for the content that the loader does not check. Each error is reported with the file and line of its record.
delegate IEnumerable<(DataAsset Record, string Fault)> Rule(WorldBuilder world);

static class AllRules
{
    /// <summary>
    /// The array is written by hand, so a new rule method has to be added here to be one of them.
    /// The delegate passes nothing from one rule to the next, so a rule must not count on an
    /// earlier entry having found its data in order.
    /// </summary>
    public static readonly Rule[] Rules =
    [
        PartRules.NothingHiddenIsNamed,
        TextRules.EveryTextIsThere,
        TextRules.EveryGapIsFilled,
        PictureRules.EveryPictureIsThere,
        BattleRules.BattlesAndRegionsNameEachOther,
        BattleRules.MapsHaveAllPlaces,
        BattleRules.BattlesCanBeFought,
        BattleRules.BattlesUnlockEachOther,
        BattleRules.ModesAreComplete,
        HeroRules.HeroesAreComplete,
        HeroRules.HeroesHaveTheirSkills,
        HeroRules.HeroesAreFoundWhereTheirPagesLead,
        HeroRules.GearFits,
        SkillRules.SkillsDoNotLaunchThemselves,
        SkillRules.EffectsHaveWhatTheyNeed,
        SkillRules.ReactionsFindTheirTargets,
        SkillRules.EveryAiCanAlwaysAct,
        SkillRules.EverythingIsUsed,
        LootRules.DrawsAreFair,
        LootRules.CurrenciesAreThere,
        TradeRules.NothingGrowsByTrade,
        PlayRules.FirstStepsCanBePaid,
        PlayRules.BattlesCanBeEntered,
        ShopRules.OffersCanBeSold,
        ShopRules.SectionsShowTheirOffers,
        EventRules.EventsAreScheduledOnce,
        EventRules.EventsKeepToTheirItems,
        EventRules.PathsShowTheirStrength,
        EventRules.PathsShowTheirRewards,
        EventRules.CastlesCanBeClimbed,
        EventRules.UnitsHaveTheseNames,
        EventRules.BattlesAllowHeroes,
        EventRules.RanksFollowOneAnother,
        MissionRules.MissionsCanBeDone,
        MissionRules.ChestsAndPassesRise,
        MissionRules.MinigamesEnd,
        MissionRules.MinigamesNameThingsOfTheirRooms,
        StoryRules.DialogsCanBeSpoken,
        StoryRules.CinematicsAreComplete,
        StoryRules.ScriptsAreComplete,
        StoryRules.ScriptsBelongToBattles,
        StepRules.FirstStepsCanBeDone,
        StepRules.LessonsCanBeDone,
        TimetableRules.EverythingOpensOnce,
        TimetableRules.FairsDoNotMeet,
        TimetableRules.SomethingIsAlwaysOn,
    ];
}
