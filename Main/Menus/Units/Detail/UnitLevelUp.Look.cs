using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Units;

public sealed partial class UnitLevelUp
{
    /// "Level 104 > 105", and the button that is held.
    public static SceneObject Create(out UnitLevelUp block)
    {
        const float size = 50;
        var content = GameDataManager.Current;
        Label level = Skin.Print("", 64, wrap: false),
            next = Skin.Print("", 64, Skin.Gain, wrap: false),
            refusal = Skin.Sentence("", 26, align: HorizontalAlignment.Left, smallest: 20),
            label = Skin.Words("", size, wrap: false, smallest: 34);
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
                    new SceneObject(
                        "Word",
                        Skin.Middle(100, 44),
                        Skin.Print(TextProvider.GetText("UNIT_LEVEL"), 36, wrap: false, smallest: 24)
                    ),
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
        var badge = UnitDetail.Badge(RectTransform.At(Anchor.UpperRight, 12, 12, 44, 44));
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
            new SceneObject(nameof(ScreenPart.LevelUpButton), Skin.At(48, 122, 632, 124), look, button, multi, repeat)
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
}
