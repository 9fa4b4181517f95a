/*
 * Builds and drives one card in the guild list: banner, name and member count, with a click that
 * opens the guild's profile. Create makes the component and its scene objects; Init must then hand
 * it a guild, since Display, OnNews and OnClick read that field. Init draws the card, fades it in
 * and registers OnNews, which draws it again when news concerns this guild. The card holds the
 * GuildInfo itself, so Display shows what that object contains at the time.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records.Core;
using Tarnwick.Records.Guilds;

namespace Tarnwick.Main.Menus.Guild;

/// A guild in the list of all guilds.
public sealed class GuildItem : Component
{
    public readonly Label nameTxt = Skin.Print("", 29, wrap: false, smallest: 15);

    /// The number of members is red when the guild is full.
    readonly ProgressText count = new()
    {
        text = Skin.Sentence("", 27),
        color = Color.Hex("#C9457C"),
        useNotFillColor = true,
        notFillColor = Skin.Brown,
    };
    readonly OpacityFadeIn fade = new() { fadeTime = 0.25f };
    readonly SceneObject banner;
    readonly UIGuildIcon icon;

    GuildInfo? guild;
    /// <summary>
    /// Keeps a second Init on an enabled card from registering OnNews twice.
    /// </summary>
    bool listens;

    GuildItem()
    {
        nameTxt.richText = false;
        banner = UIGuildIcon.CreateBanner(Skin.At(26, 0, 194, 285), out icon, out _);
    }

    static GuildManager Manager => UserInfo.Get().GuildManager;

    public void Init(GuildInfo shown)
    {
        guild = shown;
        Display();
        fade.StartFade();
        if (listens)
            return;
        listens = true;
        // Changes of the player's own guild arrive by another notification.
        this.ListenWhileEnabled(
            OnNews,
            Notification.Type.GUILD_UPDATE,
            Notification.Type.GUILD_NAME_UPDATE,
            Notification.Type.GUILD_ICON_UPDATE,
            Notification.Type.OTHER_GUILD_UPDATE,
            Notification.Type.GUILD_COUNT
        );
    }

    void OnNews(Notification notification)
    {
        // An OtherGuildNotification names its guild; other news is about the player's own. Without
        // a guild the left side is null, which equals no id, so the card stays as it is.
        if ((notification is OtherGuildNotification other ? other.guildId : Manager.Guild?.id) == guild!.id)
            Display();
    }

    /// <summary>
    /// Clearing the flag lets the next Init register again.
    /// </summary>
    protected override void OnDisable() => listens = false;

    public void Display()
    {
        nameTxt.text = guild!.name;
        count.Set(guild.memberCount, GameConstants.guildMemberLimit);
        icon.Init(guild.icon);
    }

    public void OnClick() => Navigation.OpenPopup(new GuildProfileNavigationData(guild!));

    public static GuildItem Create()
    {
        var item = new GuildItem();
        // The paper spans 226 to 326 and so overlaps the last 59 units of the banner, which ends
        // at 285. It takes no raycasts, so a click there reaches the card's button.
        return new SceneObject(
            "Guild",
            Skin.Middle(246, 326),
            new Image { color = Color.Clear },
            new Button(item.OnClick) { isSoft = false },
            new GenericButtonSFX(GenericButtonSfxEnum.Open),
            new CanvasGroup(),
            item.fade
        )
        {
            item.banner,
            new SceneObject("Paper", Skin.At(0, 226, 246, 100), new Piece("panel-paper") { raycastTarget = false })
            {
                new SceneObject("Name", Skin.At(12, 10, 222, 42), item.nameTxt),
                Skin.Art("menus/Heroes", Skin.At(62, 52, 36, 36)),
                new SceneObject("Count", Skin.At(96, 52, 96, 38), item.count.text),
            },
        }.Add(item);
    }
}
