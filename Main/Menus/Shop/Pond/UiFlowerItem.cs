/*
 * Carries one flower from the touch to its shown reward and reports to the menu on the way.
 * OnPress marks it, may trade its shards for the whole hero, and starts Open, which waits for the
 * lotus and calls SpawnItem. Shards are shown at once, while a hero normally gets a screen of its
 * own first. Both ways end in Show, where the menu counts the flower as done. The menu's
 * NewHeroScreenIsOpen flag, raised in OnPress and lowered in OnNewUnitclosed, holds the other
 * flowers back meanwhile.
 */
using System.Collections;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Shop;

/// One of several draws: a closed flower with a hero or with shards.
public sealed class UiFlowerItem : Component
{
    readonly MenuSound soundClickOnFlower = SoundAssets.Sound("flower-tap");
    readonly MenuSound soundOpenFlower = SoundAssets.Sound("flower-open");
    readonly MenuSound transitionSound = SoundAssets.Sound("hero-transition");

    readonly Lotus lotus = new(Skin.Middle(0, 0));
    readonly LoadedImage heroIcon = LoadedImage.Create(RectTransform.Fill(14, 14, 12, 16));
    readonly LoadedImage shardIcon = LoadedImage.Create(Skin.Middle(132, 132));
    readonly Label numberShards = Skin.Words("", 42, wrap: false);
    readonly SceneObject heroPart;
    readonly SceneObject shardPart;

    public readonly Button touch;

    readonly MenuMultipleGachaOpening menu;
    /// <summary>
    /// Taken from the first item and not exchanged by SwapValues, so the lotus and the frame keep
    /// their look.
    /// </summary>
    readonly Rarity rarity;
    ShardItemData item;
    long number;
    bool itemIsSpawn;

    public UiFlowerItem(MenuMultipleGachaOpening menu, ShardItemData item, long number, AssetReference? bud)
    {
        this.menu = menu;
        this.item = item;
        rarity = item.Rarity;
        lotus.SetRarity(rarity);
        lotus.Grow(bud);
        heroPart = new SceneObject("Hero", Skin.Middle(136, 140))
        {
            new SceneObject("Frame", RectTransform.Fill(), new Piece(UIRarity.FrameOf(rarity)) { raycastTarget = false }),
            heroIcon.owner,
        }.Hidden();
        shardPart = new SceneObject("Shards", Skin.Middle(136, 140))
        {
            shardIcon.owner,
            new SceneObject("Count", Skin.Middle(120, 50, 58, 42), numberShards),
        }.Hidden();
        lotus.secret.With(heroPart, shardPart);
        touch = Skin.Area("Touch", Skin.Middle(230, 220, 0, -60), OnPress).Need<Button>();
        new SceneObject("Flower", Skin.Middle(0, 0)) { lotus.owner, touch.owner }.Add(this);
        Hold(item, number);
    }

    /// True as soon as it has been touched, before it has opened.
    public bool IsOpen { get; private set; }

    public bool HoldsHero => item is UnitItemData;
    public int HeroId => item.GetPlayableUnitData()?.internalId ?? -1;
    public bool IsLegendaryItem => rarity == Rarity.LEGENDARY;

    void Hold(ShardItemData item, long number)
    {
        // Set first, because HoldsHero reads it to pick the icon below.
        this.item = item;
        this.number = number;
        (HoldsHero ? heroIcon : shardIcon).LoadIcon(item.iconRef);
        numberShards.text = $"{number}";
    }

    /// Exchanges the rewards of two flowers, so that a hero appears before shards of the same hero.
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
        SoundManager.instance.PlayMenuSound(soundClickOnFlower);
        IsOpen = true;
        // If this flower holds 20 shards of a hero and another closed one holds that hero, they
        // trade. This one then holds the hero, which is why HoldsHero is asked again below.
        if (!HoldsHero)
            menu.SwapWithUnitItem(this);
        // Must come before the touch area is switched off: the menu moves the focus on if it is
        // still there.
        menu.OpenFlower(this);
        touch.owner.Active = false;
        if (HoldsHero)
        {
            menu.RemoveUnitFromDico(this);
            menu.SetNewHeroScreenOpen(true);
        }
        StartRoutine(Open());
    }

    IEnumerator Open()
    {
        // A hero's own flower must not wait: it raised the flag itself, and only its opening leads
        // to lowering it.
        while (!HoldsHero && menu.NewHeroScreenIsOpen)
            yield return null;
        yield return lotus.Open();
        SpawnItem();
    }

    void SpawnItem()
    {
        if (itemIsSpawn)
            return;
        // Show lowers the menu's count of flowers, so a second run would count this one twice.
        itemIsSpawn = true;
        if (!HoldsHero)
            Show(shardPart);
        else if (menu.IsClosing || item.GetPlayableUnitData() is not { } hero)
            OnNewUnitclosed();
        else
        {
            SceneFieldManager
                .instance.GetFadingTransition()
                ?.SetTransitionAnimation(AnimatedTransition.NEW_UNIT_TRANSITION, transitionSound);
            Navigation.OpenMenu(new NewUnitMenuData(hero, OnNewUnitclosed), Color.White);
        }
    }

    void OnNewUnitclosed()
    {
        if (!this.IsAlive())
            return;
        // Lowered before Show, because FlowerIsOpen may restart the opening of all flowers, and
        // OnPress refuses a touch while the flag is up.
        menu.SetNewHeroScreenOpen(false);
        Show(heroPart);
    }

    void Show(SceneObject part)
    {
        SoundManager.instance.PlayMenuSound(soundOpenFlower);
        lotus.Reveal(part);
        menu.FlowerIsOpen();
    }
}
