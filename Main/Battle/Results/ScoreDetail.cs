/*
 * Explains an event score as a list of lines that the player can read. ScoreDetailData.Of works
 * back from the final score and its factors to the points of each part, and ScoreDetail draws one
 * row for each line. UiVictory opens the popup from the info button on a score reward.
 */
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Battle;

public sealed class ScoreDetailData(
    SceneType sceneType,
    List<(long Score, string Label)> details,
    long totalScore,
    AssetReference? icon = null
) : NavigationLayerData(sceneType, ScreenType.SCORE_DETAIL)
{
    public readonly List<(long Score, string Label)> details = details;
    public readonly long totalScore = totalScore;

    /// The picture of what the event counts.
    public readonly AssetReference? icon = icon;

    /// Splits a score into its parts: enemies, favoured heroes, boosts and speed.
    public static ScoreDetailData Of(long score, BattleResultData.Score parts, AssetReference? icon)
    {
        var lines = new List<(long, string)>();
        // Undoes the multipliers to get the points of the fight alone. Score 3600 with boost 1.5,
        // efficiency 0.5 and one hero factor of 0.5 gives 3600 / 1.5 / 2 = 1200.
        var loot = score / parts.globalBoost / (parts.Efficiency + parts.heroBonus.Sum(b => b.Factor) + 1);
        var rest = score;
        var basis = (long)(parts.enemiesPower / 100f);
        Add(basis, "SCORE_DETAIL_BASE", true);
        // The share that the boost added: 0.5 * 3600 / 1.5 = 1200 in the same example, which
        // leaves 2400 for the other lines. A boost of 1 gives 0 and no line.
        var boost = (long)((parts.globalBoost - 1) * score / parts.globalBoost);
        if (Add(boost, "SCORE_DETAILS_AD_BOOST"))
            rest -= boost;
        var ofHeroes = parts.heroBonus.ConvertAll(b => (Points: (long)MathF.Floor(loot * b.Factor), b.Key));
        // With an enemy power of 100000 the base is 1000 and the hero gets 600, so 800 remain. Of
        // these, 1200 - 1000 = 200 are the bonus and 600 belong to speed.
        var others = rest - basis - ofHeroes.Sum(b => b.Points);
        // What rounding leaves over belongs to speed, or to the victory where speed does not count.
        var bonus = parts.Efficiency > 0 ? (long)Math.Round(loot - basis, MidpointRounding.ToEven) : others;
        Add(bonus, "SCORE_DETAIL_BONUS");
        foreach (var (points, key) in ofHeroes)
            Add(points, key, true);
        // Taken as a remainder and not as loot times Efficiency, so that rounding ends up here.
        // Without speed it is 0 and the line is left out.
        Add(others - bonus, "EFFICIENCY_BONUS");
        return new(SceneType.BATTLE, lines, score, icon);

        // Returns whether a line was added. Lines marked as always appear even with 0 points.
        bool Add(long points, string key, bool always = false)
        {
            if (points <= 0 && !always)
                return false;
            lines.Add((points, TextProvider.GetText(key)));
            return true;
        }
    }
}

/// Lists the parts of an event score.
public sealed class ScoreDetail : BasePopup
{
    readonly LoadedImage icon = LoadedImage.Create(Skin.Middle(126, 126));
    readonly Label score = Skin.Print("", 88, wrap: false);
    readonly SceneObject container = new(
        "Lines",
        RectTransform.Fill(40, 40, 170, 32),
        new Column { spacing = 10, childAlignment = Anchor.UpperCenter }
    );
    readonly SceneObject paper;

    ScoreDetail() =>
        paper = Skin.Window("Window", Skin.Middle(700, 690, 0, -5), closes: true, look: "panel-paper")
            .With(
                new SceneObject("Total", Skin.At(40, 34, 620, 104), new Row { spacing = 12, childAlignment = Anchor.MiddleCenter })
                {
                    icon.owner,
                    new SceneObject("Score", Skin.Middle(200, 96), score),
                },
                container
            );

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        var record = (ScoreDetailData)navigationData;
        icon.LoadIcon(record.icon);
        score.text = record.totalScore.ToString();
        // There may be many favoured heroes.
        var height = Math.Min(70, 488f / record.details.Count - 10);
        // Up to six lines are 70 high, and six make the paper 672 high. From seven on the rows
        // shrink to share 488, so the paper stays at 680.
        paper.rect!.sizeDelta = new(700, 192 + record.details.Count * (height + 10));
        foreach (var (i, (points, label)) in record.details.Index())
        {
            // The first line is the base; the others are gains on top of it and get their colour.
            Label title = Skin.Sentence(label, 32, Skin.Ink, 20, HorizontalAlignment.Left),
                number = Skin.Print(points.ToString(), 38, i == 0 ? Skin.Ink : Skin.Gain, align: HorizontalAlignment.Right);
            container.Add(
                new SceneObject("Line", Skin.Middle(620, height), new Piece("panel-inset") { raycastTarget = false })
                {
                    new SceneObject("Title", RectTransform.Fill(30, 190), title),
                    new SceneObject("Score", RectTransform.Fill(430, 30), number),
                }
            );
        }
    }

    [Template("popup/SCORE_DETAIL")]
    static SceneObject Create()
    {
        var popup = new ScoreDetail();
        return new("ScoreDetail", RectTransform.Fill(), popup) { popup.paper };
    }
}
