using Tarnwick.Engine;
using Tarnwick.Main.Menus.Home.Instant;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Events;

/// Opens the instant fights for a level of a mine.
public sealed class MiningInstantFightData(BattleData battle, long remaining, Action callback)
    : InstantFightData(battle, remaining, null, false, callback, null, ScreenType.MINING_INSTANT_FIGHT_POPUP);

/// Each fight costs one try. The popup closes after the last one.
public sealed class MiningInstantReplayPopup : InstantReplayPopup
{
    MiningInstantReplayPopup() => canBeRefresh = false;

    protected override long GetRemainingFights() => BattleData.costs.FirstOrDefault()?.item.GetQuantity() ?? 0;

    [Template("popup/MINING_INSTANT_FIGHT_POPUP")]
    static SceneObject Create() => new MiningInstantReplayPopup().Look();
}
