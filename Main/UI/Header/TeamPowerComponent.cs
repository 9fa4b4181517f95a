using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.UI;

/// Our power against theirs, in the middle of the bar.
public sealed class TeamPowerComponent : Component
{
    public required Label allyPower;
    public required Label enemyPower;

    /// Glows when they are stronger.
    public required SceneObject warning;

    public void SetPowerTeam(int ally, int enemy)
    {
        (allyPower.text, enemyPower.text) = (TextProvider.BigNumbers(ally), TextProvider.BigNumbers(enemy));
        warning.SetActive(ally < enemy);
    }
}
