using Tarnwick.Records;

namespace Tarnwick.Content.Builder.World;

/// What the world must hold to, beyond what the loader sees. Each fault is told with the place where its record was written.
delegate IEnumerable<(DataAsset Record, string Fault)> Rule(WorldBuilder world);

static class AllRules
{
    public static readonly Rule[] Rules =
    [
        TextRules.EveryTextIsThere,
        TextRules.EveryHoleIsFilled,
        PictureRules.EveryPictureIsThere,
        BattleRules.BattlesAndRegionsNameEachOther,
        BattleRules.BattlesCanBeFought,
        BattleRules.TheStoryGoesOn,
        BattleRules.ModesAreComplete,
        HeroRules.HeroesAreWhole,
        HeroRules.GearFits,
        SkillRules.SkillsEnd,
        SkillRules.EffectsHaveWhatTheyNeed,
        SkillRules.BlowsFindTheirWay,
        SkillRules.MindsAlwaysFindSomethingToDo,
        SkillRules.EverythingOccurs,
        LootRules.DrawsAreFair,
        LootRules.CurrenciesAreThere,
        ShopRules.OffersCanBeSold,
        ShopRules.SectionsShowTheirOffers,
        EventRules.EventsAreScheduledOnce,
        EventRules.PathsTellTheirStrength,
        EventRules.CastlesCanBeClimbed,
        EventRules.RanksFollowOneAnother,
        MissionRules.MissionsCanBeDone,
        MissionRules.ChestsAndPassesRise,
        MissionRules.MinigamesEnd,
        StoryRules.DialogsCanBeSpoken,
        StoryRules.FilmsFindTheirThings,
        StoryRules.ScriptsFindWhatTheyPointAt,
        StepRules.FirstStepsCanBeDone,
        StepRules.LessonsCanBeGiven,
        TimetableRules.EverythingOpensOnce,
        TimetableRules.SomethingIsAlwaysOn,
    ];
}
