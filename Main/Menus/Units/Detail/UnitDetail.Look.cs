/*
 * Builds the scene of the hero details: a stage with the hero at the left and a page with level,
 * evolution and skills at the right. Most parts are created as field values, and Create hangs them
 * into one tree, so the fields refer to the very objects in the scene. The buttons call methods of
 * the same UnitDetail. Small helpers build the repeated pieces, and Part decides how the page
 * stretches in high windows.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Units;

public sealed partial class UnitDetail
{
    /// Size of the page at the right.
    const float page = 728;
    /// <summary>
    /// The height for which positions on the page are laid out. Create leaves 112 above the page
    /// and 20 below, so a window 900 high gives just this.
    /// </summary>
    const float pageHeight = 768;
    /// <summary>
    /// The list starts at 44, so this width leaves 44 at the right of the page as well.
    /// </summary>
    const float skillsWidth = 640;

    readonly SceneryImage landscape = new() { lift = -60 };

    /// Effects are added behind and in front of the hero.
    internal readonly SceneObject backgroundUnitViewer = new("Behind", Skin.Middle(0, 0, 0, 226));
    /// <summary>
    /// Both holders have no size and the same place, so an effect gets the same position in either.
    /// Only their order in Create differs: one comes before the viewer, the other after it.
    /// </summary>
    internal readonly SceneObject frontUnitViewer = new("Before", Skin.Middle(0, 0, 0, 226));
    internal readonly UnitViewerSimple unitViewer = new() { viewer = UnitViewerImage.Create(Skin.Middle(560, 500, 0, 18)) };
    readonly LoadedImage unitPortrait = HeroFace.Create(Skin.At(28, 114, 112, 116));
    readonly Label unitName = Skin.Words("", 58, wrap: false, smallest: 34);
    readonly ModifiedStat unitPowerText = ModifiedStat.Of(Skin.Words("", 44, wrap: false, smallest: 30));
    readonly ClassTraitList classTraitList = ClassTraitList.Create(Skin.At(152, 182, 560, 50), 46, true);
    public readonly UnitGearsDetails gearsBlock = UnitGearsDetails.Create(Skin.AtBottom(24, 20, 800, 152));

    /// Replaces the level while the player does not have the hero.
    readonly Label introduction = Skin.Sentence("", 32, smallest: 22);
    /// <summary>
    /// Readonly without a value here, so the constructor has to set it, and evolutionBlock too:
    /// Create reads their owners right afterwards.
    /// </summary>
    readonly UnitLevelUp levelBlock;
    readonly UnitEvolution evolutionBlock;
    readonly ScrollView skills = Skin.Scroll(Skin.At(44, 516, skillsWidth, 222), true, new Row { childAlignment = Anchor.UpperLeft });

    [Template("menu/UNIT_DETAIL")]
    static SceneObject Create()
    {
        // Made before the tree, which takes its fields as parts and its methods as handlers of the
        // buttons.
        var made = new UnitDetail();
        return new("Hero", RectTransform.Fill(), made)
        {
            new SceneObject("Landscape", RectTransform.Fill(), made.landscape),
            Skin.Art("vignette", RectTransform.Fill()),
            new SceneObject(
                "Stage",
                new RectTransform
                {
                    anchorMin = new(0, 0),
                    anchorMax = new(1, 1),
                    offsetMin = default,
                    offsetMax = new(-page - 24, 0),
                }
            )
            {
                // The order of children is the depth on the stage: rays, glow and podium lie
                // behind the hero. The front effects come last, so they can cover the buttons too.
                Skin.Art("rays", Skin.Middle(800, 800, 0, -10)),
                Skin.Art("warm-glow", Skin.Middle(700, 700, 0, -10)),
                Skin.Art("podium", Skin.Middle(540, 160, 0, 196)),
                made.backgroundUnitViewer,
                made.unitViewer.viewer!.owner,
                made.unitPortrait.owner,
                new SceneObject("Name", Skin.At(152, 112, 560, 70), new Row { spacing = 12 })
                {
                    // The row lines up name, sign and power, so these rects give sizes and no
                    // positions.
                    new SceneObject("Words", Skin.Middle(300, 64), made.unitName),
                    Skin.Art("stats/Power", Skin.Middle(60, 60), new LayoutElement { min = new(60) }),
                    new SceneObject("Power", Skin.Middle(100, 56), made.unitPowerText.text, made.unitPowerText),
                },
                made.classTraitList.owner,
                Skin.Button("", Tone.Blue, made.OnOpenMoreDetails, Skin.AtRight(24, 118, 96, 92), 46, "sign-info"),
                Turn("sign-back", Anchor.MiddleLeft, 24, made.OnPreviousUnitButtonClick),
                Turn("sign-next", Anchor.MiddleRight, -24, made.OnNextUnitButtonClick),
                made.gearsBlock.owner,
                made.frontUnitViewer,
            },
            new SceneObject(
                "Page",
                new RectTransform
                {
                    anchorMin = new(1, 0),
                    anchorMax = new(1, 1),
                    offsetMin = new(-page - 24, 20),
                    offsetMax = new(-24, -112),
                },
                new Piece("panel-page")
            )
            {
                // The shares rise in steps of 0.15, which spreads additional height over the page:
                // 200 more give 40 above the first part, 30 in each gap and 40 below the last.
                // Level and introduction are in one part because they take the same place in turn.
                Part(0.2f, made.levelBlock.owner, new("Introduction", Skin.At(60, 54, 608, 196), made.introduction)),
                Part(0.35f, Line(266)),
                Part(0.5f, made.evolutionBlock.owner),
                Part(0.65f, Line(400)),
                Part(
                    0.8f,
                    Title("UNIT_SKILLS", Skin.At(48, 430, 360, 60)),
                    Skin.Button("UNIT_ALL_SKILLS", Tone.Blue, made.OnOpenSkillList, Skin.At(470, 414, 210, 88), 34),
                    made.skills.owner
                ),
            },
        };
    }

    /// A button for the previous or the next hero.
    static SceneObject Turn(string sign, Anchor side, float x, Action press) =>
        Skin.Button("", Tone.Blue, press, RectTransform.At(side, x, -18, 96, 96), 52, sign);

    /// A part of the page. In high windows this share of the additional height lies above it.
    static SceneObject Part(float above, params ReadOnlySpan<SceneObject> things)
    {
        // Both anchors are at the same height, so a part stays 768 high and only moves. On a page
        // 968 high, a share of 0.2 puts its top 0.2 * 200 = 40 below the top of the page; at 768
        // the parts all start at the top and overlap. That is why positions inside a part count
        // from the top of the page and not from the part before.
        var place = new RectTransform
        {
            anchorMin = new(0, 1 - above),
            anchorMax = new(1, 1 - above),
            offsetMin = new(0, (above - 1) * pageHeight),
            offsetMax = new(0, above * pageHeight),
        };
        return new SceneObject("Part", place).With(things);
    }

    /// <summary>
    /// Starts at 48 and is 632 wide, which leaves 48 at the right of the page too. It belongs
    /// inside a Part, whose top y counts from.
    /// </summary>
    static SceneObject Line(float y) =>
        new("Line", Skin.At(48, y, 632, 3), new Image { color = Color.Hex("#E6C48A"), raycastTarget = false });

    static SceneObject Title(string key, RectTransform rect)
    {
        // Made without words, because Skin.Text gets the key for them.
        var words = Skin.Print("", 38, align: HorizontalAlignment.Left);
        return Skin.Text(words, rect, key);
    }

    /// The mark of something that can be upgraded.
    internal static SceneObject Badge(RectTransform rect) =>
        Skin.Art("badge", rect)
            .With(new SceneObject("Mark", RectTransform.Fill(0, 0, 0, 3), new Label("!", 26) { horizontal = HorizontalAlignment.Center }));
}
