/*
 * Shows one card for each starting blessing of the event in a row, or a text if there are none.
 * Init builds the cards in the order of blessingList, and blessingCards keeps that order so that
 * OnEnable can pair the two lists. The first enabling starts LetScroll, which decides between a
 * scrolling and a centred row; later ones refresh the button texts of heroes the player owns. A
 * lone blessing for a class or race may also get a picture of the heroes it helps.
 */
using System.Collections;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Castle;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Events;

/// The blessings of an event. One for a single hero has a button to that hero, or to where to get the hero. Beside a single blessing stand
/// those whom it helps.
public sealed class RulesBonusPanel : Component, IRulesRewardsPanel
{
    readonly ScrollView scrollRect = Skin.Scroll(
        RulesRewardsMenu.Column(48, 212, 1088, 44),
        true,
        new Row
        {
            spacing = 24,
            padding = new(20, 20, 14, 14),
            childAlignment = Anchor.MiddleLeft,
        }
    );
    readonly SceneObject emptyBlessingText = Skin.Text(Skin.Sentence("", 36), Skin.Middle(960, 100, -208, 80), "EVENT_NO_BONUS");

    List<BlessingData> blessingList = [];
    readonly List<BlessingCard> blessingCards = [];
    /// <summary>
    /// Set by the first OnEnable, not by Init.
    /// </summary>
    bool init;

    public RulesBonusPanel() => new SceneObject("Bonus", RectTransform.Fill()) { scrollRect.owner, emptyBlessingText }.Add(this);

    public string TabKey => "EVENT_BONUS_TAB";
    public float ScrollValue => 1;

    /// <summary>
    /// Meant to run once per panel: cards are added without removing earlier ones, while
    /// blessingList is replaced, so a second run would break their pairing.
    /// </summary>
    public void Init(RulesEventData happening)
    {
        blessingList = happening.GetStartingBlessings();
        emptyBlessingText.Active = blessingList.Count == 0;
        // Stays off until LetScroll has compared the width of the row with that of the page.
        scrollRect.horizontal = false;
        foreach (var blessing in blessingList)
        {
            var card = BlessingCard.Create();
            blessingCards.Add(card);
            scrollRect.content.owner.Add(card.owner);
            card.Init(blessing, null, null, -1, false, true);
            if (HeroOf(blessing) is { } hero)
            {
                var own = OwnOf(hero);
                card.EnableGoButton(KeyOf(own), () => OnGoButton(hero, own));
            }
        }
        BlessingCard.Even(blessingCards);
        // The list pattern fits exactly one blessing, so two class blessings get no picture. The
        // event must also have a background set, because the heroes stand on it.
        if (
            blessingList is [{ targetType: BlessingData.TargetType.SpecificClass or BlessingData.TargetType.SpecificRace } only]
            && happening is IDifficultyEvent { DifficultyBg: { IsSet: true } ground }
        )
            ShowHelped(only, ground);
    }

    /// Shows a class or a family beside its blessing. Heroes whom the player does not have are shadows.
    void ShowHelped(BlessingData blessing, AssetReference ground)
    {
        // Least number of slots across a row, so that a few heroes do not spread too far apart.
        const int most = 4;
        blessingCards[0].owner.localScale = new(1.03f);
        // Ends the card area at 488, just left of the picture that starts at 500.
        scrollRect.owner.rect!.offsetMax = new(488, scrollRect.owner.rect.offsetMax.Y);
        // False sorts before true, so heroes the player lacks come first and fill the upper places
        // of the list.
        var helped = GameDataManager
            .Current!.GetPlayableUnitDataList()
            .Values.Where(u => !u.hideInUnitList && blessing.IsBoostedByBlessing(u))
            .OrderBy(u => OwnOf(u) != null)
            .ToList();
        var place = Skin.Framed(RulesRewardsMenu.Column(500, 232, 610, 64), Skin.Ground(ground.Key));
        // Splits the heroes into at most two rows, the first taking the odd one: 7 gives chunks of
        // 4 and 3. The lower bound of 1 is for an empty list, as Chunk throws on a size of 0.
        var rows = helped.Chunk(Math.Max(1, (helped.Count + 1) / 2)).ToList();
        foreach (var (row, heroes) in rows.Index())
        foreach (var (i, hero) in heroes.Index())
        {
            // Centres each row on x = 0. Three heroes stand 570 / 4 = 142.5 apart, at -142.5, 0
            // and 142.5; six stand 95 apart. The second row is shifted by 252.
            var feet = Skin.Middle(0, 0, (i - (heroes.Length - 1) / 2f) * 570 / Math.Max(most, heroes.Length), -8 + row * 252);
            var figure = Skin.Figure(hero.unitNameReference, feet, 0.82f);
            if (OwnOf(hero) == null)
                figure.Need<SkeletonGraphic>().color = Color.Hex("#4A3A7A");
            place.Add(figure);
        }
        owner.Add(place);
    }

    /// <summary>
    /// Gives null for blessings that target a class or race, and also when no playable hero has the
    /// target's name. Such cards get no button.
    /// </summary>
    static PlayableUnitData? HeroOf(BlessingData blessing) =>
        blessing.targetType == BlessingData.TargetType.SpecificUnit
            ? GameDataManager.Current!.GetPlayableUnitDataList().Values.FirstOrDefault(u => u.unitNameReference == blessing.targetUnit)
            : null;

    static PlayableUnitConfig? OwnOf(PlayableUnitData hero) => UserInfo.Get().UnitManager.GetUnitConfig(hero);

    static string KeyOf(PlayableUnitConfig? own) => own != null ? "GO_BUTTON_IMPROVE_UNIT" : "GO_BUTTON_GET_UNIT";

    public static void OnGoButton(PlayableUnitData hero, PlayableUnitConfig? own) => Navigation.OpenMenu(new UnitDetailMenuData(own, hero));

    /// The player may have got new heroes.
    protected override void OnEnable()
    {
        // On the first enabling the texts from Init are still fresh. Afterwards only owned heroes
        // need a new text, since a missing one keeps the "get" text.
        if (!init)
            StartRoutine(LetScroll());
        else
            foreach (var (blessing, card) in blessingList.Zip(blessingCards))
                if (HeroOf(blessing) is { } hero && OwnOf(hero) is { } own)
                    card.goText.text = TextProvider.GetText(KeyOf(own));
        init = true;
    }

    /// Only a row that is longer than the page scrolls.
    IEnumerator LetScroll()
    {
        // Yields once before measuring, so that the cards added in Init can be laid out first.
        yield return null;
        var row = scrollRect.content;
        scrollRect.horizontal = row.Size.X > scrollRect.owner.rect!.Size.X;
        if (!scrollRect.horizontal)
        {
            // A row that fits is anchored to the middle of the page and stretched over its height.
            // The pivot and the zero position then centre it.
            row.anchorMin = new(0.5f, 0);
            row.anchorMax = new(0.5f, 1);
            row.pivot = new(0.5f);
            row.anchoredPosition = default;
        }
    }

    public void Open(float scrollValue) => owner.Active = true;

    public void Close() => owner.Active = false;
}
