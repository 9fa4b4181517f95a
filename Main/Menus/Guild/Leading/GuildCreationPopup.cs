using Tarnwick.Engine;
using Tarnwick.Main.Network;
using Tarnwick.Main.UI;
using Tarnwick.Records.Core;
using Tarnwick.Records.Guilds;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Guild;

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
