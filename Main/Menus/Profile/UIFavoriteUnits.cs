using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Profile;

/// The heroes that have fought most.
public sealed class UIFavoriteUnits : Component
{
    readonly SceneObject container = new("Heroes", RectTransform.Fill(), new Row { childAlignment = Anchor.MiddleCenter });
    List<(int Hero, int Star, long Power, int Battles)> shown = [];
    public readonly Label teamPower = Skin.Words("", 32, wrap: false);

    public UIFavoriteUnits() => new SceneObject("Favourites", RectTransform.Fill()) { container }.Add(this);

    public void Init(IEnumerable<PlayableUnitConfig> units)
    {
        var best = UnitManager
            .Sort([UnitSortingOrders.ORDER_BY_BATTLE_COUNT, UnitSortingOrders.ORDER_BY_POWER_DESCENDING], [.. units])
            .Take(GameConstants.maxUnitsPerTeam)
            .ToList();
        teamPower.text = TextProvider.BigNumbers(UnitStatsHelpers.ComputePlayerTeamPower(best));
        var now = best.ConvertAll(h => (h.unitData!.internalId, h.star, (long)h.GetPower(), h.battleCount));
        if (now.SequenceEqual(shown))
            return;
        shown = now;
        foreach (var old in container.Children.ToArray())
            old.Destroy();
        foreach (var hero in best)
        {
            var place = new FavoriteUnit();
            container.Add(place.owner);
            place.Init(hero);
        }
    }
}

/// A hero with stars, power and number of battles.
public sealed class FavoriteUnit : Component
{
    readonly UnitViewerSimple unit = new();
    readonly UIStarContainer stars;
    readonly Label power = Skin.Words("", 26, wrap: false, align: HorizontalAlignment.Left);
    readonly Label count = Skin.Words("", 26, wrap: false, align: HorizontalAlignment.Left);

    public FavoriteUnit() =>
        new SceneObject("Hero", Skin.Middle(240, 334))
        {
            UnitViewerImage.Create(Skin.At(8, 8, 224, 250), out unit.viewer),
            UIStarContainer.Create(Skin.At(0, 258, 240, 36), 34, out stars),
            Skin.Art("stats/Power", Skin.At(14, 294, 34, 34)),
            new SceneObject("Power", Skin.At(50, 292, 80, 38), power),
            Skin.Art("menus/Battle", Skin.At(130, 294, 32, 32)),
            new SceneObject("Battles", Skin.At(166, 292, 74, 38), count),
        }.Add(this);

    public void Init(PlayableUnitConfig hero)
    {
        unit.Init(hero.unitData!, hero, 1, Math.Min(1, hero.unitData!.teamViewerScaleModifier), 0, false);
        stars.Init();
        stars.SetStarLevel(hero.star);
        (power.text, count.text) = (TextProvider.BigNumbers(hero.GetPower()), $"{hero.battleCount}");
    }
}
