/*
 * Keeps the two buttons in step with the level in the middle and carries out their presses.
 * OnIndexChange sets title, prices and the lock flag; it runs on a change of the carousel's index,
 * after an unlock, and as the callback of the instant fights.
 */
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Events;

/// Starting battles, and winning levels instantly that were already won with all stars.
public partial class MenuMiningEvent
{
    const string noPrice = "-";

    bool isProgressionLocked;

    public void OnIndexChange()
    {
        if (CurrentBattleData is not { } battle)
            return;
        isProgressionLocked = !History.CheckUnlockedBattle(battle);
        cost.label!.owner.Get<TextLocalizer>()!.UpdateKey("MINING_EVENT_ENTRY_LEVEL_TITLE", $"{CurrentBattleIndex + 1}");
        cost.ButtonUpdateUI(battle.costs, isProgressionLocked ? noPrice : null);
        instantFightButtonCost.owner.Active = !isProgressionLocked;
        if (isProgressionLocked)
        {
            foreach (var place in cost.uiCosts)
                place.text.text = noPrice;
            return;
        }
        // A battle without history counts as 0 stars. With 2 stars the button gets a text that
        // names the level, with 3 it gets null.
        var stars = History.GetBattleHistorySummary(battle)?.GetBestBattleStarCount() ?? 0;
        instantFightButtonCost.ButtonUpdateUI(
            battle.costs,
            stars < 3
                ? TextProvider.GetText(
                    "MAP_STARS_FIRST",
                    TextProvider.GetText("MINING_EVENT_ENTRY_LEVEL_TITLE", $"{CurrentBattleIndex + 1}")
                )
                : null
        );
    }

    public void OnBattleButtonLocked() =>
        Notify(isProgressionLocked ? "MINING_BATTLE_START_LOCKED_ERROR_MESSAGE" : "MINING_BATTLE_START_LOCKED_ENERGY_ERROR_MESSAGE");

    public void OnBattleButtonUnlocked()
    {
        if (CurrentBattleData is { } battle)
            OnBattleButton(battle);
    }

    public static void OnBattleButton(BattleData battle)
    {
        if (History.CanStart(battle))
            Navigation.OpenMenu(new EditTeamMenuData(battle));
    }

    public void OnInstantFightButton()
    {
        // The pattern needs at least one cost, otherwise a press does nothing. The quantity of the
        // first cost's item is passed on as the number of fights left.
        if (CurrentBattleData is { costs: [var lamp, ..] } battle)
            Navigation.OpenPopup(new MiningInstantFightData(eventData!, battle, lamp.item.GetQuantity(), OnIndexChange));
    }
}
