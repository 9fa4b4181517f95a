using System.Collections;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Shop;

/// One of ten wishes: a closed flower with a hero, or with pieces of one.
public sealed class UiFlowerItem : Component
{
    static readonly MenuSound soundClickOnFlower = SoundAssets.Sound("flower-tap");
    static readonly MenuSound soundOpenFlower = SoundAssets.Sound("flower-open");
    static readonly MenuSound transitionSound = SoundAssets.Sound("hero-transition");

    public required Lotus lotus;
    public required SceneObject heroPart;
    public required SceneObject shardPart;
    public required LoadedImage heroIcon;
    public required LoadedImage shardIcon;
    public required Label numberShards;
    public required UIRarity uiRarity;

    MenuMultipleGachaOpening menu = null!;
    ShardItemData item = null!;
    long number;
    Rarity rarity;
    bool itemIsSpawn;

    /// Whether somebody has touched it.
    public bool IsOpen { get; private set; }

    public bool HoldsHero => item is UnitItemData;
    public int HeroId => item.GetPlayableUnitData()?.internalId ?? -1;
    public bool IsLegendaryItem => rarity == Rarity.LEGENDARY;

    public void Init(MenuMultipleGachaOpening menu, ShardItemData item, long number, AssetReference? bud)
    {
        (this.menu, rarity) = (menu, item.Rarity);
        lotus.SetRarity(rarity);
        lotus.Grow(bud);
        uiRarity.Set(rarity);
        Hold(item, number);
    }

    void Hold(ShardItemData item, long number)
    {
        (this.item, this.number) = (item, number);
        (HoldsHero ? heroIcon : shardIcon).LoadIcon(item.iconRef);
        numberShards.text = TextProvider.BigNumbers(number);
    }

    /// Whichever flower of a hero is touched first, the hero comes before its pieces.
    public void SwapValues(UiFlowerItem other)
    {
        var (mine, count) = (item, number);
        Hold(other.item, other.number);
        other.Hold(mine, count);
    }

    public void OnPress()
    {
        if (IsOpen || menu.NewHeroScreenIsOpen)
            return;
        SoundManager.instance?.PlayMenuSound(soundClickOnFlower);
        IsOpen = true;
        if (!HoldsHero)
            menu.SwapWithUnitItem(this);
        menu.OpenFlower(this);
        if (HoldsHero)
        {
            menu.RemoveUnitFromDico(this);
            menu.SetNewHeroScreenOpen(true);
        }
        StartRoutine(Open());
    }

    IEnumerator Open()
    {
        while (!HoldsHero && menu.NewHeroScreenIsOpen)
            yield return null;
        yield return lotus.Open();
        SpawnItem();
    }

    void SpawnItem()
    {
        if (itemIsSpawn)
            return;
        itemIsSpawn = true;
        if (!HoldsHero)
            Show(shardPart);
        else if (menu.IsClosing || item.GetPlayableUnitData() is not { } hero)
            OnNewUnitclosed();
        else
        {
            SceneFieldManager
                .instance!.GetFadingTransition()
                ?.SetTransitionAnimation(AnimatedTransition.NEW_UNIT_TRANSITION, transitionSound);
            MenuLoader.instance!.OpenMenu(new NewUnitMenuData(hero, OnNewUnitclosed), Color.White);
        }
    }

    void OnNewUnitclosed()
    {
        if (!this.IsAlive())
            return;
        menu.SetNewHeroScreenOpen(false);
        Show(heroPart);
    }

    void Show(SceneObject part)
    {
        SoundManager.instance?.PlayMenuSound(soundOpenFlower);
        lotus.Reveal(part);
        menu.FlowerIsOpen();
    }

    public static SceneObject Create(out UiFlowerItem flower)
    {
        UiFlowerItem made = null!;
        var look = Lotus.Create(Skin.Middle(0, 0), out var lotus);
        var frame = new Piece("cell-common") { raycastTarget = false };
        var count = Skin.Words("", 42, wrap: false);
        SceneObject hero =
                new("Hero", Skin.Middle(136, 140))
                {
                    new SceneObject("Frame", RectTransform.Fill(), frame),
                    LoadedImage.Create(RectTransform.Fill(14, 14, 12, 16), out var face),
                },
            shard =
                new("Shards", Skin.Middle(136, 140))
                {
                    LoadedImage.Create(Skin.Middle(132, 132), out var pieces),
                    new SceneObject("Count", Skin.Middle(120, 50, 58, 42), count),
                };
        lotus.secret.With(hero, shard);
        hero.SetActive(false);
        shard.SetActive(false);
        made = new()
        {
            lotus = lotus,
            heroPart = hero,
            shardPart = shard,
            heroIcon = face,
            shardIcon = pieces,
            numberShards = count,
            uiRarity = new() { frame = frame },
        };
        flower = made;
        return new("Flower", Skin.Middle(0, 0), made) { look, Skin.Area("Touch", Skin.Middle(230, 220, 0, -60), () => made.OnPress()) };
    }
}
