/*
 * Sets a hero's figure into a Storybook and places name, title, classes and rarity beside it.
 * Create builds the objects once, InitUnit fills them for one hero, and TriggerUnitAnimator plays
 * an animation on the figure. A caller that wants to animate right after InitUnit waits for
 * IsThere first, as MenuNewUnit does.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Units;

/// A hero in an open storybook, with name, classes and rarity.
public sealed class UnitTemple : Component
{
    /// By `Rarity`.
    static readonly Color[] light =
    [
        Color.Hex("#A9B4C6"),
        Color.Hex("#5DBB63"),
        Color.Hex("#4C9BF5"),
        Color.Hex("#A65BEA"),
        Color.Hex("#FFB52E"),
    ];

    readonly UnitViewerSimple unitViewer = new() { viewer = UnitViewerImage.Create(Skin.Middle(550, 550, -338, 50)) };
    readonly Label unitTitle = Skin.Words("", 46, Color.Hex("#FFE081"), wrap: false, smallest: 28, align: HorizontalAlignment.Left);
    readonly Label unitName = Skin.Words("", 130, wrap: false, smallest: 40, align: HorizontalAlignment.Left);
    readonly ClassTraitList classTraitList;
    readonly Piece rarityLight = new("glow") { raycastTarget = false };

    /// From one for common to five for mythic.
    readonly SceneObject rarityPips;

    UnitTemple(float rise)
    {
        // Y counts downward, so subtracting rise moves the words up. Name, title, classes and pips
        // all subtract it and so keep their distances.
        classTraitList = ClassTraitList.Create(Skin.Middle(540, 60, 466, -rise), 46, true);
        rarityPips = new("Rarity", Skin.Middle(540, 62, 466, -283 - rise), new Row { spacing = 0, childAlignment = Anchor.MiddleLeft });
    }

    /// <summary>
    /// Without a viewer, null != false is true, so a caller that waits for this does not wait
    /// forever.
    /// </summary>
    public bool IsThere => unitViewer.Viewer?.IsVisualLoaded() != false;

    public void InitUnit(PlayableUnitData hero)
    {
        (unitTitle.text, unitName.text) = (TextProvider.GetText(hero.titleLoca), TextProvider.GetText(hero.firstNameLoca));
        // A hero whose prefab is not known still gets its words, light and pips; only the viewer
        // is hidden.
        if (Assets.IsKnown(hero.prefabAssetReference))
        {
            unitViewer.Init(hero, null, 1, hero.unitDetailScaleModifier * 1.2f, 0, true);
            unitViewer.Viewer!.SetOnClickCallback(_ => TriggerUnitAnimator("HitSmall"));
        }
        else
            NullCheck.SetActive(unitViewer.Viewer, false);
        classTraitList.Set(hero, -1, -1);
        rarityLight.color = light[(int)hero.rarity];
        // Starts from the pips already there: for rarity value 4 an empty row gets five, and a row
        // of two gets three more.
        for (var rank = rarityPips.Children.Count; rank <= (int)hero.rarity; rank++)
            rarityPips.Add(Skin.Art("rarity-pip", Skin.Middle(60, 60)));
    }

    public void TriggerUnitAnimator(string trigger) => unitViewer.Viewer?.TriggerAnimator(trigger);

    /// <param name="rise">how much higher than in the middle the words stand</param>
    public static UnitTemple Create(float rise = 0)
    {
        var temple = new UnitTemple(rise);
        return new SceneObject("Temple", RectTransform.Fill())
        {
            new SceneObject("Rays", Skin.Middle(1700, 1700, -330, -10), new Piece("rays") { raycastTarget = false }, new SlowTurn()),
            new SceneObject("Light", Skin.Middle(1000, 1000, -330, -20), temple.rarityLight),
            Storybook.Create(temple.unitViewer.viewer!.owner),
            temple.rarityPips,
            new SceneObject("Name", Skin.Middle(540, 150, 466, -176 - rise), temple.unitName),
            new SceneObject("Title", Skin.Middle(540, 60, 466, -74 - rise), temple.unitTitle),
            temple.classTraitList.owner,
        }.Add(temple);
    }
}
