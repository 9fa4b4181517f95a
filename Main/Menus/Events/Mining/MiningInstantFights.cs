using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Home.Instant;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Events;

/// Opens the instant fights for a level of a mine.
public sealed class MiningInstantFightData(EventData mine, BattleData battle, long remaining, Action callback)
    : InstantFightData(battle, remaining, null, false, callback, null, ScreenType.MINING_INSTANT_FIGHT_POPUP)
{
    public readonly EventData mine = mine;
}

/// Each fight costs one try. The popup closes after the last one, and when the mine closes.
public sealed class MiningInstantReplayPopup : InstantReplayPopup
{
    MiningInstantReplayPopup() => canBeRefresh = false;

    protected override void OnStart()
    {
        base.OnStart();
        this.Listen(
            _ =>
            {
                if (EventManager.instance.FindEventState(((MiningInstantFightData)Record).mine) != EventData.EventState.RUNNING)
                    Close();
            },
            Notification.Type.EVENT_UPDATE
        );
    }

    protected override long GetRemainingFights() => BattleData.costs.FirstOrDefault()?.item.GetQuantity() ?? 0;

    [Template("popup/MINING_INSTANT_FIGHT_POPUP")]
    static SceneObject Create() => new MiningInstantReplayPopup().Look();
}
