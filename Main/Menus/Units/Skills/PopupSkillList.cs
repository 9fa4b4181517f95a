/*
 * Lists the skills of a hero as a horizontal row of cards that can be scrolled. CardsOf works out
 * the entries from a hero and a level without touching the scene. Init makes a card of each entry,
 * hands the finished set to SkillCard.Even and then sets the scroll position. An unlockLevel of -1
 * marks a skill the hero has, and the first other value decides where the view opens.
 */
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Units;

/// All skills of a hero: the current ones, then those of later levels. It opens scrolled to the first of these.
public sealed class PopupSkillList : BasePopup
{
    const int margin = 48;

    readonly ScrollView scrollList = Skin.Scroll(
        new RectTransform
        {
            anchorMin = new(0, 0.5f),
            anchorMax = new(1, 0.5f),
            sizeDelta = new(0, SkillCard.Height + 20),
            anchoredPosition = new(0, -30),
        },
        true,
        new Row { spacing = 24, padding = new(margin, margin, 0, 0) }
    );

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        var record = (SkillListPopupData)navigationData;
        var cards = CardsOf(record.unitData, record.unitLevel);
        var made = new List<SkillCard>();
        foreach (var data in cards)
        {
            var card = SkillCard.Create(data);
            scrollList.content.owner.Add(card.owner);
            card.Init(data);
            made.Add(card);
        }
        SkillCard.Even(made);
        scrollList.onValueChanged.Add(_ => NullCheck.SetActive(MenuManager.instance?.rewardDetail, false));
        // Without a later skill FindIndex gives -1, and the list keeps its position at the start.
        var first = cards.FindIndex(c => c.unlockLevel != -1);
        if (first < 0)
            return;
        // The sizes and positions read below come from the layout, which must first take in the
        // cards just added.
        Layout.RebuildAll();
        // The scroll position is a share of the width that does not fit. With a content of 2000
        // and a view of 1500, hidden is 500, and a place of 250 gives 0.5. If everything fits, the
        // division is left out.
        var hidden = scrollList.content.Size.X - scrollList.View.Size.X;
        // Going back half a card from its centre gives the left edge, and the margin keeps a gap
        // of 48 before it. The index fits because the content got its children in the order of the
        // cards.
        var place = scrollList.content.owner.Children[first].localPosition.X - SkillCard.Width / 2 - margin;
        scrollList.horizontalNormalizedPosition = hidden <= 0 ? 0 : Math.Clamp(place / hidden, 0, 1);
    }

    /// The current tiers by slot, then the later ones by level. Tiers without a skill are skipped.
    public static List<SkillCardData> CardsOf(PlayableUnitData hero, int level)
    {
        var cards = new List<SkillCardData>();
        var slots = SkillLook.SlotsOf(hero).ToList();
        // Tiers count from 1 and 0 means none yet, hence the -1 when one is used as an index.
        var tiers = slots.ConvertAll(s => UnitStatsHelpers.ComputeSkillLevel(level, s.Levels, s.Skills));
        foreach (var (i, slot) in slots.Index())
            if (tiers[i] > 0 && slot.Skills[tiers[i] - 1] is { } skill)
                cards.Add(new(skill, tiers[i], -1, slot.Type));
        // Here tiers[i] is both the tier reached and the index of the next one. With Levels 1, 5,
        // 9 and tier 1 reached at level 4, Levels[1] matches at 5 and Levels[2] at 9.
        for (var later = level + 1; later <= GameConstants.maxUnitLevel; later++)
            foreach (var (i, slot) in slots.Index())
            {
                if (tiers[i] >= slot.Levels.Count || slot.Levels[tiers[i]] != later)
                    continue;
                // The increment also runs for a tier without a skill, or the slot would stay stuck
                // there. Afterwards tiers[i] is the number of the tier just read: index 1 is shown
                // as tier 2.
                if (slot.Skills.ElementAtOrDefault(tiers[i]++) is { } skill)
                    cards.Add(new(skill, tiers[i], later, slot.Type));
            }
        return cards;
    }

    [Template("popup/SKILL_LIST_POPUP")]
    static SceneObject Create()
    {
        var popup = new PopupSkillList();
        var bar = popup.scrollList.horizontalScrollbar = new Scrollbar { isVertical = false, handleRect = RectTransform.Fill() };
        return new("Skills", RectTransform.Fill(), popup, new ComesWhole())
        {
            // Hides the texts of the page behind.
            new SceneObject("Night", RectTransform.Fill(), new Image { color = Skin.Night.WithAlpha(0.72f), raycastTarget = false }),
            Skin.Art("ribbon", RectTransform.At(Anchor.UpperCenter, 0, -36, 520, 96))
                .With(Skin.Text(Skin.Words("", 52), RectTransform.Fill(70, 70, 0, 22), "SKILL_LIST_TITLE")),
            popup.scrollList.owner,
            new SceneObject("Bar", RectTransform.At(Anchor.LowerCenter, 0, 44, 800, 20), new Piece("bar-track"), bar)
            {
                new SceneObject("Thumb", bar.handleRect, new Piece("bar-violet")),
            },
            Skin.Cross(RectTransform.At(Anchor.UpperRight, -24, -24, 96, 92), 44),
        };
    }
}
