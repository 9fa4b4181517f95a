/*
 * Fills one reusable leaderboard row with a player or a guild. Both Init methods and InitMy end in
 * Show, which sets what the two kinds share and switches the icons and the power text between
 * them. Create builds the scene objects once; afterwards a row can be filled again and again, also
 * with the other kind.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Guilds;

namespace Tarnwick.Main.Menus.Events;

/// A row of a leaderboard: a player or a guild, with place and score. The player's own row is highlighted.
public sealed class LeaderboardItem : PlayerListItem
{
    public const float Width = 1056;

    readonly PlaceSign place = new(Skin.At(14, 0, 100, 99));
    readonly SceneObject powerIcon = Skin.Art("stats/Power", Skin.At(616, 27, 44, 44));
    public readonly Piece background = new("panel-paper");
    public readonly Label scoreText = Skin.Print("", 38, wrap: false, smallest: 22, align: HorizontalAlignment.Left);
    readonly LoadedImage scoreIcon = LoadedImage.Create(Skin.At(806, 20, 56, 56));
    readonly UIGuildIcon guildIcon = UIGuildIcon.Create(Skin.At(132, 8, 80, 80));
    Action? clickCallback;

    public Label rankText => place.number;

    public void Init(IPlayerData player, int rank, long score, Action? click, bool selected)
    {
        Init(player);
        Show(true, rank, score, click, selected);
    }

    /// <summary>
    /// Show has to run before the guild icon is set, because it hides that icon for both kinds. A
    /// guild without a positive id, such as one known just by its name, keeps it hidden.
    /// </summary>
    public void Init(GuildInfo guild, int rank, long score, Action? click, bool selected)
    {
        base.Init();
        player = null;
        // Tags in a guild's name appear as plain text.
        nameText.richText = false;
        nameText.text = guild.name;
        Show(false, rank, score, click, selected);
        guildIcon.owner.Active = guild.id > 0;
        if (guild.id > 0)
            guildIcon.Init(guild.icon);
        infosHolder!.alpha = 1;
    }

    /// <summary>
    /// The row keeps its earlier content until the profile arrives, and also if none is found.
    /// </summary>
    public void InitMy(int rank, long score, Action? click) =>
        UserGeneratedContentHelper.DownloadPublicProfile(UserHelper.GetUserId(), mine =>
        {
            // The row may have been destroyed during the download.
            if (this.IsAlive() && mine != null)
                Init(mine, rank, score, click, true);
        });

    void Show(bool isPlayer, int rank, long score, Action? click, bool selected)
    {
        icon.owner.Active = isPlayer;
        powerIcon.Active = isPlayer;
        powerText!.owner.Active = isPlayer;
        guildIcon.owner.Active = false;
        background.Name = selected ? "panel-ready" : "panel-paper";
        place.Show(rank);
        // Written without group separators, so 1234567 appears as 1234567.
        scoreText.text = $"{score}";
        clickCallback = click;
    }

    /// <summary>
    /// Rows without a callback, such as guilds that have no profile to open, ignore the click.
    /// </summary>
    public void OnClick() => clickCallback?.Invoke();

    public static LeaderboardItem Create(ItemData? scoreItem)
    {
        var portrait = PlayerPicture.Create(Skin.At(128, 4, 88, 88), out var picture);
        // Made before its scene object, since the button needs OnClick of this instance.
        var made = new LeaderboardItem
        {
            icon = picture,
            nameText = Skin.Print("", 36, wrap: false, smallest: 20, align: HorizontalAlignment.Left),
            powerText = Skin.Sentence("", 31, smallest: 20, align: HorizontalAlignment.Left),
            infosHolder = new(),
        };
        // Set here and not in Init, so a row keeps the score icon it was created with.
        made.scoreIcon.LoadIcon(scoreItem?.iconRef);
        return new SceneObject(
            "Row",
            Skin.Middle(Width, 99),
            made.background,
            new Button(made.OnClick) { isSoft = false },
            new GenericButtonSFX(GenericButtonSfxEnum.Open)
        )
        {
            // Ordered by texture, with texts last, so that few draw calls are needed.
            new SceneObject("Infos", RectTransform.Fill(), made.infosHolder)
            {
                portrait,
                made.guildIcon.owner,
                made.powerIcon,
                made.scoreIcon.owner,
                made.place.owner,
                new SceneObject("Name", Skin.At(234, 24, 370, 50), made.nameText),
                new SceneObject("Power", Skin.At(666, 26, 130, 46), made.powerText),
                new SceneObject("Score", Skin.At(872, 24, 170, 50), made.scoreText),
            },
        }.Add(made);
    }
}
