using System.Collections;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Shop;

/// Reveals a single draw: a new hero, or shards that fill the gauge of a hero. The words about the hero stay until a tap.
public sealed partial class MenuItemOpening : MenuGachaBase
{
    /// In seconds. A tap ends it.
    const float longestReading = 12;

    Routine? opening;
    int lootIdx;
    bool newUnitMenuDisplayed;
    bool hadOneValidItem;
    bool soundFrogPlayed;
    bool isRead;

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        shardProgressBar.Init();
        lotus.Grow(navData.skin?.flower);
        Play(itemAppearSound);
        opening = StartRoutine(OpenNextLoot());
    }

    /// A menu that covers this one stops its routines. The remaining rewards are opened when it is visible again.
    protected override void OnEnable()
    {
        base.OnEnable();
        if (opening != null && !newUnitMenuDisplayed)
            opening = StartRoutine(OpenNextLoot());
    }

    /// Rewards that are neither heroes nor shards appear only in the list at the end.
    IEnumerator OpenNextLoot()
    {
        while (SceneFieldManager.instance.IsFadingInOrActive)
            yield return null;
        while (lootIdx < result.shownLoots.Count)
        {
            var loot = result.shownLoots[lootIdx++];
            if ((loot.item as ShardItemData)?.GetPlayableUnitData() is not { } found)
                continue;
            hadOneValidItem = true;
            yield return PlayOpening(loot, found);
            if (newUnitMenuDisplayed)
                yield break;
        }
        if (!hadOneValidItem)
            yield return null;
        OnAllItemOpened();
    }

    IEnumerator PlayOpening(LongReward loot, PlayableUnitData found)
    {
        lotus.SetRarity(found.rarity);
        frog.Play("Action B", then: () => frog.Play("Idle", true));
        yield return Wait.RealSeconds(0.35f);
        PlaySoundOpen();
        yield return lotus.Open();
        if (loot.item is UnitItemData)
            OnScreenFull(found);
        else
        {
            ShowShards(loot, found);
            isRead = false;
            Delay(() => next.Active = !isRead, 2);
            for (var end = Clock.Real + longestReading; !isRead && Clock.Real < end; )
                yield return null;
            next.Active = false;
        }
    }

    void PlaySoundOpen()
    {
        if (!soundFrogPlayed)
            Play(itemOpeningSound);
        soundFrogPlayed = true;
    }

    void ShowShards(LongReward loot, PlayableUnitData found)
    {
        unitName.text = found.GetNameLoca();
        unitSentence.text = found.GetDescriptionLoca();
        shardCount.text = TextProvider.BigNumbers(loot.quantity);
        shardIcon.LoadIcon(loot.item.iconRef);
        frame.Name = UIRarity.FrameOf(found.rarity);
        lotus.Reveal(unitViewer.Viewer!.owner);
        unitViewer.Init(found, null, 1, found.unitDetailScaleModifier, 1, true);
        page.Active = true;
        _ = new Tween(this, 0, 1, 0.26f, share => page.localScale = new(0.8f + 0.2f * share)) { ease = Ease.OutBack, unscaled = true };
        shardProgressBar.UpdateDisplay(found, true, loot.quantity);
        SoundAssets.Play("gauge-fill");
    }

    /// A new hero is introduced by a screen of its own.
    void OnScreenFull(PlayableUnitData found)
    {
        newUnitMenuDisplayed = true;
        SceneFieldManager.instance.GetFadingTransition()?.SetTransitionAnimation(AnimatedTransition.NEW_UNIT_TRANSITION, transitionSound);
        Play(newUnitSound);
        Navigation.OpenMenu(new NewUnitMenuData(found, OnNewUnitClosed), Color.White);
    }

    void OnNewUnitClosed()
    {
        if (!this.IsAlive())
            return;
        blackMask.Active = true;
        StartRoutine(Leave());
    }

    /// The transition of the other screen has to end first.
    IEnumerator Leave()
    {
        yield return null;
        OnAllItemOpened();
    }

    /// The list of rewards opens over the shop after a new hero, otherwise over the pond.
    void OnAllItemOpened()
    {
        if (newUnitMenuDisplayed)
            Navigation.NavigationGoBack();
        else
            OpenResult(Navigation.NavigationGoBack);
    }

    public override void BeforeDestroyed()
    {
        if (newUnitMenuDisplayed)
            OpenResult();
        base.BeforeDestroyed();
    }

    public override void Back() { }
}
