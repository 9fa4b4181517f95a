/*
 * Lets the player choose a quantity, crushes it and plays the result. OnCrushButton goes to
 * StartCrush directly or through the confirmation popup; CrushNetworkHelper then sends the request
 * and takes the loot before it calls back. The callback starts PlayCrushAnimation, which flies
 * particles to the header, raises the currencies shown there and closes the popup. The slider, the
 * result and the request share the field quantity.
 */
using System.Collections;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Crusher;

/// Chooses how many items to crush. Input is blocked during the animation.
public sealed partial class CrushMachinePopup : CrushMachineBasePopup
{
    const float timeBeforeAppearParticle = 0.6f;
    const float timeAfterParticle = 1;

    /// <summary>
    /// Stays null until the product's picture has loaded, or if it has none.
    /// </summary>
    ParticleToHeader? particleToHeader;
    /// <summary>
    /// Set when the animation starts and cleared after Close, so that the player can neither crush
    /// again nor close the popup in between.
    /// </summary>
    bool crushing;

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        // Runs from 0 to the whole stock, which the base Init has just put in quantity, and starts
        // at the top.
        slider.Init(0, quantity, quantity);
        slider.AddOnValueChangedCallback(OnSliderChange);
        if (selectedItem.conversion.item is { iconRef.Key: { Length: > 0 } picture } dust)
            Pieces.Get(picture, owner, sprite => particleToHeader = ParticleToHeader.Handful(dust, sprite));
    }

    public void OnSliderChange(float value)
    {
        // The cast drops any fraction: 3.9 becomes 3.
        quantity = (long)value;
        crushResult.InitAmount(ResultQuantity);
        costButton.Interactable = quantity > 0;
    }

    public override bool CanClickToClose() => !crushing && base.CanClickToClose();

    public void OnCrushButton()
    {
        if (crushing || isClosing || quantity <= 0 || costButton.CurrentState == CostButton.State.CAN_NOT_BUY)
            return;
        if (UserHelper.IsCrushConfirmPopupEnabled())
            Navigation.OpenPopup(new CrushMachineConfirmNavigationData(selectedItem, quantity, StartCrush));
        else
            StartCrush();
    }

    void StartCrush() =>
        CrushNetworkHelper.Crush(
            selectedItem.internalId,
            quantity,
            response =>
            {
                // The loot has been taken by now, so a closed popup misses only the animation.
                if (!this.IsAlive())
                    return;
                crushing = true;
                // Lets the menu underneath show the reduced stock, if it is the current one.
                Navigation.GetCurrentMenu<MenuCrushMachine>()?.ForceRefresh();
                StartRoutine(PlayCrushAnimation(response));
            },
            "CRUSH_MACHINE_ERROR",
            "Crush_Transaction"
        );

    IEnumerator PlayCrushAnimation(ShopResponse response)
    {
        SoundAssets.Play("crush");
        foreach (var part in skeletonAnimations)
            part.Play("crush", then: () => part.Play("idle", true));
        raycastBlock.Active = true;
        yield return Wait.Seconds(timeBeforeAppearParticle);
        // Only the product itself flies. With no particles ready the id to compare is null, so no
        // loot matches and the body is skipped.
        foreach (var loot in (response.loots ?? []).Where(l => l.instanceId == particleToHeader?.itemId))
            ParticleMenuCreator.CreateParticle(
                particleToHeader!.particlesToSpawn,
                loot.instanceId,
                Header.instance!.owner,
                crushResult.icon!.owner.position
            );
        // Gives the particles a second to fly, so the header's numbers rise 1.6 seconds after the
        // start.
        yield return Wait.Seconds(timeAfterParticle);
        Header.instance?.IncrementCurrencies();
        SoundAssets.Play("dust");
        Close();
        crushing = false;
    }

    /// <summary>
    /// The clips set the timing: at their named moments the item vanishes and the dust becomes
    /// visible.
    /// </summary>
    void OnSkeletonEvent(TrackEntry entry, ClipEvent moment)
    {
        if (moment.name == "item_crush")
            crushedItem.owner.Active = false;
        else if (moment.name == "appear_dust")
            dust.color = Color.White;
    }
}
