using Tarnwick.Main.Player;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.UI;

/// Who fights a battle: what the team editor has to know.
public sealed class EditTeamMenuData : NavigationLayerData
{
    public BattleData battleData;

    /// Who does well against these enemies; nothing where a restriction says who may fight at all.
    public List<FilterData>? recommended;
    public Restriction? restriction;
    public IBoostConfig? boostConfig;
    public List<BlessingData>? blessings;

    /// Events have teams of their own.
    public int teamSlotId;

    public EditTeamMenuData(BattleData battleData)
        : base(SceneType.MENU, ScreenType.EDIT_TEAM)
    {
        this.battleData = battleData;
        if (GameDataManager.Current is not { } catalogue)
            return;
        if (battleData.mode == BattleModeEnum.CASTLE)
        {
            var history = UserInfo.Get().CastleHistoryManager;
            var castle = catalogue.registryCastleData.Find(history.currentCastleId);
            screenType = ScreenType.EDIT_TEAM_CASTLE;
            if (castle?.castleType == CastleType.EVENT)
                SetEvent(catalogue);
            else
            {
                boostConfig = castle;
                // What the calendar lends stands in the list of the run's blessings, so it must help.
                blessings = [.. PlayerFacts.Current.GetScheduledBlessings(BattleModeEnum.CASTLE, -1)];
            }
            blessings ??= [];
            foreach (var id in history.GetAccountCastle(history.currentCastleId)?.blessingList ?? [])
                if (catalogue.registryBlessingData.Find(id) is { } blessing)
                    blessings.Add(blessing);
        }
        else if (battleData.IsEventMode())
            SetEvent(catalogue);
        if (restriction != null)
            return;
        if (battleData.HasRestrictions)
            restriction = battleData.restrictions;
        else
            recommended = [.. battleData.GetRecommendedClass()];
    }

    void SetEvent(GameDataManager catalogue)
    {
        if (catalogue.registryEventData.Find(PlayerFacts.Current.CurrentEventId) is not EventData current)
            return;
        (boostConfig, teamSlotId) = (current, current.internalId);
        var admitted = current.eventSharedData.restrictions;
        if (admitted.IsNotEmpty || battleData.HasRestrictions)
            restriction = Restriction.Substract(admitted, battleData.restrictions);
        if (current is RulesEventData rules)
            blessings = [.. rules.GetStartingBlessings()];
    }

    public override string ToString() => $"{base.ToString()}, battleData:{battleData}";
}

public sealed class UnitListMenuData() : NavigationLayerData(SceneType.MENU, ScreenType.UNIT_LIST)
{
    /// What the player has picked; it is kept for the way back.
    public FilterList filters = new();
}

/// One hero, or somebody whom the player does not have yet.
public sealed class UnitDetailMenuData(
    PlayableUnitConfig? unitConfig,
    PlayableUnitData? unitData = null,
    List<PlayableUnitConfig>? customUnitList = null
) : NavigationLayerData(SceneType.MENU, ScreenType.UNIT_DETAIL)
{
    public PlayableUnitConfig? unitConfig = unitConfig;
    public PlayableUnitData? unitData = unitData ?? unitConfig?.unitData;

    /// The heroes through whom the player can leaf; all of them if none are given.
    public List<PlayableUnitConfig>? customUnitList = customUnitList;

    public override string ToString() =>
        $"{base.ToString()}, unitConfig:{unitConfig?.ToString() ?? "null"}, unitData:{unitData?.ToString() ?? "null"}";
}

/// Somebody has joined the player.
public sealed class NewUnitMenuData(PlayableUnitData unitData, Action? onNewUnitClosedCallback = null)
    : NavigationLayerData(SceneType.MENU, ScreenType.NEW_UNIT)
{
    public readonly PlayableUnitData unitData = unitData;
    public readonly Action? onNewUnitClosedCallback = onNewUnitClosedCallback;

    public override string ToString() => $"{base.ToString()} unitData:{unitData}";
}

/// Where something can be found. The path holds the screens to return to from there.
public sealed class FindShortcutData(
    ScreenType screenType,
    TextProvider.LocaInfo title,
    Engine.AssetReference? icon,
    IReadOnlyList<IShortcutData> shortcuts,
    IReadOnlyList<int> battleShortcuts
) : NavigationLayerData(SceneType.MENU, screenType)
{
    public readonly TextProvider.LocaInfo title = title;
    public readonly Engine.AssetReference? icon = icon;
    public readonly IReadOnlyList<IShortcutData> shortcuts = shortcuts;
    public readonly IReadOnlyList<int> battleShortcuts = battleShortcuts;
    public readonly List<NavigationLayerData> path = [];

    /// Whose shards are sought.
    public PlayableUnitData? hero;
}
