/*
 * Builds a popup with a row of skill cards, beside an optional hero portrait and name. The
 * template method lays out the scene, and Init then fills it from the navigation data, adding one
 * card per entry to the node that already holds the hero block. HeroFace builds the round
 * portrait, which PopupSkillUp uses as well.
 */
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Units;

/// Shows one or more skill cards.
public sealed class PopupSkillCard : BasePopup
{
    /// Face and name of the hero. Hidden when the skills belong to none.
    readonly SceneObject hero = new("Hero", Skin.Middle(370, 330));
    readonly LoadedImage unitIcon = HeroFace.Create(Skin.At(0, 0, 240, 248));
    readonly Label unitName = Skin.Words("", 46, wrap: false, smallest: 28);
    readonly Label SkillTypeName = Skin.Words("", 50, wrap: false);

    /// The cards, beside the hero.
    readonly SceneObject skillCardNode = new(
        "Cards",
        Skin.Middle(1500, SkillCard.Height, 0, 30),
        new Row { spacing = 20, childAlignment = Anchor.MiddleCenter }
    );

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        var record = (SkillCardPopupData)navigationData;
        hero.Active = record.playableUnitData != null;
        if (record.playableUnitData is { } unit)
        {
            unitIcon.LoadIcon(unit.ultimateHudIcon);
            unitName.text = unit.GetNameLoca();
        }
        // One heading serves the whole row, so a single entry with an unlockLevel other than -1
        // hides it in the loop below, and later entries do not bring it back.
        SkillTypeName.text = TextProvider.GetText(record.skillTypeText);
        foreach (var data in record.skillCardDatas)
        {
            // Create picks the locked or unlocked look from the data and Init writes the texts, so
            // both must get the same entry.
            var card = SkillCard.Create(data);
            skillCardNode.Add(card.owner);
            card.Init(data);
            // A locked card shows its unlock level instead.
            if (data.unlockLevel != -1)
                SkillTypeName.owner.Active = false;
        }
    }

    [Template("popup/SKILL_CARD_POPUP")]
    static SceneObject Create()
    {
        var popup = new PopupSkillCard();
        return new("Skill cards", RectTransform.Fill(), popup, new WindowMotion(), new ComesWhole())
        {
            Skin.Text(popup.SkillTypeName, Skin.Middle(700, 60, 0, -316)),
            popup.skillCardNode.With(
                popup.hero.With(
                    new SceneObject("Place", Skin.At(65, 0, 240, 248)) { popup.unitIcon.owner },
                    new SceneObject("Name", Skin.At(0, 262, 370, 56), popup.unitName)
                )
            ),
            Skin.Cross(RectTransform.At(Anchor.UpperRight, -24, -24, 96, 92), 44),
        };
    }
}

static class HeroFace
{
    public static LoadedImage Create(RectTransform rect)
    {
        var face = new RoundImage { raycastTarget = false, color = Color.White.WithAlpha(0) };
        // The inset is 12% of the width on all four sides: 28.8 for a portrait of 240 by 248,
        // which leaves 182.4 by 190.4 for the face and its ground.
        var inset = rect.sizeDelta.X * 0.12f;
        return new SceneObject("Portrait", rect, new Piece("portrait") { raycastTarget = false })
        {
            new SceneObject(
                "Ground",
                RectTransform.Fill(inset, inset, inset, inset),
                new RoundImage { color = Skin.Sky, raycastTarget = false }
            ),
            new SceneObject("Face", RectTransform.Fill(inset, inset, inset, inset), face),
        }.Add(new LoadedImage { icon = face, originalColor = Color.White });
    }
}
