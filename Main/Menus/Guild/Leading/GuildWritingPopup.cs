using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Guild;

/// Base of popups in which a guild's leader writes a text. They close when the player may no longer do that.
public abstract class GuildWritingPopup : BasePopup
{
    public abstract CostButton confirm { get; }

    /// Whether the guild has this text.
    protected virtual bool HasArrived => false;

    /// What the player has written must not disappear.
    public override bool ShowAnew() => !HasArrived;

    protected static GuildManager guildManager => UserInfo.Get().GuildManager;

    /// "-" disables the button; a press on it tells why.
    protected void Allow(bool allowed) => confirm.ButtonUpdateUI(null, allowed ? null : "-");

    protected void ShowFailure(NetworkResult result, string title, TextProvider.LocaInfo? text = null)
    {
        var isStale = GuildNetworkHelper.IsStale(result);
        if (isStale)
            guildManager.Refresh();
        result.Tell(title, text, isStale ? Close : null);
    }

    protected static CostButton Confirm(string key, RectTransform rect, Action press, Action blocked)
    {
        var button = CostButton.Create(key, Tone.Green, press, rect, 50, places: 0);
        button.states[(int)CostButton.State.CAN_NOT_BUY].onClick = blocked;
        return button;
    }
}
