/*
 * Holds what popups that set a guild's name for gems have in common: checking the name, keeping
 * the price button up to date and handling the server's answer. A subclass builds its button with
 * Pay and supplies the price, the error title and the update of the guild manager. Each check of
 * the name runs OnChecked, which sets nameBlocked and refreshes the button. The subclass sends the
 * request itself and passes the answer to OnResponseReceived, which also remembers refused names.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Guild;

/// Base of popups that set a guild's name for gems.
public abstract class GuildNameBasePopup : GuildCDRelatedPopup
{
    public readonly ProfanityCheck profanity;
    readonly SceneObject erase;

    /// Names that the server has refused, and why.
    readonly Dictionary<string, string> refused = [];
    /// <summary>
    /// Starts as true, so the button is shut until a check has passed.
    /// </summary>
    protected bool nameBlocked { get; private set; } = true;
    readonly List<Cost> costs = [];

    protected GuildNameBasePopup(RectTransform field)
    {
        var place = RectTransform.At(Anchor.MiddleRight, -14, 2, 60, 56);
        ProfanityCheck.Create(field, out profanity, 20, "GUILD_NAME_HINT", beside: 62, isName: true);
        erase = Skin.Button("", Tone.Rose, Erase, place, 22, "sign-close");
        profanity.textField.owner.Add(erase.Hidden());
    }

    public abstract CostButton confirm { get; }
    protected abstract int Cost { get; }
    protected abstract string ErrorTitle { get; }
    protected virtual bool Blocked => false;
    protected virtual bool UpdateUGC => false;
    protected virtual string currentName => "";

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        // The costs must be in the list before the first RefreshBlock, which hands them to the
        // button.
        if (GameDataManager.Current!.GetCurrencyItemData(CurrencyEnum.HARD) is { } gems)
            costs.Add(new(gems, Cost));
        RefreshBlock();
        profanity.Init(currentName, OnChecked);
    }

    void Erase()
    {
        profanity.Text = "";
        profanity.textField.Activate();
    }

    void OnChecked(bool valid)
    {
        // A name can pass the local check and still be refused. Once the server has turned down
        // "Oak", typing it again blocks the button without a request. The look-up is exact, so
        // "oak" would be asked anew.
        var isRefused = refused.TryGetValue(profanity.Text, out var reason);
        if (isRefused)
            profanity.Refuse(reason!);
        nameBlocked = !valid || isRefused;
        erase.Active = profanity.Text.Length > 0;
        RefreshBlock();
    }

    protected void RefreshBlock() => confirm.ButtonUpdateUI(costs, Blocked || nameBlocked ? "-" : null);

    public virtual void OnBlockedClick()
    {
        if (nameBlocked)
            profanity.Notify();
        else
            confirm.Notify();
    }

    protected abstract void UpdateGuildManager(GuildCreateResponse answer);

    protected void OnResponseReceived(string name, NetworkResult<GuildCreateResponse> result)
    {
        if (result.Succeeded(out GuildCreateResponse? answer))
        {
            answer.baseSource = ReceivableSourceEnum.PLAYER_DETAILS_SPENDING;
            // Founding and renaming share this handler and its response type; the screen type
            // tells them apart.
            var isNew = data?.screenType == ScreenType.GUILD_CREATION_POPUP;
            UserInfo
                .Get()
                .TakeLoots(answer, new BaseTransactionData(isNew ? "Guild_Creation_Transaction" : "Guild_Rename_Transaction", answer));
            TrackingManager.TrackGuildEvent("CREATE");
            if (UpdateUGC)
                UserGeneratedContentHelper.UploadPublicProfile();
            UpdateGuildManager(answer);
            SoundAssets.Play(isNew ? "welcome" : "signed");
            Close();
            return;
        }
        // The popup may be gone when the answer comes. A success is still booked above, since gems
        // and guild belong to the player, but the failure steps below work on this popup and are
        // dropped.
        if (!this.IsAlive())
            return;
        switch (result.error)
        {
            case ServerError.ERR_JOIN_ON_COOLDOWN:
                RefreshCooldown(ErrorTitle);
                return;
            case ServerError.ERR_NAME_IS_BAD or ServerError.ERR_NAME_HAS_TAG or ServerError.ERR_USED_NAME:
                // Filed under the name that was sent. OnChecked then looks up the text now in the
                // field, so the reason appears only if that name is still there.
                refused[name] = result.error;
                OnChecked(false);
                break;
        }
        // The server knows of a guild that the popup did not expect, so the manager is refreshed
        // and the popup closes with the message.
        var isMember = result.error == ServerError.ERR_PLAYER_HAS_GUILD;
        if (isMember)
            guildManager.Refresh();
        result.Tell(ErrorTitle, then: isMember ? Close : null);
    }

    /// The button with the price. While it is disabled a press tells why.
    protected CostButton Pay(string key, RectTransform rect, Action press)
    {
        var button = CostButton.Create(key, Tone.Green, press, rect, 54);
        button.states[(int)CostButton.State.CAN_NOT_BUY].onClick = OnBlockedClick;
        return button;
    }
}
