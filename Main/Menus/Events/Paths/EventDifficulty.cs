using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Events;

/// One path of an event: its difficulty and rewards, and a button to choose it, or the condition to unlock it.
public sealed partial class EventDifficulty : Component
{
    public enum State
    {
        LOCKED,
        GO,
        CONTINUE,
    }

    TextProvider.LocaInfo conditionLoca = "";
    Color color;

    public void Init(int id, IDifficultyEvent.Difficulty difficulty, State state, Action go, bool isNew, Color levelColor)
    {
        color = levelColor;
        ShowLantern(id, state);
        newBadge.Active = isNew;
        if (difficulty is SpecialEventData.Difficulty fair)
            InitSpecial(fair);
        if (difficulty is HeroEventData.Difficulty tower)
            InitHero(tower);
        ShowWay(state, go);
    }

    /// Battles can only be won in their order.
    void InitSpecial(SpecialEventData.Difficulty level)
    {
        conditionLoca = level.conditionLoca;
        // Formats the numbers of the text for the player's language.
        title.text = TextProvider.GetText(
            level.power.key,
            [.. level.power.inputs.Select(i => long.TryParse(i, out var number) ? TextProvider.BigNumbers(number) : i)]
        );
        var history = UserInfo.Get().BattleHistoryManager;
        var battles = level.region.battleDataIds;
        var won = battles.TakeWhile(history.IsBattleCompleted).Count();
        ShowRecess("menus/Battle", won < battles.Count ? $"{won}/{battles.Count}" : TextProvider.GetText("EVENT_DIFFICULTY_COMPLETED"));
        foreach (var reward in level.rewards)
            AddReward().Init(reward.Item, reward.LQuantity);
    }

    void InitHero(HeroEventData.Difficulty level)
    {
        var tower = UserInfo.Get().EventHistoryManager.GetCurrentEventData() as HeroEventData;
        // On paper the colour of the level needs an outline.
        (title.color, title.outline) = (Skin.Cream, 0.09f);
        var run = tower == null ? null : UserInfo.Get().CastleHistoryManager.GetAccountCastle(tower.castleData.internalId);
        title.text = TextProvider.GetText(
            "HERO_EVENT_DIFFICULTY_LVL",
            $"<color=#{ProgressUtils.Hex(color)}>{level.lvlDelta + Math.Max(0, run?.baseLvl ?? 0)}</color>"
        );
        ShowRecess(
            "items/EventBoost",
            TextProvider.GetText(
                level.scoreBoost > 0 || level.currencyBoost > 0 ? "HERO_EVENT_DIFFICULTY_BOOST" : "EVENT_DIFFICULTY_NO_BOOST"
            )
        );
        foreach (
            var (item, boost) in (ReadOnlySpan<(ItemData?, int)>)
                [(tower?.ScoreItem, level.scoreBoost), (tower?.GachaItem, level.currencyBoost)]
        )
        {
            var cell = AddReward();
            cell.Init(item, boost, key: "EVENT_DIFFICULTY_MORE");
            if (boost <= 0)
                cell.canvasGroup!.alpha = 0.5f;
        }
    }

    /// Tells the player how to unlock the path.
    public void Notify() => PopupManager.NotifyUserLoca(conditionLoca);
}
