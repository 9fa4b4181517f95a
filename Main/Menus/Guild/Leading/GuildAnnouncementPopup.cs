/*
 * Lets a player change the guild's announcement and sends it to the server. Init loads the present
 * text into the checked field, whose verdict goes to valid and to the button. OnConfirm sends the
 * text, and after a success updates the local guild and closes the popup.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Guild;

/// Edits the guild's announcement.
public sealed class GuildAnnouncementPopup : GuildWritingPopup
{
    readonly ProfanityCheck profanity;
    /// <summary>
    /// The last verdict of the check, read again by OnConfirm because the button calls it in both
    /// of its states.
    /// </summary>
    bool valid;

    GuildAnnouncementPopup()
    {
        ProfanityCheck.Create(
            Skin.At(64, 84, 772, 260),
            out profanity,
            GameConstants.guildTextLimit,
            "GUILD_NOTICE_HINT",
            multiline: true,
            min: 0
        );
        confirm = Confirm("GUILD_PIN", Skin.At(220, 376, 460, 112), OnConfirm, OnConfirm);
    }

    public override CostButton confirm { get; }
    protected override bool HasArrived => guildManager.Guild?.announcement == profanity.Text;

    public override void Init(NavigationLayerData navigationData)
    {
        data = navigationData;
        var text = guildManager.Guild?.announcement ?? "";
        profanity.Init(text, result => Allow(valid = result));
        // Comes before the text is set, so it can't undo a verdict which that sets off.
        Allow(false);
        profanity.Text = text;
    }

    public void OnConfirm()
    {
        if (!valid || guildManager.Guild is not { } guild)
        {
            profanity.Notify();
            return;
        }
        // Kept aside, so that the text announced locally is the one that was sent, even if the
        // field changes meanwhile.
        var text = profanity.Text;
        Calls.AnnounceInGuild.Send(new() { guildId = guild.id, ann = text }, result =>
        {
            if (result.Succeeded(out _))
            {
                SoundAssets.Play("signed");
                // The player may have lost the guild while the call was running.
                if (guildManager.HasGuild)
                    guildManager.Announce(text);
                Close();
            }
            else
                ShowFailure(result, "GUILD_ANNOUNCE_FAILED");
        });
    }

    [Template("popup/GUILD_ANNOUNCEMENT_POPUP")]
    static SceneObject Create()
    {
        var popup = new GuildAnnouncementPopup();
        return new("Notice", RectTransform.Fill(), popup)
        {
            Skin.Window("Window", Skin.Middle(900, 540), Skin.Words(TextProvider.GetText("ANNOUNCEMENT"), 50), closes: true)
                .With(popup.profanity.textField.owner, popup.confirm.owner),
        };
    }
}
