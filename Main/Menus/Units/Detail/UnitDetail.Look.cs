using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Units;

public sealed partial class UnitDetail
{
    /// The page with everything that grows, at the right.
    const float page = 728;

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
        Label name = Skin.Words("", 58),
            power = Skin.Words("", 44);
        (name.wrap, name.smallestSize, power.wrap, power.smallestSize) = (false, 34, false, 30);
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
            Skin.Art("glow", Skin.Middle(700, 700, 0, -10)),
            Skin.Art("podium", Skin.Middle(540, 160, 0, 196)),
            back,
            figure,
            front,
            face,
            new SceneObject("Name", Skin.At(152, 112, 560, 70), new Row { spacing = 22 })
            {
                new SceneObject("Words", Skin.Middle(300, 64), name),
                Skin.Art("stats/Power", Skin.Middle(60, 60), new LayoutElement { min = new(60) }),
                new SceneObject("Power", Skin.Middle(100, 56), power, powerStat),
            },
            ClassTraitList.Create(Skin.At(152, 182, 560, 50), 46, true, out var signs),
            Skin.Button("", Tone.Blue, () => made.OnOpenMoreDetails(), Skin.AtRight(24, 118, 96, 92), 46, "sign-info"),
            Skin.Button(
                "",
                Tone.Blue,
                () => made.OnPreviousUnitButtonClick(),
                RectTransform.At(Anchor.MiddleLeft, 24, -18, 96, 96),
                52,
                "sign-back"
            ),
            Skin.Button(
                "",
                Tone.Blue,
                () => made.OnNextUnitButtonClick(),
                RectTransform.At(Anchor.MiddleRight, -24, -18, 96, 96),
                52,
                "sign-next"
            ),
        };
        var gears = UnitGearsDetails.Create(Skin.AtBottom(24, 20, 800, 152));
        stage.Add(gears.owner);

        var skills = new SceneObject("Skills", Skin.At(44, 516, 640, 222), new Row { childAlignment = Anchor.UpperLeft });
        var grow = Levels(out var levels);
        var introduction = Skin.Sentence("", 32);
        introduction.smallestSize = 22;
        var stars = Stars(() => made.OnStarLevelUpButtonClick(), out var evolution);
        var paper = new SceneObject("Page", RectTransform.At(Anchor.MiddleRight, -24, -46, page, 768), new Piece("panel-page"))
        {
            grow,
            new SceneObject("Introduction", Skin.At(60, 54, 608, 196), introduction),
            Line(266),
            stars,
            Line(400),
            Title("UNIT_SKILLS", Skin.At(48, 430, 360, 60)),
            Skin.Button("UNIT_ALL_SKILLS", Tone.Blue, () => made.OnOpenSkillList(), Skin.At(470, 414, 210, 88), 34),
            skills,
        };
        made = new()
        {
            skillsContainer = skills,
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

    static SceneObject Line(float y) =>
        new("Line", Skin.At(48, y, 632, 3), new Image { color = Color.Hex("#E6C48A"), raycastTarget = false });

    static SceneObject Title(string key, RectTransform rect)
    {
        var words = Skin.Print("", 38);
        words.horizontal = HorizontalAlignment.Left;
        return Skin.Text(words, rect, key);
    }

    /// "Level 104 > 105", and the button that is held.
    static SceneObject Levels(out UnitLevelUp block)
    {
        const float size = 50;
        var content = GameDataManager.Current;
        Label level = Skin.Print("", 64),
            next = Skin.Print("", 64, Skin.Gain),
            refusal = Skin.Sentence("", 26),
            label = Skin.Words("", size);
        (level.wrap, next.wrap, label.wrap, label.smallestSize, refusal.horizontal, refusal.smallestSize) = (
            false,
            false,
            false,
            34,
            HorizontalAlignment.Left,
            20
        );
        var levelStat = ModifiedStat.Of(level, Color.Hex("#2B7FC4"));
        var arrow = Skin.Art("sign-next", Skin.Middle(44, 44));
        arrow.Get<Piece>()!.color = Skin.Brown;
        SceneObject nextLevel =
                new("Next", Skin.Middle(240, 70), new Row { spacing = 18 })
                {
                    arrow,
                    new SceneObject("Number", Skin.Middle(120, 70), next),
                },
            row =
                new("Now", Skin.At(48, 42, 400, 74), new Row { spacing = 26 })
                {
                    new SceneObject("Word", Skin.Middle(100, 44), Skin.Print(TextProvider.GetText("UNIT_LEVEL"), 36)),
                    new SceneObject("Number", Skin.Middle(120, 70), level, levelStat),
                    nextLevel,
                };
        List<UICost> prices =
        [
            UICost.Create(34, content?.GetCurrencyItemData(CurrencyEnum.MILK)),
            UICost.Create(34, content?.GetCurrencyItemData(CurrencyEnum.GOLD)),
        ];
        var costs = new UICostList { uiCosts = prices };
        var materials = new SceneObject(
            "Price",
            Skin.Middle(200, 80),
            new Piece("panel-glass") { raycastTarget = false },
            new Row { spacing = 14, padding = new(16, 22, 8, 10) },
            costs
        )
        {
            prices.Select(p => p.owner),
        };
        var (look, button, repeat) = (new Piece("button-green"), new Button(), new RepeatButton());
        var multi = new MultiStateButton { button = button };
        var badge = Badge(RectTransform.At(Anchor.UpperRight, 12, 12, 44, 44));
        void Dress(Tone tone) => Skin.Dress(button, look, tone);
        block = new()
        {
            unitLevelText = levelStat,
            unitNextLevelText = next,
            starsRequiredText = refusal,
            buttonText = label,
            nextLevel = nextLevel,
            materials = materials,
            levelUpButtonBadge = badge,
            levelUpButton = repeat,
            costs = costs,
            multiState = multi,
            states =
            [
                new() { changes = () => Dress(Tone.Green) },
                new() { changes = () => Dress(Tone.Off) },
                new() { changes = () => Dress(Tone.Off) },
            ],
        };
        return new("Level", RectTransform.Fill(), block)
        {
            row,
            new SceneObject("Refusal", Skin.At(330, 36, 350, 84), refusal),
            new SceneObject("Level up", Skin.At(48, 122, 632, 124), look, button, multi, repeat)
            {
                new SceneObject("Face", RectTransform.Fill(24, 24, 0, 10), new Row { spacing = 30, childAlignment = Anchor.MiddleCenter })
                {
                    new SceneObject("Label", Skin.Middle(300, 70), label),
                    materials,
                },
                badge,
            },
        };
    }

    /// Stars, shards, and what can be done with them.
    static SceneObject Stars(Action press, out UnitEvolution block)
    {
        var row = UIStarContainer.Create(Skin.At(44, 311, 216, 46), 46, out var stars);
        var shards = ShardProgressBar.Create(Skin.At(296, 316, 200, 40), stars, out var gauge);
        var label = Skin.Words("", 38);
        (label.wrap, label.smallestSize) = (false, 24);
        var (look, button, group) = (new Piece("button-blue"), new Button(), new CanvasGroup());
        var multi = new MultiStateButton { button = button };
        var badge = Badge(RectTransform.At(Anchor.UpperRight, 10, 10, 44, 44));
        var place = new SceneObject("Button", Skin.At(520, 286, 160, 96), look, button, multi)
        {
            new SceneObject("Label", RectTransform.Fill(14, 14, 0, 10), label),
            badge,
        };
        MultiStateButton.ButtonState Look(Tone tone, bool shown = true) =>
            new()
            {
                changes = () =>
                {
                    place.SetActive(shown);
                    shards.rect!.sizeDelta = new(shown ? 200 : 376, 40);
                    Skin.Dress(button, look, tone);
                },
                onClick = press,
                sound = GenericButtonSfxEnum.Action,
            };
        block = new()
        {
            starContainer = stars,
            shardProgressBar = gauge,
            upgradeButtonBadge = badge,
            upgradeButtonText = label,
            multiState = multi,
            gauge = group,
            states = [Look(Tone.Blue, FindShortcutData.IsPossible), Look(Tone.Green), Look(Tone.Green), Look(Tone.Off)],
        };
        return new("Growth", RectTransform.Fill(), block)
        {
            row,
            new SceneObject("Gauge", RectTransform.Fill(), group) { shards, place },
        };
    }

    static SceneObject Badge(RectTransform rect) =>
        Skin.Art("badge", rect)
            .With(new SceneObject("Mark", RectTransform.Fill(0, 0, 0, 3), new Label("!", 26) { horizontal = HorizontalAlignment.Center }));
}
