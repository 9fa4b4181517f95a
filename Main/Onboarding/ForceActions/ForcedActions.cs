/*
 * Translates the data of a step into the target of a forced action. TargetOf chooses the class;
 * UIForceAction then asks GetButton again and again for what to light up, and ForceActionValidated
 * whether the action is done or may be skipped. Buttons are therefore looked up anew as screens
 * change, and null means that there is no target at the moment. Some checks also act on the open
 * page or popup, so asking is not free of effects.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Shop;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Onboarding;

/// Finds a button by the name of its object.
class ForcedButton(string name, bool skipIfAbsent = false) : IActionStepData
{
    /// <summary>
    /// The last object found, kept so that the world is not searched on every call.
    /// </summary>
    SceneObject? found;

    public virtual Button? GetButton() => Find(name);

    protected Button? Find(string wanted)
    {
        // Searches again when the object is destroyed, inactive or has another name. The name
        // changes when ForcedUntilLevel moves on to its second button.
        if (!found.IsAlive() || found.name != wanted || !found.ActiveInHierarchy)
            found = World.Find(wanted);
        return found?.GetBelow<Button>();
    }

    /// <summary>
    /// For a plain button this does not mean that it was pressed. True lets UIForceAction give up a
    /// missing button after 1 second instead of 10.
    /// </summary>
    public virtual bool ForceActionValidated() => skipIfAbsent;

    public override string ToString() => name;
}

/// Ends when the hero has reached the level. The hero's page does not go beyond it.
sealed class ForcedLevelUp(FtueForceLevelUpStepData step) : ForcedButton(step.buttonName)
{
    /// <summary>
    /// Stays null without unit data or a config. The comparison with the target level is then
    /// false, so the level cannot end the action.
    /// </summary>
    readonly PlayableUnitConfig? hero = step.unitData == null ? null : UserInfo.Get().UnitManager.GetUnitConfig(step.unitData);

    public override bool ForceActionValidated()
    {
        // Set again on each check, so a page opened later gets the limit too.
        Navigation.GetCurrentMenu<UnitDetail>()?.SetLevelUpCeil(step.targetLevel);
        return hero?.GetLevel() >= step.targetLevel;
    }
}

/// Points at one button, and at another one when a hero has reached a level.
sealed class ForcedUntilLevel(FtueForceButtonCustomLevelUpStepData step) : ForcedButton(step.buttonName)
{
    /// <summary>
    /// With a required level of 5, a hero at level 4 gets the first button and one at level 5 the
    /// second. An empty second name keeps the first.
    /// </summary>
    public override Button? GetButton() =>
        step.secondArrowButtonName.Length > 0 && ForceActionValidated() ? Find(step.secondArrowButtonName) : base.GetButton();

    public override bool ForceActionValidated() =>
        step.unitToCheck != null
        && UserInfo.Get().UnitManager.GetUnitConfig(step.unitToCheck)?.GetLevel() >= step.requiredLevelForSecondArrow;
}

/// An offer in the market. The player may have opened the confirmation of an offer before the action began.
sealed class ForcedOffer(ShopData? offer, bool skipIfAbsent = false) : IActionStepData
{
    static PopupShopConfirmation? Question => Navigation.ActivePopup as PopupShopConfirmation;

    /// <summary>
    /// While a confirmation is open there is no target, so ForceActionValidated decides how to go
    /// on.
    /// </summary>
    public Button? GetButton() =>
        offer != null && Question == null ? Navigation.GetCurrentMenu<MenuShop>()?.GetButtonFromShopData(offer, true) : null;

    public bool ForceActionValidated()
    {
        if (Question is not { } question)
            return skipIfAbsent;
        // The player has already chosen the right offer, so there is nothing left to point at.
        if (offer != null && question.IsAbout(offer))
            return true;
        // Another offer would spend what this one costs.
        if (question.CanClickToClose())
            question.Close();
        // After closing the wrong question the offer can be found again on a later check. A
        // question that cannot be closed stays, and the answer is still no.
        return false;
    }

    public override string ToString() => "The offer " + offer?.internalId;
}

/// A hero in a list.
sealed class ForcedHero(PlayableUnitData? hero, bool skipIfAbsent = false) : IActionStepData
{
    /// <summary>
    /// Works on whichever current menu implements IUnitList; on other menus there is no target.
    /// </summary>
    public Button? GetButton() => hero != null && Navigation.CurrentMenu is IUnitList list ? list.GetUnitButton(hero) : null;

    public bool ForceActionValidated() => skipIfAbsent;

    public override string ToString() => "The hero " + hero?.internalId;
}

static class ForcedActions
{
    /// <summary>
    /// The Ftue kinds pass no skipIfAbsent, so it is false for them, while the Tutorial kinds bring
    /// their own. A kind without an arm throws here, before an action starts.
    /// </summary>
    public static IActionStepData TargetOf(StepData step) =>
        step switch
        {
            FtueForceLevelUpStepData grow => new ForcedLevelUp(grow),
            FtueForceButtonCustomLevelUpStepData two => new ForcedUntilLevel(two),
            FtueForceButtonStepData button => new ForcedButton(button.buttonName),
            FtueForceShopItemStepData item => new ForcedOffer(item.shopData),
            FtueForceUnitItemStepData hero => new ForcedHero(hero.unitData),
            TutorialForceButtonStepData button => new ForcedButton(button.buttonName, button.skipIfAbsent),
            TutorialForceShopItemStepData item => new ForcedOffer(item.shopData, item.skipIfAbsent),
            TutorialForceUnitItemStepData hero => new ForcedHero(hero.unitData, hero.skipIfAbsent),
            _ => throw new ArgumentException($"Nobody knows what {step.GetType().Name} points at"),
        };
}
