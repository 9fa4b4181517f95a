using Tarnwick.Engine;
using Tarnwick.Main.Player;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// A remaining time that counts down by the second as long as it is seen.
public abstract class HeaderTimer : Component
{
    public required UiTimer timer;

    public abstract bool IsValid { get; }

    /// Refreshes the text and tells whether there is one.
    public abstract bool RefreshTimer();

    protected override void OnEnable()
    {
        if (!IsValid)
            return;
        Tick();
        Repeat(Tick, 1, 1);
    }

    protected override void OnDisable() => Cancel(Tick);

    void Tick() => RefreshTimer();

    /// Nothing is seen without a text.
    protected bool Show(string? text)
    {
        timer.Container?.SetActive(text != null);
        if (text != null)
            timer.UpdateTimer(text);
        return text != null;
    }
}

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
