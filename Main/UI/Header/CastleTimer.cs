using Tarnwick.Client;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// The remaining time of a castle.
public sealed class CastleTimer : HeaderTimer
{
    /// Shows the castle that everybody can enter, even while the player is in that of an event.
    public bool useGameDataCastleId;

    public override bool IsValid => User.instance.IsAccountLoaded();

    public override bool RefreshTimer() =>
        Show(UserInfo.Get().CastleHistoryManager.GetRemainingTime(useGameDataCastleId ? GameDataManager.Current!.castleId : -1));
}

/// Hidden for castles without an end.
public sealed class CastleTimerComponent : HeaderComponent
{
    public CastleTimerComponent() => type = HeaderEnum.CASTLE_TIME;

    public override void Refresh() => owner.Active = UserInfo.Get().CastleHistoryManager.GetRemainingTime() != null;
}
