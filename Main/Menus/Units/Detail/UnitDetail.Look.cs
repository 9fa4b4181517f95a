using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Units;

public sealed partial class UnitDetail
{
    /// The page with everything that grows, at the right.
    const float page = 728,
        pageHeight = 768,
        skillsWidth = 640;

    [Template("menu/UNIT_DETAIL")]
    static SceneObject Create()
    {
        UnitDetail made = null!;
        var landscape = SceneryImage.Create(out var bg);
        bg.lift = -60;
        bg.Load(new("stages/road"));

        // The hero, with room for light behind and before.
        SceneObject back = new("Behind", Skin.Middle(0, 0, 0, 226)),
            front = new("Before", Skin.Middle(0, 0, 0, 226));
        var figure = UnitViewerImage.Create(Skin.Middle(560, 500, 0, 18), out var viewer);
        Label name = Skin.Words("", 58, wrap: false, smallest: 34),
            power = Skin.Words("", 44, wrap: false, smallest: 30);
        var face = HeroFace.Create(Skin.At(28, 114, 112, 116), out var portrait);
        var powerStat = ModifiedStat.Of(power);
        var stage = new SceneObject(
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
            Skin.Art("rays", Skin.Middle(800, 800, 0, -10)),
            Skin.Art("warm-glow", Skin.Middle(700, 700, 0, -10)),
            Skin.Art("podium", Skin.Middle(540, 160, 0, 196)),
            back,
            figure,
            face,
            new SceneObject("Name", Skin.At(152, 112, 560, 70), new Row { spacing = 12 })
            {
                new SceneObject("Words", Skin.Middle(300, 64), name),
                Skin.Art("stats/Power", Skin.Middle(60, 60), new LayoutElement { min = new(60) }),
                new SceneObject("Power", Skin.Middle(100, 56), power, powerStat),
            },
            ClassTraitList.Create(Skin.At(152, 182, 560, 50), 46, true, out var signs),
            Skin.Button("", Tone.Blue, () => made.OnOpenMoreDetails(), Skin.AtRight(24, 118, 96, 92), 46, "sign-info"),
            Turn("sign-back", Anchor.MiddleLeft, 24, () => made.OnPreviousUnitButtonClick()),
            Turn("sign-next", Anchor.MiddleRight, -24, () => made.OnNextUnitButtonClick()),
        };
        var gears = UnitGearsDetails.Create(Skin.AtBottom(24, 20, 800, 152));
        stage.Add(gears.owner);
        stage.Add(front);

        var skills = Skin.Scroll(Skin.At(44, 516, skillsWidth, 222), true, new Row { childAlignment = Anchor.UpperLeft }, out var row);
        var grow = UnitLevelUp.Create(out var levels);
        var introduction = Skin.Sentence("", 32, smallest: 22);
        var stars = UnitEvolution.Create(() => made.OnStarLevelUpButtonClick(), out var evolution);
        var place = new RectTransform
        {
            anchorMin = new(1, 0),
            anchorMax = new(1, 1),
            offsetMin = new(-page - 24, 20),
            offsetMax = new(-24, -112),
        };
        var paper = new SceneObject("Page", place, new Piece("panel-page"))
        {
            Part(0.2f, grow, new("Introduction", Skin.At(60, 54, 608, 196), introduction)),
            Part(0.35f, Line(266)),
            Part(0.5f, stars),
            Part(0.65f, Line(400)),
            Part(
                0.8f,
                Title("UNIT_SKILLS", Skin.At(48, 430, 360, 60)),
                Skin.Button("UNIT_ALL_SKILLS", Tone.Blue, () => made.OnOpenSkillList(), Skin.At(470, 414, 210, 88), 34),
                skills
            ),
        };
        made = new()
        {
            skillsContainer = row.content.owner,
            frontUnitViewer = front,
            backgroundUnitViewer = back,
            unitPortrait = portrait,
            unitName = name,
            introduction = introduction,
            unitPowerText = powerStat,
            classTraitList = signs,
            unitViewer = new() { viewer = viewer },
            landscape = bg,
            levelBlock = levels,
            evolutionBlock = evolution,
            gearsBlock = gears,
        };
        return new("Hero", RectTransform.Fill(), made) { landscape, Skin.Art("vignette", RectTransform.Fill()), stage, paper };
    }

    /// To the hero before or after this one.
    static SceneObject Turn(string sign, Anchor side, float x, Action press) =>
        Skin.Button("", Tone.Blue, press, RectTransform.At(side, x, -18, 96, 96), 52, sign);

    /// What lies on the page, which in a high window is longer. That much of the added length lies above this part.
    static SceneObject Part(float above, params ReadOnlySpan<SceneObject> things)
    {
        var place = new RectTransform
        {
            anchorMin = new(0, 1 - above),
            anchorMax = new(1, 1 - above),
            offsetMin = new(0, (above - 1) * pageHeight),
            offsetMax = new(0, above * pageHeight),
        };
        return new SceneObject("Part", place).With(things);
    }

    static SceneObject Line(float y) =>
        new("Line", Skin.At(48, y, 632, 3), new Image { color = Color.Hex("#E6C48A"), raycastTarget = false });

    static SceneObject Title(string key, RectTransform rect)
    {
        var words = Skin.Print("", 38, align: HorizontalAlignment.Left);
        return Skin.Text(words, rect, key);
    }

    /// Something can be done here.
    internal static SceneObject Badge(RectTransform rect) =>
        Skin.Art("badge", rect)
            .With(new SceneObject("Mark", RectTransform.Fill(0, 0, 0, 3), new Label("!", 26) { horizontal = HorizontalAlignment.Center }));
}
