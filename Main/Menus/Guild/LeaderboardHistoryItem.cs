/*
 * Draws one row of the guild's event history: the event's icon and name, its date, the score and
 * the place. Create builds the row with empty labels, and Init must follow to fill them and to set
 * what a click does.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Guild;

/// A past or running event with the guild's score and place.
public sealed class LeaderboardHistoryItem : Component
{
    public const float Width = 876;

    readonly LoadedImage heroIcon = LoadedImage.Create(Skin.At(20, 8, 92, 84));
    readonly LoadedImage scoreIcon = LoadedImage.Create(Skin.At(500, 22, 56, 56));
    readonly Label nameText = Skin.Print("", 36, wrap: false, smallest: 20, align: HorizontalAlignment.Left);
    readonly Label dateText = Skin.Sentence("", 27, align: HorizontalAlignment.Left);
    readonly Label scoreText = Skin.Print("", 38, wrap: false, smallest: 22, align: HorizontalAlignment.Left);
    readonly Label rankText = Skin.Words("", 42, wrap: false, smallest: 24);
    /// <summary>
    /// Null until Init has run, and a click does nothing until then.
    /// </summary>
    Action? onClick;

    public void Init(RulesEventData happening, LeaderboardHistoryData entry, Action click)
    {
        onClick = click;
        heroIcon.LoadIcon(happening.eventSharedData.icon);
        // Null is passed on for an event without a score item.
        scoreIcon.LoadIcon(happening.ScoreItem?.iconRef);
        nameText.text = TextProvider.GetText(happening.EventName);
        (scoreText.text, rankText.text) = (Number(entry.score), Number(entry.rank));
        // Both times are milliseconds since the Unix epoch. An event whose end is still ahead
        // shows the running text in its own colour, the others show how long ago they ended.
        if (TimeSyncManager.GetCurrentServerTime() < entry.endTime)
            (dateText.text, dateText.color) = (TextProvider.GetText("RUNNING_TEXT"), Skin.Gain);
        else
            dateText.text = OnlineTimeHelper.GetTimeGone(DateTime.UnixEpoch.AddMilliseconds(entry.endTime), false).Item1;
    }

    /// <summary>
    /// A negative value stands for no result: -1 gives "-", while 0 gives "0".
    /// </summary>
    static string Number(long value) => value < 0 ? "-" : $"{value}";

    public void OnClick() => onClick?.Invoke();

    public static LeaderboardHistoryItem Create()
    {
        // The item is made before its object because the button and the labels are taken from it.
        var item = new LeaderboardHistoryItem();
        return new SceneObject(
            "Board",
            Skin.Middle(Width, 108),
            new Piece("panel-paper"),
            new Button(item.OnClick) { isSoft = false },
            new GenericButtonSFX(GenericButtonSfxEnum.Open)
        )
        {
            item.heroIcon.owner,
            new SceneObject("Name", Skin.At(126, 10, 366, 48), item.nameText),
            new SceneObject("Date", Skin.At(126, 56, 366, 40), item.dateText),
            item.scoreIcon.owner,
            new SceneObject("Score", Skin.At(562, 26, 140, 48), item.scoreText),
            Skin.Art("medal-1", Skin.At(740, 8, 88, 88)),
            new SceneObject("Rank", Skin.At(716, 24, 136, 50), item.rankText),
        }.Add(item);
    }
}
