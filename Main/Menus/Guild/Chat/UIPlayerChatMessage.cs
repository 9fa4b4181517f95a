/*
 * Shows what a player wrote, with picture, name, date and bubble, and mirrors the layout for the
 * player's own lines. Create builds the objects with rough sizes, and Init then sets owner, look
 * and text and has Arrange place everything. For other players the profile is loaded afterwards,
 * and Arrange runs again when the name is known.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Guild;

/// A player's line: others at the left, the player's own at the right in green. Lines that have not been sent are pale; those that could
/// not be sent have a button to try again.
public sealed class UIPlayerChatMessage : ChatLog
{
    public enum State
    {
        MINE,
        OTHER,
    }

    public enum SendState
    {
        SENT,
        SENDING,
        RETRY,
    }

    readonly PlayerPicture icon;
    readonly Label uiName = Skin.Print("", 27, wrap: false, align: HorizontalAlignment.Left);
    readonly Label date = Skin.Sentence("", 24, Color.Hex("#B98A7A"), align: HorizontalAlignment.Left);
    public readonly Piece bubble = new("chat-bubble");
    readonly SceneObject retrySign;
    /// <summary>
    /// Shared by the bubble and the retry sign. The caller decides what it does: open the report
    /// menu, try again, or nothing while sending.
    /// </summary>
    Action? onClick;
    State state;

    UIPlayerChatMessage()
        : base(Skin.Sentence("", 29, Skin.Ink, align: HorizontalAlignment.Left))
    {
        PlayerPicture.Create(Skin.At(0, 8, 88, 88), out icon);
        uiName.richText = false;
        date.wrap = false;
        retrySign = new("Retry", Skin.At(0, 0, 56, 56), new Piece("badge"), new Button(OnCick))
        {
            Skin.Art("sign-retry", Skin.Middle(32, 32, 0, -2)),
        };
    }

    public void Init(string playerId, string dateText, string text, DateTime when, Action click, SendState sent)
    {
        (date.text, onClick) = (dateText, click);
        state = playerId == UserHelper.GetUserId() ? State.MINE : State.OTHER;
        if (state == State.MINE)
        {
            icon.LoadMine();
            uiName.text = UserInfo.Get().Name;
        }
        else
        {
            uiName.text = "???";
            LoadAuthor(playerId);
        }
        bubble.Name = state == State.MINE ? "chat-bubble-mine" : "chat-bubble";
        Show(sent);
        // Comes last, because it calls Arrange, which needs the state, the name and the date set
        // above.
        Init(text, when);
    }

    /// <summary>
    /// Without a profile it asks again after a delay, until one arrives or the line is gone. The
    /// name's width moves the date, hence the new Arrange.
    /// </summary>
    void LoadAuthor(string playerId) => UserGeneratedContentHelper.DownloadPublicProfile(playerId, profile =>
        {
            if (!this.IsAlive())
                return;
            if (profile == null)
            {
                // The connection may be back by then.
                Delay(() => LoadAuthor(playerId), 20);
                return;
            }
            icon.LoadPlayerPicture(profile.GetPictureId());
            uiName.text = profile.GetFriendlyName();
            Arrange();
        });

    void Show(SendState sent)
    {
        retrySign.Active = sent == SendState.RETRY;
        bubble.color = Color.White.WithAlpha(sent == SendState.SENT ? 1 : 0.6f);
    }

    public void OnCick() => onClick?.Invoke();

    protected override void Arrange()
    {
        const float face = 92;
        const float top = 30;
        var (size, mine) = (Measure(560), state == State.MINE);
        var (wide, high) = (size.X + 70, Math.Max(size.Y + 34, 66));
        owner.rect!.sizeDelta = new(width, Math.Max(top + high, 100) + 4);
        var from = mine ? width - face - wide : face;
        Place(bubble.owner, from, top, wide, high);
        Place(message.owner, mine ? 26 : 42, 12, size.X + 2, high - 28);
        Place(icon.owner, mine ? width - 88 : 0, 8, 88, 88);
        Place(retrySign, from - 64, top + 6, 56, 56);
        // Own lines put the date before the name, others after it. With a name 100 wide and a date
        // of 80, an own line has the date at 552 and the name at 650; another's has the name at
        // 112 and the date at 232.
        var (name, time) = (uiName.Measure().X, date.Measure().X);
        Place(uiName.owner, mine ? width - face - 14 - name : face + 20, 0, name + 4, 30);
        Place(date.owner, mine ? width - face - 32 - name - time : face + 40 + name, 0, time + 4, 30);
    }

    /// <summary>
    /// Callers count y downwards from the top, so 8 becomes -8.
    /// </summary>
    static void Place(SceneObject part, float x, float y, float w, float h) =>
        (part.rect!.anchoredPosition, part.rect.sizeDelta) = (new(x, -y), new(w, h));

    public static new UIPlayerChatMessage Create()
    {
        var line = new UIPlayerChatMessage();
        return new SceneObject("Line", Skin.Middle(width, 104), new CanvasGroup())
        {
            line.icon.owner,
            new SceneObject("Name", Skin.At(0, 0, 100, 30), line.uiName),
            new SceneObject("Date", Skin.At(0, 0, 100, 30), line.date),
            new SceneObject("Bubble", Skin.At(0, 0, 100, 66), line.bubble, new Button(line.OnCick) { isSoft = false })
            {
                // A child of the bubble, so Arrange places it relative to the bubble, not to the
                // line.
                new SceneObject("Words", Skin.At(0, 0, 100, 40), line.message),
            },
            line.retrySign,
        }.Add(line);
    }
}
