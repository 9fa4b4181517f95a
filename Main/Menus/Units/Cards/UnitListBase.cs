using System.Collections;
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Units;

/// A scrolling list of hero cards. They are created hidden and appear one after the other.
public class UnitListBase<T>
    where T : UIUnit
{
    readonly List<T> units = [];

    public required ScrollView scroll;

    public required Func<T> template;

    /// Boosts for some of the heroes in this battle.
    public IBoostConfig? BoostConfig { get; set; }

    public int Count => units.Count;
    public T this[Index position] => units[position];
    public bool Scroll
    {
        set => scroll.Enabled = value;
    }
    public float ScrollValue
    {
        get => scroll.verticalNormalizedPosition;
        set => scroll.verticalNormalizedPosition = value;
    }
    public bool IsLoaded => units.TrueForAll(u => u.IsLoaded);

    public T Create(Func<T>? other = null)
    {
        var card = (other ?? template)();
        scroll.content.owner.Add(card.owner);
        units.Add(card);
        return card;
    }

    public void Clear()
    {
        foreach (var card in units)
            card.owner.Destroy();
        units.Clear();
    }

    /// Without a wait all cards appear at once. Stop this routine before rebuilding the list.
    public IEnumerator ShowUnitItems(bool fade, float wait)
    {
        for (var i = 0; i < units.Count; i++)
        {
            units[i].Show(fade);
            if (wait > 0)
                yield return Wait.Seconds(wait);
        }
        yield return null;
        Layout.Rebuild(scroll.content);
    }

    /// Scrolls to the card, because the player cannot scroll during a lesson.
    public Button? GetUnitButton(PlayableUnitData unitData)
    {
        if (units.Find(u => ReferenceEquals(u.UnitData, unitData)) is not { } card)
            return null;
        scroll.CenterOn(card.owner.rect!);
        return card.Get<Button>();
    }

    public T? GetUnitItem(PlayableUnitConfig config) => units.Find(u => ReferenceEquals(u.UnitConfig, config));

    /// Scrolls only if the cards do not fit.
    public void SetScrollIfStickOut(float delta) => Scroll = scroll.content.Size.X + delta > scroll.owner.rect!.Size.X;
}

public sealed class UnitItemList : UnitListBase<UnitItem>;

public sealed class UnitMiniItemList : UnitListBase<UnitMiniItem>;
