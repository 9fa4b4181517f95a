using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Network;
using Tarnwick.Main.Player;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Guilds;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Guild;

/// A guild's name, paid in gems.
public abstract class GuildNameBasePopup : GuildCDRelatedPopup
{
    public required ProfanityCheck profanity;
    public required CostButton confirm;
    public required SceneObject erase;

    /// Names that the server will not have.
    protected readonly List<string> refused = [];
    protected bool nameBlocked { get; private set; } = true;
    readonly List<Cost> costs = [];

    protected abstract int Cost { get; }
    protected abstract string ErrorTitle { get; }
    protected virtual bool Blocked => false;
    protected virtual bool UpdateUGC => false;
    protected virtual string currentName => "";

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        if (GameDataManager.Current!.GetCurrencyItemData(CurrencyEnum.HARD) is { } gems)
            costs.Add(new(gems, Cost));
        RefreshBlock();
        profanity.Init(currentName, OnChecked);
    }

    void OnChecked(bool valid)
    {
        nameBlocked = !valid || refused.Contains(profanity.Text);
        erase.SetActive(profanity.Text.Length > 0);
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

    protected void OnResponseReceived(string name, NetworkResult result)
    {
        if (result.Succeeded(out GuildCreateResponse? answer))
        {
            answer.baseSource = ReceivableSourceEnum.PLAYER_DETAILS_SPENDING;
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
        if (!this.IsAlive())
            return;
        switch (result.error)
        {
            case ServerError.ERR_JOIN_ON_COOLDOWN:
                RefreshCooldown(ErrorTitle);
                return;
            case ServerError.ERR_NAME_IS_BAD or ServerError.ERR_USED_NAME:
                refused.Add(name);
                OnChecked(false);
                break;
            case ServerError.ERR_PLAYER_HAS_GUILD:
                guildManager.Refresh(false);
                break;
        }
        var popup = GenericErrorPopup.ShowError(ErrorTitle, result.Reason, true, null);
        if (result.error == ServerError.ERR_PLAYER_HAS_GUILD)
            popup?.AddOnPostCloseCallback(Close);
    }

    /// The field with a cross that empties it, and the button with the price.
    protected static SceneObject Field(RectTransform rect, out ProfanityCheck check, out SceneObject erase)
    {
        var field = ProfanityCheck.Create(rect, out var made, 20, "GUILD_NAME_HINT", beside: 62);
        check = made;
        erase = Skin.Button("", Tone.Rose, () => made.Text = "", RectTransform.At(Anchor.MiddleRight, -14, 2, 60, 56), 22, "sign-close");
        erase.SetActive(false);
        return field.With(erase);
    }

    /// A button that is off tells why.
    protected static SceneObject Pay(string key, RectTransform rect, Action press, Action blocked, out CostButton cost)
    {
        var button = CostButton.Create(key, Tone.Green, press, rect, out cost, 54);
        cost.states[(int)CostButton.State.CAN_NOT_BUY].onClick = blocked;
        return button;
    }
}

/// A new guild needs a name and an emblem.
public sealed class GuildCreationPopup : GuildNameBasePopup
{
    public required UIGuildIcon uiIcon;
    public required SceneObject placeholder;
    GuildInfo.Icon? icon;

    protected override int Cost => GameConstants.guildCreationGemsCost;
    protected override string ErrorTitle => "GUILD_CREATE_FAILED_TITLE";
    protected override bool Blocked => icon == null;
    protected override bool UpdateUGC => true;

    protected override void UpdateGuildManager(GuildCreateResponse answer) =>
        guildManager.Set(answer.guild, null, GuildInfo.Role.MASTER, answer.joinTime);

    public override void OnBlockedClick()
    {
        if (Blocked)
            PopupManager.NotifyUserLoca("GUILD_EMPTY_ICON_ERR");
        else
            base.OnBlockedClick();
    }

    public void OpenIcon()
    {
        GuildIconPopup? editor = null;
        editor = PopupManager.OpenPopup<GuildIconPopup>(
            new GuildIconPopupData(
                chosen =>
                {
                    icon = chosen;
                    placeholder.SetActive(false);
                    uiIcon.owner.SetActive(true);
                    uiIcon.Init(chosen);
                    RefreshBlock();
                    editor?.ForceClose();
                },
                icon
            )
        );
    }

    public void Create()
    {
        if (MustWait)
            CDError(ErrorTitle);
        else
        {
            var name = profanity.Text;
            GuildNetworkHelper.Create(name, icon!, result => OnResponseReceived(name, result));
        }
    }

    [Template("popup/GUILD_CREATION_POPUP")]
    static SceneObject Build()
    {
        GuildCreationPopup popup = null!;
        var banner = UIGuildIcon.CreateBanner(Skin.At(84, 72, 270, 396), out var emblem, out var cloth);
        cloth.color = Color.Hex("#8F80BC");
        emblem.owner.SetActive(false);
        var question = Skin.Text(Skin.Words("?", 130), Skin.At(134, 160, 170, 180));
        var field = Field(Skin.At(414, 162, 472, 92), out var check, out var erase);
        var pay = Pay("GUILD_CREATE", Skin.At(230, 492, 480, 116), () => popup.Create(), () => popup.OnBlockedClick(), out var cost);
        popup = new()
        {
            uiIcon = emblem,
            placeholder = question,
            profanity = check,
            erase = erase,
            confirm = cost,
        };
        return new("New guild", RectTransform.Fill(), popup)
        {
            Skin.Window("Window", Skin.Middle(940, 640, 0, 20), Skin.Words(TextProvider.GetText("GUILD_NEW_TITLE"), 50), closes: true)
                .With(
                    Skin.Art("warm-glow", Skin.At(30, 40, 380, 420)),
                    banner,
                    question,
                    Skin.Text(Skin.Print("", 38, align: HorizontalAlignment.Left), Skin.At(422, 106, 440, 50), "GUILD_NAME"),
                    field,
                    Skin.Text(Skin.Print("", 38, align: HorizontalAlignment.Left), Skin.At(422, 278, 440, 50), "GUILD_EMBLEM"),
                    Skin.Button("GUILD_CHOOSE", Tone.Blue, () => popup.OpenIcon(), Skin.At(414, 332, 472, 100), 42, "sign-edit"),
                    pay
                ),
        };
    }
}

/// The sign over the door is painted anew.
public sealed class GuildRenamePopup : GuildNameBasePopup
{
    string requestName = "";

    protected override int Cost => GameConstants.guildRenameGemsCost;
    protected override string ErrorTitle => "GUILD_RENAME_FAILED_TITLE";
    protected override string currentName => guildManager.Guild?.name ?? "";

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        refused.Add(currentName);
        profanity.Text = currentName;
    }

    protected override void UpdateGuildManager(GuildCreateResponse answer)
    {
        if (guildManager.HasGuild)
            guildManager.Rename(requestName);
    }

    public void Rename()
    {
        if (nameBlocked || guildManager.Guild is not { } guild)
        {
            profanity.Notify();
            return;
        }
        requestName = profanity.Text;
        GuildNetworkHelper.Rename(guild.id, requestName, result => OnResponseReceived(requestName, result));
    }

    [Template("popup/GUILD_RENAME_POPUP")]
    static SceneObject Build()
    {
        GuildRenamePopup popup = null!;
        var field = Field(Skin.At(84, 110, 632, 96), out var check, out var erase);
        var pay = Pay("GUILD_RENAME", Skin.At(150, 262, 500, 116), () => popup.Rename(), () => popup.OnBlockedClick(), out var cost);
        popup = new()
        {
            profanity = check,
            erase = erase,
            confirm = cost,
        };
        return new("Rename guild", RectTransform.Fill(), popup)
        {
            Skin.Window("Window", Skin.Middle(800, 430), Skin.Words(TextProvider.GetText("GUILD_RENAME_TITLE"), 50), closes: true)
                .With(field, pay),
        };
    }
}
