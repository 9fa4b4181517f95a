/*
 * Fills a popup with a hero's portrait, name, description, classes, traits and stats. Create lays
 * out the window with empty parts, and Init puts in the data of the hero and of the player's own
 * copy, if there is one. The local function Show writes one stat row; classes and traits use the
 * same kind of row, made anew in Init.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Units;

/// All details of a hero.
public sealed class PopupMoreDetails : BasePopup
{
    const int visibleClasses = 5;
    const int visibleTraits = 5;

    readonly UnitViewerSimple unitViewer = new() { viewer = UnitViewerImage.Create(Skin.At(-4, 86, 460, 600)) };

    /// In the colour of the hero's rarity.
    readonly Piece frame = new("cell-common") { raycastTarget = false };
    readonly Label unitName = Skin.Words("", 52);
    readonly Label unitDescription = Skin.Sentence("", 28, align: HorizontalAlignment.Left, smallest: 20);

    /// One entry for each class and trait.
    readonly SceneObject classContainer = new("Classes", Skin.At(430, 178, 920, 122), new Row { spacing = 16 });
    /// <summary>
    /// The stats run from 430 to 1350: two columns of 452 with a gap of 16 put the second at 898,
    /// and rows of 122 with a gap of 10 follow each other by 132. The stars take the full width of
    /// 920.
    /// </summary>
    readonly UIUnitStat unitStatPower = UIUnitStat.Create(Skin.At(430, 310, 452, 122));
    readonly UIUnitStat unitStatHP = UIUnitStat.Create(Skin.At(898, 310, 452, 122));
    readonly UIUnitStat unitStatAttack = UIUnitStat.Create(Skin.At(430, 442, 452, 122));
    readonly UIUnitStat unitStatLevel = UIUnitStat.Create(Skin.At(898, 442, 452, 122));
    readonly UIUnitStat unitStatStars = UIUnitStat.Create(Skin.At(430, 574, 920, 122));

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        var record = (MoreDetailsPopupData)navigationData;
        // The second value is null for a hero that the player does not own; the figure is then
        // greyed out, and UnitStats.Of has only the hero data to go by.
        var (hero, owned) = (record.unitData, record.unitConfig);
        unitViewer.Init(hero, owned, 1, hero.unitDetailScaleModifier * 0.7f, 1, false);
        unitViewer.Viewer!.ForceGreyout(owned == null);
        frame.Name = UIUnit.FrameOf(hero.rarity);
        (unitName.text, unitDescription.text) = (hero.GetNameLoca(), hero.GetDescriptionLoca());
        var signs = new List<FilterData>();
        // Both calls add to the same list, so the classes stand before the traits.
        ClassTraitList.AddTraitClass(hero.classMask, GameDataManager.Current!.classDatas, signs, visibleClasses);
        ClassTraitList.AddTraitClass(hero.raceMask, GameDataManager.Current.traitDatas, signs, visibleTraits);
        foreach (var sign in signs)
        {
            // Two entries of 452 with the spacing of 16 fill the 920 of classContainer exactly.
            var row = UIUnitStat.Create(Skin.Middle(452, 122));
            classContainer.Add(row.owner);
            row.Init(TextProvider.GetText(sign.NameKey), null, sign.icon, TextProvider.GetText(sign.DescKey), ModifiedStat.Type.BASIC);
        }
        var stats = UnitStats.Of(hero, owned);
        // Comparing with true turns a missing config into BASIC. A linked level marks power,
        // health, attack and level, but not the stars.
        var lent = owned?.IsLinkedLvl == true ? ModifiedStat.Type.LINKED_LVL : ModifiedStat.Type.BASIC;
        Show(unitStatPower, "UNIT_POWER", stats.power, "stats/Power", lent);
        Show(unitStatHP, "UNIT_HEALTH", stats.health, "stats/Health", lent);
        Show(unitStatAttack, "UNIT_ATTACK", stats.attack, "stats/Attack", lent);
        Show(unitStatLevel, "UNIT_LEVEL", stats.level, "currencies/PLAYER_XP", lent);
        Show(unitStatStars, "UNIT_STAR", stats.stars, "star-on", ModifiedStat.Type.BASIC);

        // The key of the explanation comes from the key of the name: UNIT_POWER gives
        // UNIT_POWER_DESCRIPTION. A new stat needs both texts.
        void Show(UIUnitStat row, string key, int value, string icon, ModifiedStat.Type state) =>
            row.Init(TextProvider.GetText(key), value.ToString(), new(icon), TextProvider.GetText(key + "_DESCRIPTION"), state);
    }

    [Template("popup/MORE_DETAILS_POPUP")]
    static SceneObject Create()
    {
        var popup = new PopupMoreDetails();
        popup.unitDescription.vertical = VerticalAlignment.Top;
        return new("More", RectTransform.Fill(), popup)
        {
            Skin.Window("Window", Skin.Middle(1390, 750, 0, 20), popup.unitName, closes: true)
                .With(
                    new SceneObject("Portrait", Skin.At(36, 66, 382, 630), popup.frame)
                    {
                        new SceneObject("Light", RectTransform.Fill(20, 20, 20, 26), new RectMask())
                        {
                            // Larger than the portrait, so RectMask cuts the turning rays to the
                            // frame. The viewer is added outside this masked object, so the hero's
                            // picture, 460 wide against a frame of 382, can reach over the edge.
                            Skin.Art("rays", Skin.Middle(900, 900, 0, 30), new SlowTurn()),
                            Skin.Art("warm-glow", Skin.Middle(520, 520, 0, 30)),
                        },
                        Skin.Art("podium", Skin.Middle(300, 89, 0, 236)),
                    },
                    popup.unitViewer.viewer!.owner,
                    new SceneObject("About", Skin.At(430, 64, 910, 106), popup.unitDescription),
                    popup.classContainer,
                    popup.unitStatPower.owner,
                    popup.unitStatHP.owner,
                    popup.unitStatAttack.owner,
                    popup.unitStatLevel.owner,
                    popup.unitStatStars.owner
                ),
        };
    }
}
