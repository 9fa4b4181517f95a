/*
 * Shows the heroes with the most battles as a row of cards, with the power of that team above all
 * else kept in step. Init sorts the given units by battle count and then by power, keeps as many
 * as one team holds, and rebuilds the cards only when a value behind them has changed. Each card
 * is a FavoriteUnit, which is constructed, attached to the container and then given its hero by
 * its own Init.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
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
        // The tuples compare by value and in order, so one more battle for one hero, or two heroes
        // changing places, rebuilds the whole row. A repeated call with equal values keeps the
        // existing cards.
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

/// A hero's card above the number of battles.
public sealed class FavoriteUnit : Component
{
    readonly UnitMiniItem unit = UnitMiniItem.Create(184);
    readonly Label count = Skin.Words("", 30, wrap: false, align: HorizontalAlignment.Left);

    public FavoriteUnit() =>
        new SceneObject("Hero", Skin.Middle(240, 334), new CanvasGroup { blocksRaycasts = false, interactable = false })
        {
            unit.owner,
            Skin.Art("menus/Battle", Skin.At(80, 284, 38, 38)),
            new SceneObject("Battles", Skin.At(124, 283, 90, 40), count),
        }.Add(this);

    public void Init(PlayableUnitConfig hero)
    {
        unit.Init(hero, false, null);
        count.text = $"{hero.battleCount}";
    }
}
