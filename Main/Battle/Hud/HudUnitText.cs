using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Battle;

/// How a number looks from a certain height on.
public readonly record struct HudUnitTextDamageFont(int minDamage, float fontSize, Color color);

/// A number that rises over a unit, or a word at its feet. The hits of one skill add up in a number; after the last one it floats away.
public sealed class HudUnitText(Hud hud, Unit unit, string sign, HudUnitTextDamageFont[] fonts) : Component
{
    const float popSeconds = 0.2f;
    const float staySeconds = 0.55f;
    const float leaveSeconds = 0.4f;
    const float way = 46;
    const float wordLine = 40;
    const float buttons = 150;

    readonly Label richText = Skin.Words("", 42);
    readonly CanvasGroup group = new() { blocksRaycasts = false };
    int totalValue;
    float sinceHit;
    bool lastHit;
    bool isWord;

    /// How many words have come to the same unit since.
    int newer;

    protected override void OnCreate() => Place();

    public void SetValue(int value)
    {
        totalValue += value;
        richText.text = sign + totalValue.ToString("N0", TextProvider.nfi);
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
        (richText.text, isWord) = (text, true);
        SetTextFontIndex(fontIndex);
        Place();
    }

    public void MakeRoomFor(Unit other)
    {
        if (isWord && other == unit)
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
        // Numbers have the air for themselves. Feet stand further apart than heads, so that words of neighbours don't meet.
        var anchor = isWord ? null : unit.currentUnitVisual?.textPosition;
        var place = hud.PlaceOf((anchor ?? unit.owner).position) + new Vector2(0, newer * wordLine);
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
