/*
 * Shows one line of the guild chat and holds what all chat lines share: the label, the date and
 * the fade at the start. Create builds the scene objects, then Init fills in the text and calls
 * Arrange, which subclasses override for their own layout.
 */
using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Guild;

/// A line of the chat. This base class shows messages of the guild itself.
public class ChatLog : Component
{
    protected const float width = 856;

    protected readonly Label message;

    /// Tags in other players' text are shown, not applied.
    protected ChatLog(Label message)
    {
        this.message = message;
        message.richText = false;
    }

    public DateTime Date { get; private set; }

    public virtual void Init(string text, DateTime date)
    {
        (message.text, Date) = (text, date);
        Arrange();
        var group = owner.Get<CanvasGroup>();
        if (group != null)
            new Tween(this, 0, 1, 0.15f, a => group.alpha = a) { ease = Ease.OutSine };
    }

    /// The line is as high as its text.
    protected virtual void Arrange()
    {
        const float sides = 42;
        // Text may be 814 wide before it wraps. Text of 300 by 30 gives a line of 856 by 44 with a
        // recess of 342 by 44.
        var size = Measure(width - sides);
        owner.rect!.sizeDelta = new(width, size.Y + 14);
        message.owner.Parent!.rect!.sizeDelta = new(size.X + sides, size.Y + 14);
    }

    protected Vector2 Measure(float most)
    {
        // Measures without a limit first, so short text keeps its own width; only wider text is
        // measured again, wrapped, for its height.
        var one = message.Measure();
        return one.X <= most ? one : new(most, message.Measure(most).Y);
    }

    public static ChatLog Create()
    {
        var log = new ChatLog(Skin.Sentence("", 25));
        return new SceneObject("Note", Skin.Middle(width, 44), new CanvasGroup())
        {
            new SceneObject("Recess", Skin.Middle(400, 44), new Piece("panel-inset") { raycastTarget = false })
            {
                new SceneObject("Words", RectTransform.Fill(20, 20, 2, 4), log.message),
            },
        }.Add(log);
    }
}
