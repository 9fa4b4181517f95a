/*
 * Renames the player's guild for gems, using the name check, price button and answer handling of
 * GuildNameBasePopup. Init puts the present name into the field, and Rename sends the edited one.
 * After a success the base class calls UpdateGuildManager, which enters the new name locally.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Guild;

/// Renames the guild.
public sealed class GuildRenamePopup : GuildNameBasePopup
{
    /// <summary>
    /// Kept in a field because UpdateGuildManager is given only the answer, not the name that was
    /// sent.
    /// </summary>
    string requestName = "";

    GuildRenamePopup()
        : base(Skin.At(84, 110, 632, 96)) => confirm = Pay("GUILD_RENAME", Skin.At(150, 262, 500, 116), Rename);

    public override CostButton confirm { get; }
    protected override int Cost => GameConstants.guildRenameGemsCost;
    protected override string ErrorTitle => "GUILD_RENAME_FAILED_TITLE";
    protected override string currentName => guildManager.Guild?.name ?? "";

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        profanity.Text = currentName;
    }

    protected override void UpdateGuildManager(GuildCreateResponse answer)
    {
        // The player may have lost the guild while the request was under way; there is then
        // nothing to rename locally.
        if (guildManager.HasGuild)
            guildManager.Rename(requestName);
    }

    public void Rename()
    {
        // An unfit name and a missing guild both end in the name field's notice, and nothing is
        // sent.
        if (nameBlocked || guildManager.Guild is not { } guild)
        {
            profanity.Notify();
            return;
        }
        requestName = profanity.Text;
        Calls.RenameGuild.Send(new() { guildId = guild.id, name = requestName }, result => OnResponseReceived(requestName, result));
    }

    [Template("popup/GUILD_RENAME_POPUP")]
    static SceneObject Build()
    {
        var popup = new GuildRenamePopup();
        return new("Rename guild", RectTransform.Fill(), popup)
        {
            Skin.Window("Window", Skin.Middle(800, 430), Skin.Words(TextProvider.GetText("GUILD_RENAME_TITLE"), 50), closes: true)
                .With(popup.profanity.textField.owner, popup.confirm.owner),
        };
    }
}
