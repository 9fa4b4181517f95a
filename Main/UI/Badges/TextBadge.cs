/*
 * Switches a sticker between hidden, "free" and "new".
 */
using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.UI;

/// A badge that says "free" or "new".
public sealed class TextBadge : Component
{
    public enum BadgeState
    {
        NOTHING,
        FREE,
        NEW,
    }

    readonly Label text = Skin.Words("", 28, wrap: false);

    /// <summary>
    /// The component adds itself to the sticker it builds, so owner in ChangeState is the whole
    /// sticker and hiding it hides the text too.
    /// </summary>
    public TextBadge(RectTransform rect) => Skin.Sticker(rect, text).Add(this);

    public void ChangeState(BadgeState state)
    {
        owner.Active = state != BadgeState.NOTHING;
        if (state != BadgeState.NOTHING)
            text.text = TextProvider.GetText(state == BadgeState.FREE ? "BADGE_FREE" : "BADGE_NEW");
    }
}
