using Tarnwick.Client;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// The remaining time of a castle.
public sealed class CastleTimer : HeaderTimer
{
    public override bool IsValid => User.instance.IsAccountLoaded();

    public override bool RefreshTimer() => Show(UserInfo.Get().CastleHistoryManager.GetRemainingTime());
}

/// Hidden for castles without an end.
public sealed class CastleTimerComponent : HeaderComponent
{
    public CastleTimerComponent() => type = HeaderEnum.CASTLE_TIME;

    public override void Refresh() => owner.Active = UserInfo.Get().CastleHistoryManager.GetRemainingTime() != null;
}
