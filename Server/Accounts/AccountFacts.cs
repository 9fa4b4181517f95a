using Tarnwick.Records;

namespace Tarnwick.Server.Accounts;

/// Answers the records' questions from an account.
sealed class AccountFacts(Account account, ServerClock clock) : PlayerFacts
{
    AccountPlayer Player => account.player;

    public override long ServerTime => clock.Milliseconds;
    public override int Level => Player.level;
    public override long CreationTime => account.stats.createTime;

    public override long GetQuantityOfItem(ItemType type, int itemId) => Player.inventoryManager.Find((int)type, itemId)?.quantity ?? 0;

    public override bool HasItemStack(ItemType type, int itemId) => Player.inventoryManager.Find((int)type, itemId) != null;

    public override long GetCurrency(CurrencyEnum currency) =>
        Player.currencies[(int)currency].currentValue
        + (currency == CurrencyEnum.HARD ? Player.currencies[(int)CurrencyEnum.HARD_PAID].currentValue : 0);

    public override long GetCurrencyTotal(CurrencyEnum currency) => Player.currencies[(int)currency].totalCurrency;

    public override IReadOnlyList<PlayableUnitConfig> GetUnitList() =>
        [.. Player.unitInventory.content.Select(Config).OfType<PlayableUnitConfig>()];

    public override PlayableUnitConfig? GetUnitConfig(int heroId) =>
        Player.unitInventory.content.Find(u => u.id == heroId) is { } unit ? Config(unit) : null;

    static PlayableUnitConfig? Config(AccountUnit unit)
    {
        if (GameDataManager.Current?.GetPlayableUnitDataList().GetValueOrDefault(unit.id) is not { } data)
            return null;
        var config = new PlayableUnitConfig();
        config.Init(data, unit.starLevel, unit.level, unit.tier, [.. unit.equippedSlots.Select(s => (SlotType)s)], unit.battleCount);
        return config;
    }

    BattleSummary? Summary(int battleId)
    {
        foreach (var region in Player.accountBattleHistoryManager.battleHistorySummaries.Values)
            if (region.regionBattleHistories.TryGetValue(battleId, out var summary))
                return summary;
        return null;
    }

    public override int GetBattleCount(int battleId) => Summary(battleId)?.count ?? 0;

    public override int GetTotalStars(int regionId) =>
        Player.accountBattleHistoryManager.battleHistorySummaries.GetValueOrDefault(regionId)?.totalStars ?? 0;

    public override int CompletedMinigames => Player.accountMinigameManager.minigames.Values.Count(m => m.minigameStatus == 2);

    public override bool IsTutorialFinished(string sequence) => Player.tutorialState.finishedSequences.Contains(sequence);
}
