/*
 * Buys levels on the client while the button is held and settles them with the server on release.
 * OnLevelUp records the level and currencies before each step, then raises the level and takes the
 * price; OnEndLevelUp sends the level reached. LevelUpCallback takes over the server's values or,
 * after a failure without a new account read, returns to the first record. New steps are refused
 * while a request is pending, so the records belong to one request. UpdateUI decides whether a
 * level can be bought and, if not, why.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Units;

/// Raises the level while the button is held. The server is called once, on release; if it refuses, everything is reverted.
public sealed partial class UnitLevelUp : Component
{
    /// <summary>
    /// The values are indexes into both states and locaStates, so a new member needs an entry at
    /// the same position in each.
    /// </summary>
    public enum LevelUpState
    {
        CAN_LEVEL_UP,
        CANT_LEVEL_UP,
        MAXED,
    }

    /// The hero's level and the player's currencies before a step.
    readonly record struct LevelIncreasePurchase(int level, long milk, long gold);

    const ReceivableSourceEnum source = ReceivableSourceEnum.UNIT_DETAILS_SPENDING;
    /// <summary>
    /// By LevelUpState. The first two share a key, so these states differ in the button's look and
    /// not in its words.
    /// </summary>
    static readonly string[] locaStates = ["UNIT_LEVEL_UP", "UNIT_LEVEL_UP", "UNIT_LEVEL_UP_MAXED"];

    /// <summary>
    /// One entry per level bought in this hold. The first is what a revert returns to: three steps
    /// from level 10 leave entries for 10, 11 and 12.
    /// </summary>
    readonly List<LevelIncreasePurchase> levelIncreasePurchases = [];
    readonly UnitDetail unitDetail;
    BattleAudio? stepSound;
    LevelUpState state;
    /// <summary>
    /// The reason why no level can be bought, for the label and the popup. Empty means there is
    /// nothing to tell, which is also the case without a config.
    /// </summary>
    string levelUpErrorString = "";
    /// <summary>
    /// Set by the first bought step and reset on release, so a press that bought nothing sends no
    /// request.
    /// </summary>
    bool levelUpButtonUsed;
    /// <summary>
    /// True from the release until the answer has been handled; OnLevelUp does nothing in that
    /// time.
    /// </summary>
    bool levelUpRequestPending;

    static CurrencyManager Purse => UserInfo.Get().CurrencyManager;

    /// The highest level that a lesson allows.
    public int LevelUpCeil { get; set; } = int.MaxValue;
    /// <summary>
    /// The records cover the time of the hold and the flag the wait for the answer, so this stays
    /// true from the first bought step to the end of the callback.
    /// </summary>
    public bool HasPendingOrRunning => levelIncreasePurchases.Count > 0 || levelUpRequestPending;

    public void UpdateUI(int level, UnitItemUtils utils, PlayableUnitConfig? config)
    {
        levelUpErrorString = "";
        owner.Active = config != null;
        var isLinked = config?.IsLinkedLvl == true;
        // A linked level is not raised here, and a level without costs cannot be sold, so both
        // count as not growing.
        var canGrow = config?.IsNotMaxLevel() == true && !isLinked && config.GetLevelingCosts() != null;
        costs.owner.Active = canGrow;
        // The hero is at a level limit but not maxed out, so a star is missing. The next level is
        // then shown with the refusal text and without a price.
        var waitsForStar = config?.IsNotMaxLevel() == false && !isLinked && !utils.maxedOut;
        nextLevel.Active = canGrow || waitsForStar;
        starsRequiredText.owner.Active = waitsForStar;
        if (config == null)
        {
            // The row is hidden, but the state must still change, or the button would keep
            // CAN_LEVEL_UP from the hero shown before.
            ChangeState(LevelUpState.CANT_LEVEL_UP);
            return;
        }
        unitLevelText.Set(level.ToString(), isLinked);
        unitNextLevelText.text = (level + 1).ToString();
        if (canGrow)
        {
            costs.UpdateUI(config.GetLevelingCosts());
            if (!config.HasEnoughResources())
                levelUpErrorString = TextProvider.GetText("MATERIALS_ERROR_INSUFFICIENT");
        }
        else
            levelUpErrorString =
                isLinked ? TextProvider.GetText("LINKED_LVL_BLOCK_LVL_UP")
                : utils.maxedOut || config.IsNotMaxLevel() ? TextProvider.GetText("MATERIALS_ERROR_MAXED_OUT")
                : TextProvider.GetText("MATERIALS_ERROR_STARS_REQUIRED", (config.star + 1).ToString());
        // Also filled for the other refusals, although the label is visible only while a star is
        // missing.
        starsRequiredText.text = levelUpErrorString;
        // An empty error text is what makes the level buyable. A linked hero gets CANT_LEVEL_UP
        // even when maxed out, because the link is the reason given.
        ChangeState(
            levelUpErrorString.Length == 0 ? LevelUpState.CAN_LEVEL_UP
            : !isLinked && !canGrow && utils.maxedOut ? LevelUpState.MAXED
            : LevelUpState.CANT_LEVEL_UP
        );
    }

    /// <summary>
    /// Keeps the state, the look and the words together. The status update comes last because the
    /// badge depends on the new state.
    /// </summary>
    void ChangeState(LevelUpState next)
    {
        state = next;
        multiState.ChangeState(states[(int)next]);
        buttonText.text = TextProvider.GetText(locaStates[(int)next]);
        UpdateLevelUpButtonStatus();
    }

    void UpdateLevelUpButtonStatus()
    {
        levelUpButtonBadge.Active = state == LevelUpState.CAN_LEVEL_UP && !levelUpRequestPending && unitDetail.UnitLevel < LevelUpCeil;
        // If the button disappears during a hold that has bought levels, the hold is broken off
        // here.
        if (levelUpButtonUsed && !levelUpButton.owner.ActiveInHierarchy)
            levelUpButton.Interrupt();
    }

    public void NotifyLevelError()
    {
        if (levelUpErrorString.Length > 0)
            PopupManager.NotifyUser(levelUpErrorString);
    }

    /// Raises the level by one. If that is impossible, a press shows an error, and a hold changes nothing any more.
    public void OnLevelUp(bool repeat)
    {
        if (unitDetail.Config is not { } hero || levelUpRequestPending)
            return;
        // Only a fresh press explains a refusal. A repeat goes on to the checks below, which end
        // it without a popup.
        if (!repeat && state != LevelUpState.CAN_LEVEL_UP)
        {
            NotifyLevelError();
            return;
        }
        if (hero.GetLevel() >= LevelUpCeil)
            return;
        // Balances and prices are read before the level rises, so the record and the payment
        // describe the same step. With 500 milk and a cost of 120, the record keeps 500 and the
        // purse gets 380.
        long milk = Purse.GetCurrency(CurrencyEnum.MILK),
            milkCost = hero.GetLevelingCost(CurrencyEnum.MILK),
            gold = Purse.GetCurrency(CurrencyEnum.GOLD),
            goldCost = hero.GetLevelingCost(CurrencyEnum.GOLD);
        // Levels without a price cannot be bought.
        if (hero.IsLinkedLvl || milkCost < 0 || goldCost < 0 || milk < milkCost || gold < goldCost || !hero.IsNotMaxLevel())
        {
            Log.Info("Inconsistant Level up action");
            return;
        }
        // Must be taken before IncreaseLevel, because a revert needs the old level.
        var before = new LevelIncreasePurchase(hero.level, milk, gold);
        hero.IncreaseLevel();
        if (milkCost > 0)
            Purse.SetCurrency(CurrencyEnum.MILK, milk - milkCost, source, source);
        if (goldCost > 0)
            Purse.SetCurrency(CurrencyEnum.GOLD, gold - goldCost, source, source);
        levelUpButtonUsed = true;
        levelIncreasePurchases.Add(before);
        // The first step of a hold starts the sound chain and each later step takes the next link.
        // After the last link the value stays null until a new hold.
        stepSound = levelIncreasePurchases.Count > 1 ? stepSound?.next : BattleSounds.First("level-step");
        SoundManager.instance.PlayMenuSound(stepSound);
        unitDetail.UpdateUI();
        LevelUpFx();
        Tell(Notification.Type.UNIT_CONFIG_UPDATE, hero);
        unitDetail.CustomUnitListDirty = true;
    }

    static void Tell(Notification.Type type, PlayableUnitConfig hero) =>
        NotificationManager.Post(new UnitConfigUpdateNotification(type, hero.unitData!.internalId), true);

    /// <summary>
    /// Sends the level reached, not the number of steps: three steps from 10 send 13. The hero is
    /// captured, so the answer is applied to the one who was raised, even if the screen shows
    /// another by then.
    /// </summary>
    public void OnEndLevelUp()
    {
        if (unitDetail.Config is not { } hero || !levelUpButtonUsed)
            return;
        (levelUpButtonUsed, levelUpRequestPending) = (false, true);
        UpdateLevelUpButtonStatus();
        Calls.LevelUpUnit.Send(new(hero.unitData!.internalId, hero.level), result => LevelUpCallback(result, hero));
    }

    void LevelUpCallback(NetworkResult<UnitLevelUpResponse> result, PlayableUnitConfig hero)
    {
        if (result.Succeeded(out UnitLevelUpResponse? answer))
            TakeAnswer(answer, hero);
        else
        {
            Log.Warning("Unit level up has failed");
            // When the account has been read again, the old level and currencies must not be
            // written over the newer values.
            if (!result.isAccountRead)
                RevertLevelUp(hero);
        }
        // Reached after a success, a failure and a mismatched unit alike. The records are cleared
        // only here because both branches above still read them.
        levelUpRequestPending = false;
        levelIncreasePurchases.Clear();
        // The screen may have closed during the wait. The data is updated in any case; only the
        // display depends on this.
        if (this.IsAlive())
            UpdateLevelUpButtonStatus();
    }

    /// The server's values replace those computed here.
    void TakeAnswer(UnitLevelUpResponse answer, PlayableUnitConfig hero)
    {
        Log.Info("Unit level up successful");
        LevelIncreasePurchase? first = levelIncreasePurchases.Count > 0 ? levelIncreasePurchases[0] : null;
        // The sequence covers the levels gained: a start at 10 with three records gives 11 to 13.
        if (first is { } start && this.IsAlive())
            unitDetail.DisplaySkillUpSequence(start.level + 1, start.level + levelIncreasePurchases.Count);
        var missions = UserInfo.Get().MissionsStatusManager;
        missions.SetSaveDependentDirty();
        // A missing or different unit ends the handling here, before any level or currency of the
        // answer is applied.
        if (answer.unit?.id != hero.unitData!.internalId)
        {
            Log.Error("UnitLevelUpResponse: unit id not compatible");
            return;
        }
        if (answer.unit.level != hero.level)
            hero.UpdateLevel(answer.unit.level);
        if (first == null)
            Log.Warning("UnitLevelUpResponse: no purchase recorded");
        foreach (var change in answer.changes ?? [])
            if (change is MissionCriteriaChangeTracer criteria)
                missions.SetCriteriaNewValue(criteria);
            else if (change is CurrencyChangeTracer { changeType: (int)ChangeEnum.CURRENCY } currency)
            {
                var kind = (CurrencyEnum)currency.currencyType;
                // The first record holds the balances before the whole hold, which is what the
                // server's old values should equal. A difference is only logged; the new value is
                // applied either way.
                if (
                    first is { } held
                    && (
                        kind == CurrencyEnum.MILK && currency.oldValue != held.milk
                        || kind == CurrencyEnum.GOLD && currency.oldValue != held.gold
                    )
                )
                    Log.Warning($"UnitLevelUpResponse: initial {kind.ToString().ToLowerInvariant()} values don't match");
                ApplyLevelUpChange(kind, currency.newValue);
            }
            else
                Log.Warning("UnitLevelUpResponse: inconsistant change type");
        TrackingManager.TrackTransactionWithUnitLevelUp("UnitLevelUp_Transaction", answer, source);
        TrackingManager.TrackUnitLevelUp(hero);
        Tell(Notification.Type.UNIT_LEVEL, hero);
    }

    /// <summary>
    /// Writes only if the client's own calculation came to another balance; the server's value then
    /// wins.
    /// </summary>
    static void ApplyLevelUpChange(CurrencyEnum kind, long newValue)
    {
        if (newValue == Purse.GetCurrency(kind))
            return;
        Correct(kind, newValue);
        Log.Warning($"UnitLevelUpResponse: incompatible {kind}, new {kind} value has been forced on client");
    }

    /// Keeps the total earned unchanged when currency is refunded.
    static void Correct(CurrencyEnum kind, long amount)
    {
        // Must run before SetCurrency, because the refund is measured against the current value.
        // Going from 380 back to 500 takes 120 off the total first; going down to 300 gives a
        // negative difference, so the total is left alone.
        var held = Purse.GetAccountCurrency(kind);
        held.totalCurrency -= Math.Max(0, amount - held.currentValue);
        Purse.SetCurrency(kind, amount, source, source);
    }

    /// <summary>
    /// One jump back to the first record undoes all steps of the hold, as it holds the level and
    /// both balances from before them.
    /// </summary>
    void RevertLevelUp(PlayableUnitConfig hero)
    {
        if (levelIncreasePurchases.Count == 0)
            return;
        var first = levelIncreasePurchases[0];
        levelIncreasePurchases.Clear();
        hero.UpdateLevel(first.level);
        Correct(CurrencyEnum.MILK, first.milk);
        Correct(CurrencyEnum.GOLD, first.gold);
        // The records and this flag are reset before the screen and the listeners are told, so
        // HasPendingOrRunning is already false when they react.
        levelUpRequestPending = false;
        unitDetail.CustomUnitListDirty = true;
        if (unitDetail.IsAlive())
            unitDetail.UpdateUI();
        Tell(Notification.Type.UNIT_CONFIG_UPDATE, hero);
    }
}
