/*
 * Offers a fixed number of instant wins of one battle at a multiplied price. Create builds a
 * CostButton and puts this component on the same object, sharing its states. Init has to run
 * before the first click, because Fight reads the battle and index it stores. Fight tells the
 * owner that a request starts and sends it; on success OnReceiveResponse books the loot and the
 * history, calls the owner back and opens the result popup. A failure shows an error and leads to
 * the same callback.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Home.Instant;

/// Wins a battle several times without fighting, for as many times its price.
public sealed class InstantFightButton : ButtonBase
{
    readonly string titleLocaKey = "MIRROR_INSTANT_FIGHT_BUTTON";
    readonly Label titleButton = Skin.Words("", 46, smallest: 28, wrap: false);
    readonly CostButton uiCost;

    BattleData? battleData;
    Action? callbackOnRequest;
    Action? callbackAfterResponse;
    readonly List<LongReward> costs = [];
    int buttonIndex = -1;
    string? blocked;

    InstantFightButton(CostButton cost)
        : base(cost.multiState!)
    {
        uiCost = cost;
        // Create gives the CostButton an empty click action, so the state in which it can be
        // bought gets its real one here.
        cost.states[(int)CostButton.State.CAN_BUY].onClick = Fight;
        // While a request is under way.
        states[(int)MultiStateButton.CommonState.LOCKED] = new()
        {
            changes = () => Skin.Dress(cost.owner.Need<Button>(), cost.owner.Need<Piece>(), Tone.Off),
        };
    }

    public void Init(
        BattleData battle,
        int index,
        int number,
        long remaining,
        Action onRequest,
        Action afterResponse,
        IEnergyEvent? energyEvent
    )
    {
        battleData = battle;
        buttonIndex = index;
        (callbackOnRequest, callbackAfterResponse) = (onRequest, afterResponse);
        costs.Clear();
        // The cast comes before the multiplication, so the product is computed as a long. A price
        // of 6 for 5 fights becomes 30.
        costs.AddRange(battle.costs.Select(c => new LongReward(c.item, (long)c.quantity * number)));
        // Compared with the whole number on the button: 2 remaining fights block a button for 5.
        blocked = remaining < number ? "-" : null;
        uiCost.Event = energyEvent;
        titleButton.text = TextProvider.GetText(titleLocaKey, number.ToString());
        uiCost.ButtonUpdateUI(costs, blocked);
    }

    /// The player may be able to pay by now.
    public void UpdateCost()
    {
        if (uiCost.CurrentState == CostButton.State.CAN_NOT_BUY)
            uiCost.ButtonUpdateUI(costs, blocked);
    }

    public void Fight()
    {
        callbackOnRequest?.Invoke();
        // countReplayId carries the position of the button among the options, not the number of
        // fights.
        Calls.InstantReplay.Send(
            new() { battleId = battleData!.internalId, countReplayId = buttonIndex },
            result =>
            {
                if (result.Succeeded(out InstantFightRequestResponse? answer))
                    OnReceiveResponse(answer);
                else
                    result.Tell("ERROR", then: callbackAfterResponse);
            },
            canRetry: false
        );
    }

    void OnReceiveResponse(InstantFightRequestResponse answer)
    {
        SoundAssets.Play("scuffle");
        var battle = battleData!;
        var source = answer.baseSource ?? ReceivableSourceEnum.INSTANT_REPLAY;
        UserInfo
            .Get()
            .TakeLoots(
                answer,
                new InstantReplayTransactionData<LongReward>("Instant_Replay_Transaction", source, answer.loots, costs, battle)
            );
        if (answer.battleHistorySummary != null)
            UserInfo.Get().BattleHistoryManager.UpdateBattleHistorySummary(answer.battleHistorySummary, battle, false);
        // Comes after the loot and the history are booked, since the popup counts the remaining
        // fights again in this callback.
        callbackAfterResponse?.Invoke();
        UserInfo.Get().EventHistoryManager.OnBattleComplete(answer.leaderboards);
        Navigation
            .OpenPopup(new ResultRewardsData(ScreenType.INSTANT_FIGHT_RESULT_POPUP, answer.loots, ReceivableSourceEnum.INSTANT_REPLAY))
            ?.AddOnCloseCallback(() => Header.instance?.IncrementCurrencies());
    }

    public static SceneObject Create(RectTransform rect, out InstantFightButton button)
    {
        var look = CostButton.Create("", Tone.Green, () => { }, rect, out var cost, 54);
        look.Find("Face")!.rect!.offsetMax = new(-24, -176);
        button = look.Add(new InstantFightButton(cost));
        return look.With(Skin.Art("menus/Battle", Skin.At(85, 8, 116, 116)), Skin.Text(button.titleButton, Skin.At(16, 118, 254, 60)));
    }
}
