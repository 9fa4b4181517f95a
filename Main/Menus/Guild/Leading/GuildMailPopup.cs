/*
 * Writes a letter to one guild member or, if the popup's data names nobody, to the whole guild.
 * The title and the body each report through a callback whether they are valid, and the send
 * button is allowed only while both are. Send chooses the call by the recipient's id, closes the
 * popup on success and shows the failure otherwise. If the server does not find the member, the
 * player's present guild is looked up and posted as a notification.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Guild;

/// Without a recipient the letter goes to all members.
public sealed class GuildMailData(IPlayerData? recipient) : NavigationLayerData(SceneType.MENU, ScreenType.GUILD_MAIL_POPUP)
{
    public readonly IPlayerData? recipient = recipient;
}

/// Writes a letter to the guild or to one member.
public sealed class GuildMailPopup : GuildWritingPopup
{
    readonly UiStrip desc = new() { text = Skin.Sentence("", 30), key = "GUILD_MAIL_TO" };
    public readonly ProfanityCheck title;
    readonly SceneObject erase;
    public readonly ProfanityCheck content;

    IPlayerData? recipient;
    /// <summary>
    /// The last result of each check. Both start as false, so the button stays shut until title and
    /// body have each been reported valid.
    /// </summary>
    bool validTitle;
    bool validContent;

    GuildMailPopup()
    {
        var head = ProfanityCheck.Create(Skin.At(64, 116, 772, 88), out title, 60, "GUILD_MAIL_TITLE_HINT", beside: 62);
        erase = Skin.Button("", Tone.Rose, () => title.Text = "", RectTransform.At(Anchor.MiddleRight, -14, 2, 60, 56), 22, "sign-close");
        // Starts hidden; the title's callback shows it while there is text to erase.
        head.Add(erase.Hidden());
        ProfanityCheck.Create(
            Skin.At(64, 220, 772, 236),
            out content,
            GameConstants.guildTextLimit,
            "GUILD_MAIL_BODY_HINT",
            multiline: true
        );
        confirm = Confirm("GUILD_SEND", Skin.At(220, 484, 460, 112), Send, Notify);
    }

    public override CostButton confirm { get; }

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        // Data of another type gives null here instead of an exception, and the letter is then
        // addressed to all members.
        recipient = (navigationData as GuildMailData)?.recipient;
        // The line can hold a player's name, and tags in it must appear as plain characters.
        desc.text.richText = false;
        desc.Init(recipient?.GetFriendlyName() ?? TextProvider.GetText("GUILD_ALL_MEMBERS"));
        title.Init("", valid =>
        {
            validTitle = valid;
            erase.Active = title.Text.Length > 0;
            RefreshConfirm();
        });
        content.Init("", valid =>
        {
            validContent = valid;
            RefreshConfirm();
        });
        // Sets the button's first state without relying on the checks to report during their Init.
        RefreshConfirm();
    }

    void RefreshConfirm() => Allow(validTitle && validContent);

    /// <summary>
    /// Leads the player to one field at a time: with both unfit it is the title, and the body only
    /// once the title is valid.
    /// </summary>
    public void Notify() => (validTitle ? content : title).Notify();

    public void Send()
    {
        // The player may have lost the guild while writing. Without a guild there is no id to
        // send, so the press does nothing.
        if (guildManager.Guild is not { } guild)
            return;
        // The recipient's id does double duty: it is sent along, and a null in it selects the call
        // to the whole guild below.
        var request = new GuildMailRequest
        {
            guildId = guild.id,
            playerId = recipient?.UserId,
            title = title.Text,
            body = content.Text,
        };
        (request.playerId == null ? Calls.WriteToGuild : Calls.WriteToMember).Send(request, result =>
        {
            if (result.Succeeded(out _))
            {
                Close();
                return;
            }
            // Done in addition to the failure message, not in its place. It applies only to a
            // letter to one member, as a letter to all has no id to look up.
            if (result.error == ServerError.ERR_MEMBER_NOT_FOUND && recipient?.UserId is { } player)
                TellWhereTheyAre(player);
            ShowFailure(result, "GUILD_MAIL_FAILED", result.isAccountRead ? "GUILD_MAIL_LOST" : result.Reason);
        });
    }

    /// <summary>
    /// A failed lookup adds no message here, because Send already reports the letter that was not
    /// delivered.
    /// </summary>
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
        var popup = new GuildMailPopup();
        return new("Guild mail", RectTransform.Fill(), popup)
        {
            Skin.Window("Window", Skin.Middle(900, 650), Skin.Words(TextProvider.GetText("GUILD_MAIL_TITLE"), 50), closes: true)
                .With(
                    new SceneObject("To", Skin.At(64, 66, 772, 44), popup.desc.text, popup.desc),
                    popup.title.textField.owner,
                    popup.content.textField.owner,
                    popup.confirm.owner
                ),
        };
    }
}
