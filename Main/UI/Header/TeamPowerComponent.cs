/*
 * Compares the power of two sides in one panel. The constructor builds the panel around the two
 * labels and the glow, which live as long as the component, and SetPowerTeam then only rewrites
 * them, so it can be called as often as the team changes.
 */
using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.UI;

/// The power of the team and of the enemies, in the middle of the header. A press explains it.
public sealed class TeamPowerComponent : Component
{
    readonly Label allyPower = Skin.Words("", 46, wrap: false, smallest: 30);
    readonly Label enemyPower = Skin.Words("", 46, Color.Hex("#FF8DAF"), wrap: false, smallest: 30);

    /// Glows when the enemies are stronger.
    public readonly SceneObject warning = Skin.Art("warm-glow", Skin.At(344, -36, 160, 160));

    /// <summary>
    /// Add returns the component, so owner is the new Power object, and the explanation sits on the
    /// whole panel instead of on one label.
    /// </summary>
    public TeamPowerComponent() =>
        new SceneObject("Power", RectTransform.At(Anchor.UpperCenter, 0, -12, 480, 92), new Piece("panel-dusk"))
        {
            warning,
            Skin.Art("stats/Power", Skin.At(22, 10, 64, 64)),
            Skin.Art("stats/EnemyPower", Skin.At(394, 12, 60, 60)),
            new SceneObject("Ours", Skin.At(88, 12, 128, 60), allyPower),
            Skin.Text(Skin.Words("vs", 30), Skin.At(214, 16, 52, 56)),
            new SceneObject("Theirs", Skin.At(264, 12, 128, 60), enemyPower),
        }
            .Add(this)
            .owner.Add(new Explained("stats/Power", "UNIT_POWER", "EDIT_TEAM_POWER_TEXT"));

    public void SetPowerTeam(int ally, int enemy)
    {
        (allyPower.text, enemyPower.text) = (TextProvider.BigNumbers(ally), TextProvider.BigNumbers(enemy));
        // Equal powers do not warn: 500 against 500 hides the glow, 499 against 500 shows it.
        warning.Active = ally < enemy;
    }
}
