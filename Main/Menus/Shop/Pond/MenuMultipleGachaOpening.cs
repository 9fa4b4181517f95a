using System.Collections;
using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Shop;

/// Reveals several draws: each lies in a closed flower. The player opens them one by one, or all at once.
public sealed partial class MenuMultipleGachaOpening : MenuGachaBase
{
    /// Seconds until the frog begins to open them all.
    const float timeBeforeLaunchOpenAll = 0.5f;

    /// Seconds between two flowers.
    const float timeBetweenEach = 0.28f;

    /// Seconds until the frog may fidget.
    const float fidgeting = 5;

    /// By place.
    UiFlowerItem?[] uiFlowerItemsNotOpen = [];

    /// Still closed, in the order of the draws.
    readonly List<UiFlowerItem> uiFlowerItems = [];

    /// By hero: the closed flower that holds the whole hero, not shards.
    readonly Dictionary<int, UiFlowerItem> unitDisplayed = [];
    BellagioSequence? sequence;
    Routine? openAllRoutine;
    int numberFlowerToOpen;
    bool openAllLaunch;

    public bool NewHeroScreenIsOpen { get; private set; }
    public bool IsClosing { get; private set; }

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        headers.Add(new(navData.currencyToDisplay, HeaderSide.RIGHT));
        uiFlowerItemsNotOpen = new UiFlowerItem?[gacha10Placements.Length];
        var free = Enumerable.Range(0, gacha10Placements.Length).ToList();
        foreach (var loot in navData.loots)
            if (GameDataManager.Current!.GetItemDataList().GetValueOrDefault(loot.instanceId) is not { } item)
                Log.Error($"No unit item found for loot id: {loot.instanceId}");
            else if (item is ShardItemData piece && free.Count > 0)
            {
                var place = free[Dice.Any.Below(free.Count)];
                free.Remove(place);
                Plant(piece, loot.quantity, place);
            }
        Play(itemOpeningSound);
        Repeat(Fidget, fidgeting, fidgeting);
    }

    void Plant(ShardItemData item, long number, int place)
    {
        var flower = new UiFlowerItem(this, item, number, navData.skin?.flower);
        gacha10Placements[place].Add(flower.owner);
        if (flower.HoldsHero)
            unitDisplayed.TryAdd(flower.HeroId, flower);
        uiFlowerItems.Add(flower);
        uiFlowerItemsNotOpen[place] = flower;
        numberFlowerToOpen++;
    }

    void Fidget()
    {
        if (Dice.Any.Share() < 0.3f)
            Conjure("Idle Variant");
    }

    /// No fidget cuts it off.
    void Conjure(string clip)
    {
        Cancel(Fidget);
        frog.Play(clip, then: () =>
        {
            frog.Play("Idle", true);
            Repeat(Fidget, fidgeting, fidgeting);
        });
    }

    public void SwapWithUnitItem(UiFlowerItem flower)
    {
        if (unitDisplayed.Remove(flower.HeroId, out var whole))
            flower.SwapValues(whole);
    }

    public void RemoveUnitFromDico(UiFlowerItem flower)
    {
        if (unitDisplayed.GetValueOrDefault(flower.HeroId) == flower)
            unitDisplayed.Remove(flower.HeroId);
    }

    /// While a new hero is introduced the other flowers wait.
    public void SetNewHeroScreenOpen(bool isOpen)
    {
        NewHeroScreenIsOpen = isOpen;
        canBack = !isOpen;
    }

    public void OpenFlower(UiFlowerItem flower)
    {
        uiFlowerItems.Remove(flower);
        if (uiFlowerItems.Count > 0)
        {
            // The keys go on at the nearest one that is still closed.
            if (Focus.Current == flower.touch)
                Focus.Set(uiFlowerItems.MinBy(f => Vector3.Distance(f.owner.position, flower.owner.position))!.touch);
            if (!flower.IsLegendaryItem)
                return;
            Conjure("Flourish");
            Play(itemLegendaryOpeningSound);
            return;
        }
        buttonOpenAll.Active = false;
        Conjure("Flourish");
        Play(allOpenedSound);
    }

    /// Called when a flower has shown its reward.
    public void FlowerIsOpen()
    {
        if (--numberFlowerToOpen == 0)
        {
            backgroundClose.Active = true;
            Focus.Set(backgroundClose.Get<Button>());
        }
        openAllRoutine?.Stop();
        if (openAllLaunch)
            openAllRoutine = StartRoutine(OpenAllFlowers(0));
    }

    public void OpenAll()
    {
        if (openAllLaunch)
            return;
        Conjure("Action B");
        Delay(() => buttonOpenAll.Active = false, 0.4f);
        openAllRoutine = StartRoutine(OpenAllFlowers(timeBeforeLaunchOpenAll));
        Play(openAllSound);
    }

    IEnumerator OpenAllFlowers(float delay)
    {
        openAllLaunch = true;
        yield return Wait.Seconds(delay);
        sequence ??= sequencePlacementOpen[Dice.Any.Below(sequencePlacementOpen.Length)];
        foreach (var place in sequence.Places(uiFlowerItemsNotOpen.Length))
        {
            if (uiFlowerItemsNotOpen[place] is not { IsOpen: false } flower)
                continue;
            flower.OnPress();
            yield return Wait.Seconds(timeBetweenEach);
        }
    }

    /// Called when the frog is touched. The last flower of the list opens only when it is the only one left.
    public void OpenRandomFlower()
    {
        if (uiFlowerItems.Count == 0)
            return;
        uiFlowerItems[Dice.Any.Below(Math.Max(1, uiFlowerItems.Count - 1))].OnPress();
        Conjure("Action B");
        Play(randomOpenSound);
    }

    public static void CloseMenu() => Navigation.NavigationGoBack();

    public override void BeforeDestroyed()
    {
        IsClosing = true;
        openAllRoutine?.Stop();
        OpenResult();
        base.BeforeDestroyed();
    }
}

/// The order in which all flowers open: once round the pond, or from two places in opposite directions.
public sealed record BellagioSequence(int clockwisePositionToStart, int counterClockwisePositionToStart = -1, bool clockwise = true)
{
    public IEnumerable<int> Places(int count)
    {
        var isDouble = counterClockwisePositionToStart >= 0;
        for (var i = 0; i < count; i++)
        {
            var step = isDouble ? i / 2 : i;
            yield return isDouble && i % 2 == 1
                ? Wrap(counterClockwisePositionToStart - step)
                : Wrap(clockwisePositionToStart + (clockwise ? step : -step));
        }

        int Wrap(int place) => (place % count + count) % count;
    }
}
