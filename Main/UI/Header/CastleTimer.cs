using Tarnwick.Main.Player;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// The remaining time of a castle.
public sealed class CastleTimer : HeaderTimer
{
    /// Always shows the castle of castle mode, not the present one.
    public bool useGameDataCastleId;

    public override bool IsValid => User.instance != null;

    public override bool RefreshTimer() =>
        Show(UserInfo.Get().CastleHistoryManager.GetRemainingTime(useGameDataCastleId ? GameDataManager.Current?.castleId ?? -1 : -1));
}

/// Hidden for castles without an end.
public sealed class CastleTimerComponent : HeaderComponent
{
    public CastleTimerComponent() => type = HeaderEnum.CASTLE_TIME;

    public override void Refresh() => owner.SetActive(UserInfo.Get().CastleHistoryManager.GetRemainingTime() != null);
}
