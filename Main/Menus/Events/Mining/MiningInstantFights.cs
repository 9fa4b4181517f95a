using Tarnwick.Engine;
using Tarnwick.Main.Menus.Home.Instant;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Events;

/// A level of a mine, to be won at once as often as there are lamps.
public sealed class MiningInstantFightData(BattleData battle, long remaining, Action callback)
    : InstantFightData(battle, remaining, null, false, callback, null, ScreenType.MINING_INSTANT_FIGHT_POPUP);

/// Each try costs a lamp; when the last one is out the window closes.
public sealed class MiningInstantReplayPopup : InstantReplayPopup
{
    MiningInstantReplayPopup() => canBeRefresh = false;

    protected override long GetRemainingFights() => BattleData.costs.FirstOrDefault()?.item.GetQuantity() ?? 0;

    [Template("popup/MINING_INSTANT_FIGHT_POPUP")]
    static SceneObject Create() => new MiningInstantReplayPopup().Look();
}
