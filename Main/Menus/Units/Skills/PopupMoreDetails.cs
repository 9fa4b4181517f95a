using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Units;

/// Everything about a hero in words and numbers.
public sealed class PopupMoreDetails : BasePopup
{
    const int visibleClasses = 5;
    const int visibleTraits = 5;

    public required UnitViewerSimple unitViewer;

    /// In the colour of the hero's rarity.
    public required Piece frame;
    public required Label unitName;
    public required Label unitDescription;

    /// Takes a row for each class and trait; the numbers stand below.
    public required SceneObject classContainer;
    public required UIUnitStat unitStatPower;
    public required UIUnitStat unitStatHP;
    public required UIUnitStat unitStatAttack;
    public required UIUnitStat unitStatLevel;
    public required UIUnitStat unitStatStars;

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        var record = (MoreDetailsPopupData)navigationData;
        var (hero, owned) = (record.unitData, record.unitConfig);
        unitViewer.Init(hero, owned, 1, hero.unitDetailScaleModifier * 0.84f, 1, false);
        unitViewer.Viewer!.ForceGreyout(owned == null);
        frame.Name = UIUnit.FrameOf(hero.rarity);
        (unitName.text, unitDescription.text) = (hero.GetNameLoca(), hero.GetDescriptionLoca());
        var signs = new List<FilterData>();
        ClassTraitList.AddTraitClass(hero.classMask, GameDataManager.Current!.GetClassDatas(), signs, visibleClasses);
        ClassTraitList.AddTraitClass(hero.raceMask, GameDataManager.Current.GetTraitDatas(), signs, visibleTraits);
        foreach (var sign in signs)
        {
            var row = UIUnitStat.Create(Skin.Middle(452, 122));
            classContainer.Add(row.owner);
            row.Init(TextProvider.GetText(sign.NameKey), null, sign.icon, TextProvider.GetText(sign.DescKey), ModifiedStat.Type.BASIC);
        }
        var stats = UnitStats.Of(hero, owned);
        var lent = owned?.IsLinkedLvl == true ? ModifiedStat.Type.LINKED_LVL : ModifiedStat.Type.BASIC;
        Show(unitStatPower, "UNIT_POWER", stats.power, "stats/Power", lent);
        Show(unitStatHP, "UNIT_HEALTH", stats.health, "stats/Health", lent);
        Show(unitStatAttack, "UNIT_ATTACK", stats.attack, "stats/Attack", lent);
        Show(unitStatLevel, "UNIT_LEVEL", stats.level, "currencies/PLAYER_XP", lent);
        Show(unitStatStars, "UNIT_STAR", stats.stars, "star-on", ModifiedStat.Type.BASIC);

        void Show(UIUnitStat row, string key, int value, string icon, ModifiedStat.Type state) =>
            row.Init(
                TextProvider.GetText(key),
                value.ToString("n0", TextProvider.nfi),
                new(icon),
                TextProvider.GetText(key + "_DESCRIPTION"),
                state
            );
    }

    [Template("popup/MORE_DETAILS_POPUP")]
    static SceneObject Create()
    {
        Label name = Skin.Words("", 52),
            about = Skin.Sentence("", 28, align: HorizontalAlignment.Left, smallest: 20);
        about.vertical = VerticalAlignment.Top;
        var classes = new SceneObject("Classes", Skin.At(430, 178, 920, 122), new Row { spacing = 16 });
        var stats = Enumerable
            .Range(0, 5)
            .Select(i => UIUnitStat.Create(Skin.At(430 + i % 2 * 468, 310 + i / 2 * 132, i == 4 ? 920 : 452, 122)))
            .ToArray();
        var figure = UnitViewerImage.Create(Skin.At(-10, 86, 460, 600), out var viewer);
        var frame = new Piece("cell-common") { raycastTarget = false };
        var popup = new PopupMoreDetails
        {
            unitViewer = new() { viewer = viewer },
            frame = frame,
            unitName = name,
            unitDescription = about,
            classContainer = classes,
            unitStatPower = stats[0],
            unitStatHP = stats[1],
            unitStatAttack = stats[2],
            unitStatLevel = stats[3],
            unitStatStars = stats[4],
        };
        return new("More", RectTransform.Fill(), popup)
        {
            Skin.Window("Window", Skin.Middle(1390, 750, 0, 20), name, closes: true)
                .With(
                    // As on the card, but as a whole.
                    new SceneObject("Portrait", Skin.At(36, 66, 370, 630), frame)
                    {
                        new SceneObject("Light", RectTransform.Fill(20, 20, 20, 26), new RectMask())
                        {
                            Skin.Art("rays", Skin.Middle(900, 900, 0, 30), new SlowTurn()),
                            Skin.Art("warm-glow", Skin.Middle(520, 520, 0, 30)),
                        },
                        Skin.Art("podium", Skin.Middle(300, 89, 0, 236)),
                    },
                    figure,
                    new SceneObject("About", Skin.At(430, 64, 910, 106), about),
                    classes
                )
                .With([.. stats.Select(s => s.owner)]),
        };
    }
}
