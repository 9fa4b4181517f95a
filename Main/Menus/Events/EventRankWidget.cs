/*
 * Shows the ranks of the player and the guild, and celebrates when the player climbs to the first
 * place. Refresh runs at each OnEnable and at each ITEM_UPDATE or RANK_UPDATE: it takes both ranks
 * from GetRanks, compares the player's with the one kept in place, and writes them with SetRank.
 * Those two methods are static and work without a widget.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Events;

/// The places of the player and of the guild in the present event, as far as they are loaded.
public sealed class EventRankWidget : Component
{
    readonly LoadedImage heroIcon = LoadedImage.Create(Skin.At(13, 8, 54, 54));
    readonly Label rank = Skin.Words("", 34, align: HorizontalAlignment.Left, wrap: false, smallest: 20);
    readonly Label guildRank = Skin.Words("", 34, align: HorizontalAlignment.Left, wrap: false, smallest: 20);

    RulesEventData? eventData;
    /// <summary>
    /// The player's rank at the last Refresh. It starts at 0, so a player who is already first when
    /// the widget appears sets off no celebration.
    /// </summary>
    int place;

    protected override void OnEnable()
    {
        // Without an event this is tried again at the next enabling; once found, the event is
        // kept.
        if (eventData == null)
            Init();
        this.ListenWhileEnabled(OnNotification, Notification.Type.ITEM_UPDATE, Notification.Type.RANK_UPDATE);
        Refresh();
    }

    /// Always shows the event of its first showing.
    void Init()
    {
        eventData = UserInfo.Get().EventHistoryManager.GetCurrentEventData() as RulesEventData;
        heroIcon.LoadIcon(eventData?.eventSharedData.icon);
    }

    void OnNotification(Notification notification) => Refresh();

    void Refresh()
    {
        var (player, guild) = GetRanks(eventData);
        // Only a known, worse rank before counts: 3 to 1 celebrates, −1 to 1 does not, as the rank
        // may just have been loaded. The old rank must be compared before it is overwritten below.
        if (player == 1 && place > 1)
            Celebrate();
        place = player;
        SetRank(rank, player);
        SetRank(guildRank, guild);
    }

    /// The player has just become the first.
    void Celebrate()
    {
        PopupManager.NotifyUserLoca("EVENT_FIRST_PLACE");
        SoundAssets.Play("crown");
        var stars = Falling.Create("star", 50, 18, 46);
        // The stars hang on the menu, outside this widget, so the sequence has to destroy them
        // itself.
        owner.GetAbove<BaseMenu>()?.owner.Add(stars);
        _ = new Sequence(this) { 8, stars.Destroy };
    }

    /// 0 or less for unknown places. Tutorial events have a made-up leaderboard, and no guilds.
    public static (int Player, int Guild) GetRanks(RulesEventData? record)
    {
        var history = UserInfo.Get().EventHistoryManager;
        // An event that was not entered has no run, and so no leaderboard keys to look up.
        if (record == null || !history.enteredEvents.TryGetValue(record.internalId, out var run))
            return (-1, -1);
        return record.eventSharedData.isTutorial
            ? (record.GetFakeRank(), -1)
            : (history.GetLeaderboardRank(run.leaderboardKey), history.GetLeaderboardRank(run.guildLb));
    }

    /// <summary>
    /// Unknown ranks become a dash: −1 gives "-", 12 gives "12".
    /// </summary>
    public static void SetRank(Label text, int currentRank) => text.text = currentRank <= 0 ? "-" : currentRank.ToString();

    public static SceneObject Create(RectTransform rect)
    {
        rect.sizeDelta = new(330, 72);
        var widget = new EventRankWidget();
        return new("Places", rect, new Piece("panel-glass") { raycastTarget = false }, widget)
        {
            widget.heroIcon.owner,
            Skin.Art("items/LeaderboardTrophy", Skin.At(85, 12, 46, 46)),
            Skin.Text(widget.rank, Skin.At(138, 12, 62, 46)),
            Skin.Art("menus/Guild", Skin.At(212, 12, 46, 46)),
            Skin.Text(widget.guildRank, Skin.At(265, 12, 57, 46)),
        };
    }
}
