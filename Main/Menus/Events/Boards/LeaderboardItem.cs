using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.Network;
using Tarnwick.Main.Player;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Guilds;

namespace Tarnwick.Main.Menus.Events;

/// One row of a board: a player or a guild, with place and points. One's own has a rim of honey.
public sealed class LeaderboardItem : PlayerListItem
{
    public const float Width = 1056;

    public required SceneObject crown;
    public required SceneObject powerIcon;
    public required Piece background;
    public required Piece medal;
    public required Label rankText;
    public required Label scoreText;
    public required LoadedImage scoreIcon;
    public required UIGuildIcon guildIcon;
    Action? clickCallback;

    public void Init(IPlayerData player, int rank, long score, Action? click, bool selected)
    {
        Init(player);
        Show(true, rank, score, click, selected);
    }

    public void Init(GuildInfo guild, int rank, long score, Action? click, bool selected)
    {
        base.Init();
        player = null;
        nameText.richText = false;
        nameText.text = guild.name;
        Show(false, rank, score, click, selected);
        guildIcon.owner.SetActive(guild.id > 0);
        if (guild.id > 0)
            guildIcon.Init(guild.icon);
        infosHolder!.alpha = 1;
    }

    public void InitMy(int rank, long score, Action? click) =>
        UserGeneratedContentHelper.DownloadPublicProfile(UserHelper.GetUserId(), mine =>
        {
            if (this.IsAlive() && mine != null)
                Init(mine, rank, score, click, true);
        });

    void Show(bool isPlayer, int rank, long score, Action? click, bool selected)
    {
        icon.owner.SetActive(isPlayer);
        powerIcon.SetActive(isPlayer);
        powerText!.owner.SetActive(isPlayer);
        guildIcon.owner.SetActive(false);
        background.Name = selected ? "panel-ready" : "panel-paper";
        crown.SetActive(rank == 1);
        medal.owner.SetActive(rank is >= 1 and <= 3);
        if (rank is >= 1 and <= 3)
            medal.Name = $"medal-{rank}";
        (rankText.text, scoreText.text) = (TextProvider.BigNumbers(rank), TextProvider.BigNumbers(score));
        clickCallback = click;
    }

    public void OnClick() => clickCallback?.Invoke();

    /// The medal of a place with its number, and the crown of the first.
    public static SceneObject Place(RectTransform rect, out Piece medal, out Label number, out SceneObject crown)
    {
        number = Skin.Words("", 40, wrap: false, smallest: 22);
        medal = new("medal-1") { raycastTarget = false };
        crown = Skin.Art("gear/Crown", Skin.Middle(46, 46, -22, -38));
        crown.localRotation = 16;
        return new("Place", rect)
        {
            new SceneObject("Medal", Skin.Middle(80, 80, 0, 2), medal),
            crown,
            new SceneObject("Number", Skin.Middle(90, 50, 0, -2), number),
        };
    }

    public static LeaderboardItem Create(ItemData? scoreItem)
    {
        LeaderboardItem made = null!;
        Label name = Skin.Print("", 36, wrap: false, smallest: 20, align: HorizontalAlignment.Left),
            power = Skin.Sentence("", 31, smallest: 20, align: HorizontalAlignment.Left),
            score = Skin.Print("", 38, wrap: false, smallest: 22, align: HorizontalAlignment.Left);
        var (paper, infos) = (new Piece("panel-paper"), new CanvasGroup());
        SceneObject place = Place(Skin.At(14, 0, 100, 99), out var medal, out var rank, out var crown),
            portrait = PlayerPicture.Create(Skin.At(128, 4, 88, 88), out var picture),
            emblem = UIGuildIcon.Create(Skin.At(132, 8, 80, 80), out var shield),
            fist = Skin.Art("stats/Power", Skin.At(616, 27, 44, 44)),
            coin = LoadedImage.Create(Skin.At(806, 20, 56, 56), out var sign);
        made = new()
        {
            nameText = name,
            icon = picture,
            powerText = power,
            infosHolder = infos,
            crown = crown,
            powerIcon = fist,
            background = paper,
            medal = medal,
            rankText = rank,
            scoreText = score,
            scoreIcon = sign,
            guildIcon = shield,
        };
        _ = new SceneObject(
            "Row",
            Skin.Middle(Width, 99),
            paper,
            new Button(() => made.OnClick()) { isSoft = false },
            new GenericButtonSFX(GenericButtonSfxEnum.Open),
            made
        )
        {
            // Pictures of one kind follow each other, and words come last: so the card draws them together.
            new SceneObject("Infos", RectTransform.Fill(), infos)
            {
                portrait,
                emblem,
                fist,
                coin,
                place,
                new SceneObject("Name", Skin.At(234, 24, 370, 50), name),
                new SceneObject("Power", Skin.At(666, 26, 130, 46), power),
                new SceneObject("Score", Skin.At(872, 24, 170, 50), score),
            },
        };
        sign.LoadIcon(scoreItem?.iconRef);
        return made;
    }
}
