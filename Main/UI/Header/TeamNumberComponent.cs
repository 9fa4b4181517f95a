using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// The places of a team, taken or free.
public sealed class TeamNumberComponent : HeaderComponent
{
    public required List<Piece> teamImages;

    public TeamNumberComponent() => type = HeaderEnum.TEAM_NUMBER;

    public void SetNumberTeam(int number)
    {
        foreach (var (i, place) in teamImages.Index())
            place.color = Color.White.WithAlpha(i < number ? 1 : 0.3f);
    }
}
