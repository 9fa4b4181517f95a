/*
 * Lets a player found a guild by giving it a name, choosing an emblem and paying gems. The name
 * field, the price button and the handling of the answer come from GuildNameBasePopup; this class
 * adds the emblem as a second condition. The emblem is edited in a GuildIconPopup, which hands its
 * choice back through a callback. Until then Blocked keeps the price button shut. Create then
 * sends name and emblem, and the base class calls UpdateGuildManager to store the new guild with
 * the player as its master.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records.Core;
using Tarnwick.Records.Guilds;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Guild;

/// Founds a guild with a name and an emblem.
public sealed class GuildCreationPopup : GuildNameBasePopup
{
    readonly SceneObject banner;
    readonly UIGuildIcon uiIcon;
    readonly SceneObject placeholder = Skin.Text(Skin.Words("?", 130), Skin.At(134, 160, 170, 180));
    /// <summary>
    /// Null until an emblem is chosen. Create uses it without a check and relies on Blocked to keep
    /// the button shut until then.
    /// </summary>
    GuildInfo.Icon? icon;

    GuildCreationPopup()
        : base(Skin.At(414, 162, 552, 92))
    {
        isUnderHeader = true;
        banner = UIGuildIcon.CreateBanner(Skin.At(84, 72, 270, 396), out uiIcon, out var cloth);
        cloth.color = Color.Hex("#8F80BC");
        uiIcon.owner.Active = false;
        confirm = Pay("GUILD_CREATE", Skin.At(270, 492, 480, 116), Create);
    }

    public override CostButton confirm { get; }
    protected override int Cost => GameConstants.guildCreationGemsCost;
    protected override string ErrorTitle => "GUILD_CREATE_FAILED_TITLE";
    protected override bool Blocked => icon == null;
    protected override bool UpdateUGC => true;

    protected override void UpdateGuildManager(GuildCreateResponse answer) =>
        guildManager.Set(answer.guild, null, GuildInfo.Role.MASTER, answer.joinTime);

    public override void OnBlockedClick()
    {
        // The emblem comes first: if both emblem and name are missing, the player hears of the
        // name only after choosing an emblem.
        if (Blocked)
            PopupManager.NotifyUserLoca("GUILD_EMPTY_ICON_ERR");
        else
            base.OnBlockedClick();
    }

    public void OpenIcon()
    {
        // Declared ahead of the call because the callback must close the very popup that the call
        // returns.
        GuildIconPopup? editor = null;
        editor = Navigation.OpenPopup<GuildIconPopup>(
            new GuildIconPopupData(
                chosen =>
                {
                    icon = chosen;
                    placeholder.Active = false;
                    uiIcon.owner.Active = true;
                    uiIcon.Init(chosen);
                    // Name checks refresh the button by themselves, but the choice of an emblem
                    // does not, so it is asked for here.
                    RefreshBlock();
                    editor?.Close();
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
            // Captured before sending, so that a refusal is filed under the name that was sent
            // even if the field changes meanwhile.
            var name = profanity.Text;
            Calls.CreateGuild.Send(new() { name = name, icon = icon!.Serialize() }, result => OnResponseReceived(name, result));
        }
    }

    [Template("popup/GUILD_CREATION_POPUP")]
    static SceneObject Build()
    {
        var popup = new GuildCreationPopup();
        return new("New guild", RectTransform.Fill(), popup)
        {
            Skin.Window("Window", Skin.Middle(1020, 640, 0, 20), Skin.Words(TextProvider.GetText("GUILD_NEW_TITLE"), 50), closes: true)
                .With(
                    Skin.Art("warm-glow", Skin.At(30, 40, 380, 420)),
                    popup.banner,
                    popup.placeholder,
                    Skin.Text(Skin.Print("", 38, align: HorizontalAlignment.Left), Skin.At(422, 106, 440, 50), "GUILD_NAME"),
                    popup.profanity.textField.owner,
                    Skin.Text(Skin.Print("", 38, align: HorizontalAlignment.Left), Skin.At(422, 278, 440, 50), "GUILD_EMBLEM"),
                    Skin.Button("GUILD_CHOOSE", Tone.Blue, popup.OpenIcon, Skin.At(414, 332, 552, 100), 42, "sign-edit"),
                    popup.confirm.owner
                ),
        };
    }
}
