using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Battle;

/// The look of numbers from a certain value on.
public readonly record struct HudUnitTextDamageFont(int minDamage, float fontSize, Color color);

/// A number that rises above a unit, or a word at its feet. The hits of one skill are added up; the text disappears after the last one.
public sealed class HudUnitText(Hud hud, Unit unit, HudUnitTextDamageFont[] fonts, bool isWord) : Component
{
    const float popSeconds = 0.2f;
    const float staySeconds = 0.55f;
    const float leaveSeconds = 0.4f;
    const float way = 46;
    const float line = 40;
    const float buttons = 150;

    readonly Label richText = Skin.Words("", 42);
    readonly CanvasGroup group = new() { blocksRaycasts = false };
    int totalValue;
    float sinceHit;
    bool lastHit;

    /// How many newer texts of the same kind the unit has.
    int newer;

    protected override void OnCreate() => Place();

    public void SetValue(int value)
    {
        totalValue += value;
        richText.text = totalValue.ToString();
        SelectTextFont();
    }

    public void SelectTextFont() => SetTextFontIndex(Math.Max(0, Array.FindLastIndex(fonts, f => f.minDamage <= totalValue)));

    public void SetTextFontIndex(int index)
    {
        if (index < fonts.Length)
            (richText.size, richText.color) = (fonts[index].fontSize, fonts[index].color);
    }

    public void SetText(string text, int fontIndex)
    {
        richText.text = text;
        SetTextFontIndex(fontIndex);
    }

    public void MakeRoomFor(Unit other, bool isWordToo)
    {
        if (other == unit && isWordToo == isWord)
            newer++;
    }

    public void SetLastHit(bool last) => lastHit = last;

    public void PlayNewHit() => sinceHit = 0;

    protected override void OnFrame()
    {
        sinceHit += Clock.Step;
        owner.localScale = new(sinceHit < popSeconds ? 1 + 0.35f * MathF.Sin(sinceHit / popSeconds * MathF.PI) : 1);
        var leaving = lastHit ? Math.Clamp((sinceHit - staySeconds) / leaveSeconds, 0, 1) : 0;
        group.alpha = 1 - leaving * leaving;
        richText.owner.rect!.anchoredPosition = new(0, way * leaving);
        if (leaving >= 1)
            owner.Destroy();
    }

    protected override void OnAfterAnimation() => Place();

    void Place()
    {
        if (!unit.IsAlive())
            return;
        // Words appear at the feet, where they cover no numbers. Feet are also further apart than heads.
        var anchor = isWord ? null : unit.currentUnitVisual?.textPosition;
        var place = hud.PlaceOf((anchor ?? unit.owner).position) + new Vector2(0, newer * line);
        owner.rect!.anchoredPosition = place with { Y = Math.Min(place.Y, hud.owner.rect!.Size.Y - buttons) };
    }

    public SceneObject Build()
    {
        richText.wrap = false;
        return new(
            "Text",
            new RectTransform
            {
                anchorMin = default,
                anchorMax = default,
                pivot = new(0.5f, 0.3f),
                sizeDelta = new(400, 90),
            },
            group,
            this
        )
        {
            new SceneObject("Words", Skin.Middle(400, 90), richText),
        };
    }
}
