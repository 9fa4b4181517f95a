/*
 * Builds a row of four hero pictures once, in the constructor, and afterwards changes only their
 * opacity.
 */
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// Shows how many places of a team are taken.
public sealed class TeamNumberComponent : HeaderComponent
{
    readonly List<Piece> teamImages =
    [
        .. Enumerable.Range(0, 4).Select(_ => new Piece("menus/Heroes") { raycastTarget = false, preserveAspect = true }),
    ];

    public TeamNumberComponent()
    {
        type = HeaderEnum.TEAM_NUMBER;
        new SceneObject("Places", Skin.Middle(244, 60), new Row { spacing = 6 })
        {
            teamImages.Select(image => new SceneObject("Place", Skin.Middle(56, 56), image)),
        }.Add(this);
    }

    public void SetNumberTeam(int number)
    {
        // With number 2 the pictures 0 and 1 are opaque and 2 and 3 have an opacity of 0.3. Zero
        // or less dims all four, and more than four changes nothing further.
        foreach (var (i, place) in teamImages.Index())
            place.color = Color.White.WithAlpha(i < number ? 1 : 0.3f);
    }
}
