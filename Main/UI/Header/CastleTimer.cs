using Tarnwick.Main.Player;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// How long a castle stays on its hill.
public sealed class CastleTimer : HeaderTimer
{
    /// The castle of castle mode, whichever one is on the screen.
    public bool useGameDataCastleId;

    public override bool IsValid => User.instance != null;

    public override bool RefreshTimer() =>
        Show(UserInfo.Get().CastleHistoryManager.GetRemainingTime(useGameDataCastleId ? GameDataManager.Current?.castleId ?? -1 : -1));
}

/// The time of the castle on the screen. A castle without an end has none.
public sealed class CastleTimerComponent : HeaderComponent
{
    public CastleTimerComponent() => type = HeaderEnum.CASTLE_TIME;

    public override void Refresh() => owner.SetActive(UserInfo.Get().CastleHistoryManager.GetRemainingTime() != null);
}
