using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Units;

/// One or more skills held up for reading.
public sealed class PopupSkillCard : BasePopup
{
    public required LoadedImage unitIcon;
    public required Label unitName;
    public required Label SkillTypeName;

    /// Carries the hero's face and name; there may be none.
    public required SceneObject hero,
        skillCardNode;

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        var record = (SkillCardPopupData)navigationData;
        hero.SetActive(record.playableUnitData != null);
        if (record.playableUnitData is { } unit)
        {
            unitIcon.LoadIcon(unit.icon);
            unitName.text = unit.GetNameLoca();
        }
        SkillTypeName.text = TextProvider.GetText(record.skillTypeText);
        foreach (var data in record.skillCardDatas)
        {
            var card = SkillCard.Create(data);
            skillCardNode.Add(card.owner);
            card.Init(data);
            // A locked card says itself what it is waiting for.
            if (data.unlockLevel != -1)
                SkillTypeName.owner.SetActive(false);
        }
    }

    [Template("popup/SKILL_CARD_POPUP")]
    static SceneObject Create()
    {
        Label name = Skin.Words("", 46, wrap: false, smallest: 28),
            kind = Skin.Words("", 50, wrap: false);
        var face = HeroFace.Create(Skin.At(0, 0, 240, 248), out var portrait);
        var hero = new SceneObject("Hero", Skin.Middle(330, 330, -440))
        {
            new SceneObject("Place", Skin.At(45, 0, 240, 248)) { face },
            new SceneObject("Name", Skin.At(-20, 262, 370, 56), name),
        };
        var cards = new SceneObject(
            "Cards",
            Skin.Middle(1100, SkillCard.Height, 0, 30),
            new Row { spacing = 20, childAlignment = Anchor.MiddleCenter }
        );
        var popup = new PopupSkillCard
        {
            unitIcon = portrait,
            unitName = name,
            SkillTypeName = kind,
            hero = hero,
            skillCardNode = cards,
        };
        return new("Skill cards", RectTransform.Fill(), popup, new WindowMotion())
        {
            hero,
            Skin.Text(kind, Skin.Middle(700, 60, 0, -316)),
            cards,
            Skin.Cross(RectTransform.At(Anchor.UpperRight, -24, -24, 96, 92), 44),
        };
    }
}

/// A hero's face in a golden ring.
static class HeroFace
{
    public static SceneObject Create(RectTransform rect, out LoadedImage portrait)
    {
        var face = new RoundImage { raycastTarget = false, color = Color.White.WithAlpha(0) };
        portrait = new() { icon = face, originalColor = Color.White };
        var inset = rect.sizeDelta.X * 0.12f;
        return new("Portrait", rect, new Piece("portrait") { raycastTarget = false }, portrait)
        {
            new SceneObject(
                "Ground",
                RectTransform.Fill(inset, inset, inset, inset),
                new RoundImage { color = Skin.Sky, raycastTarget = false }
            ),
            new SceneObject("Face", RectTransform.Fill(inset, inset, inset, inset), face),
        };
    }
}
