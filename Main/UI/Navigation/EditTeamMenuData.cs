/*
 * Gathers what the team editor needs for a battle: boosts, blessings, the team slot, and either
 * restrictions or recommendations. The constructor reads castle or event data according to the
 * battle's mode, and SetEvent serves both event battles and castles of the event type. PowerOf
 * then rates a team with the blessings collected. If GameDataManager.Current is null, the
 * constructor keeps just the battle and leaves the other fields declared here at their defaults.
 */
using Tarnwick.Client;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// Opens the team editor for a battle.
public sealed class EditTeamMenuData : NavigationLayerData
{
    public BattleData battleData;

    /// Recommended classes and traits. Null if the battle restricts them.
    public List<FilterData>? recommended;
    public Restriction? restriction;
    public IBoostConfig? boostConfig;
    public List<BlessingData>? blessings;

    /// Events have their own teams.
    public int teamSlotId;

    public EditTeamMenuData(BattleData battleData)
        : base(SceneType.MENU, ScreenType.EDIT_TEAM)
    {
        this.battleData = battleData;
        if (GameDataManager.Current is not { } catalogue)
            return;
        within = new();
        if (battleData.mode == BattleModeEnum.CASTLE)
        {
            var history = UserInfo.Get().CastleHistoryManager;
            var castle = catalogue.registryCastleData.Find(history.currentCastleId);
            screenType = ScreenType.EDIT_TEAM_CASTLE;
            if (castle?.castleType == CastleType.EVENT)
                SetEvent();
            else
            {
                boostConfig = castle;
                // Scheduled blessings are part of the run's blessings, too.
                blessings = [.. PlayerFacts.Current.GetScheduledBlessings(BattleModeEnum.CASTLE, -1)];
            }
            // SetEvent leaves this null if there is no current event or it is not a
            // RulesEventData, but the loop below needs a list to add to.
            blessings ??= [];
            foreach (var id in history.GetAccountCastle(history.currentCastleId)?.blessingList ?? [])
                if (catalogue.registryBlessingData.Find(id) is { } blessing)
                    blessings.Add(blessing);
        }
        else if (battleData.IsEventMode())
            SetEvent();
        // What SetEvent found was already worked out together with the battle's own restrictions,
        // which must not replace it.
        if (restriction != null)
            return;
        if (battleData.HasRestrictions)
            restriction = battleData.restrictions;
        else
            recommended = [.. battleData.GetRecommendedClass()];
    }

    /// <summary>
    /// Without a current event nothing is set, and the constructor falls back on the battle's own
    /// restrictions or recommendations.
    /// </summary>
    void SetEvent()
    {
        if (UserInfo.Get().EventHistoryManager.GetCurrentEventData() is not { } current)
            return;
        (boostConfig, teamSlotId) = (current, current.internalId);
        var admitted = current.eventSharedData.restrictions;
        if (admitted.IsNotEmpty || battleData.HasRestrictions)
            restriction = Restriction.Substract(admitted, battleData.restrictions);
        if (current is RulesEventData rules)
            blessings = [.. rules.GetStartingBlessings()];
    }

    /// Blessings add a share of the team's power. Of several that do not stack only the rarest counts.
    public int PowerOf(IReadOnlyCollection<PlayableUnitConfig> team)
    {
        var power = UnitStatsHelpers.ComputePlayerTeamPower(team);
        var given = blessings ?? [];
        var counted = given
            .Where(b => b.isStackable)
            .Concat(given.Where(b => !b.isStackable).GroupBy(b => b.blessingId).Select(same => same.MaxBy(b => b.rarity)!));
        // Each share is taken from the bare team power, so blessings do not build on each other:
        // two that give 100 each at 1000 make 1200, in whatever order.
        return power + counted.Sum(b => b.GetPower(power));
    }

    public override string ToString() => $"{base.ToString()}, battleData:{battleData}";
}
