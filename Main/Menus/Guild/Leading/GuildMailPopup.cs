using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Network;
using Tarnwick.Main.Player;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Guild;

/// Without a recipient it goes to everybody.
public sealed class GuildMailData(IPlayerData? recipient) : NavigationLayerData(SceneType.MENU, ScreenType.GUILD_MAIL_POPUP)
{
    public readonly IPlayerData? recipient = recipient;
}

/// A letter to the guild, or to one of its members.
public sealed class GuildMailPopup : GuildWritingPopup
{
    public required ProfanityCheck title;
    public required ProfanityCheck content;
    public required UiStrip desc;
    public required SceneObject erase;

    IPlayerData? recipient;
    bool validTitle;
    bool validContent;

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        recipient = (navigationData as GuildMailData)?.recipient;
        desc.text.richText = false;
        desc.Init(recipient?.GetFriendlyName() ?? TextProvider.GetText("GUILD_ALL_MEMBERS"));
        title.Init("", valid =>
        {
            validTitle = valid;
            erase.SetActive(title.Text.Length > 0);
            RefreshConfirm();
        });
        content.Init("", valid =>
        {
            validContent = valid;
            RefreshConfirm();
        });
        RefreshConfirm();
    }

    void RefreshConfirm() => Allow(validTitle && validContent);

    public void Notify() => (validTitle ? content : title).Notify();

    public void Send()
    {
        if (guildManager.Guild is not { } guild)
            return;
        GuildNetworkHelper.Message(guild.id, recipient?.UserId, title.Text, content.Text, result =>
        {
            if (result.error == null)
            {
                Close();
                return;
            }
            if (result.error == ServerError.ERR_MEMBER_NOT_FOUND && recipient?.UserId is { } player)
                TellWhereTheyAre(player);
            ShowFailure("GUILD_MAIL_FAILED", result.error);
        });
    }

    static void TellWhereTheyAre(string player) =>
        GuildNetworkHelper.Status(
            player,
            result =>
            {
                if (result.Succeeded(out GuildStatusResponse? answer))
                    NotificationManager.Post(new MemberGuildNotification(guildManager.UpdateGuild(answer.guild), new(player, answer.role)));
            },
            false
        );

    [Template("popup/GUILD_MAIL_POPUP")]
    static SceneObject Create()
    {
        GuildMailPopup popup = null!;
        Label to = Skin.Sentence("", 30);
        var strip = new UiStrip { text = to, key = "GUILD_MAIL_TO" };
        SceneObject head = ProfanityCheck.Create(Skin.At(64, 116, 772, 88), out var title, 60, "GUILD_MAIL_TITLE_HINT"),
            body = ProfanityCheck.Create(
                Skin.At(64, 220, 772, 236),
                out var content,
                GameConstants.guildTextLimit,
                "GUILD_MAIL_BODY_HINT",
                multiline: true
            ),
            erase = Skin.Button(
                "",
                Tone.Rose,
                () => title.Text = "",
                RectTransform.At(Anchor.MiddleRight, 70, 2, 60, 56),
                22,
                "sign-close"
            );
        erase.SetActive(false);
        head.Add(erase);
        var send = Confirm("GUILD_SEND", Skin.At(220, 484, 460, 112), () => popup.Send(), () => popup.Notify(), out var button);
        popup = new()
        {
            title = title,
            content = content,
            desc = strip,
            erase = erase,
            confirm = button,
        };
        return new("Guild mail", RectTransform.Fill(), popup)
        {
            Skin.Window("Window", Skin.Middle(900, 650), Skin.Words(TextProvider.GetText("GUILD_MAIL_TITLE"), 50), closes: true)
                .With(new SceneObject("To", Skin.At(64, 66, 772, 44), to, strip), head, body, send),
        };
    }
}
