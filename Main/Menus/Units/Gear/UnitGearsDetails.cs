/*
 * Shows a hero's gear slots, the cost of the next tier and the merge button. UpdateUI decides
 * whether the gear is open for this hero, and Show fills in title, costs, slots and button state.
 * A press on the button goes to UpgradeTier or OnLockedButton, which use the unitId and
 * allSlotsFilled left by the last update. GearAnswers takes the server's answer into the player's
 * data and posts the change before merged is called.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Units;

/// The hero's gear. A complete tier can be merged into the next one.
public sealed class UnitGearsDetails : Component
{
    public enum ButtonState
    {
        LOCKED,
        NORMAL,
        MAXED,
        HIDDEN,
    }

    /// Set by a lesson to hide the gear once.
    public static bool StopShowGears { get; set; }

    readonly SceneObject titleBlock = new("Title", Skin.At(24, 8, 600, 42), new Row { spacing = 24 });
    readonly Label title = Skin.Words("", 28, wrap: false);
    readonly SceneObject costs = new("Costs", Skin.Middle(200, 40), new Row { spacing = 16 });
    readonly SceneObject slotsBlock = new("Slots", Skin.At(20, 52, 600, 86), new Row { spacing = 4 });

    /// By `SlotType`.
    public readonly UISlot[] slots = [.. Enum.GetValues<SlotType>().Select(t => UISlot.Create(t, 82))];

    /// The second press of a double click on a hero in the list must not merge the gear.
    readonly MultiStateButton upgradeButton = new() { button = new() { isDear = true } };
    readonly Label upgradeText = Skin.Words("", 34, wrap: false, smallest: 22);

    /// By `ButtonState`.
    readonly MultiStateButton.ButtonState[] buttonStates;

    /// Called after a merge.
    public Action? merged;

    int unitId = -1;
    /// <summary>
    /// Tells OnLockedButton why the merge is locked: true leaves only the cost as the reason.
    /// </summary>
    bool allSlotsFilled = true;

    UnitGearsDetails()
    {
        // In the order of ButtonState, which is used as the index: LOCKED is 0 and HIDDEN is 3.
        // The MAXED entry has no press action.
        buttonStates =
        [
            Look(Tone.Off, "GEAR_MERGE", OnLockedButton),
            Look(Tone.Green, "GEAR_MERGE", UpgradeTier),
            Look(Tone.Off, "GEAR_MERGE_MAXED", null),
            new() { changes = () => upgradeButton.owner.Active = false },
        ];

        MultiStateButton.ButtonState Look(Tone tone, string key, Action? press) =>
            new()
            {
                changes = () =>
                {
                    upgradeButton.owner.Active = true;
                    Skin.Dress(upgradeButton.button, upgradeButton.owner.Need<Piece>(), tone);
                    upgradeText.text = TextProvider.GetText(key);
                },
                onClick = press,
                sound = GenericButtonSfxEnum.Action,
            };
    }

    public void UpdateUI(PlayableUnitData unitData, PlayableUnitConfig? hero)
    {
        unitId = unitData.internalId;
        // Needs a hero config, gear data, the completed gear battle, and either the level or gear
        // already used. The last keeps the panel open for a hero whose level is too low.
        var isOpen =
            hero != null
            && unitData.gearSet is { Count: > 0 }
            && UserInfo.Get().BattleHistoryManager.IsBattleCompleted(GameConstants.gearsBattleId)
            && (hero.GetLevel() >= GameConstants.gearsUnitLevel || hero.HasUsedGear);
        owner.Active = isOpen;
        titleBlock.Active = isOpen;
        if (!isOpen)
            upgradeButton.ChangeState(buttonStates[(int)ButtonState.HIDDEN]);
        else
            Show(hero!, unitData.gearSet!);
        // Runs after Show, which turns the slots on again and picks the button's look, so that the
        // hiding wins. The flag is cleared here, and the next UpdateUI shows the gear as usual.
        if (!StopShowGears)
            return;
        StopShowGears = false;
        slotsBlock.Active = false;
        upgradeButton.owner.Active = false;
    }

    void Show(PlayableUnitConfig hero, GearSetData set)
    {
        slotsBlock.Active = true;
        // Tiers count from zero and the text from one. With five tiers in the set, hero.tier 3
        // gives the title numbers 4 and 5; hero.tier 4 is the last and cannot merge, and a higher
        // value is held at 4.
        var at = Math.Min(hero.tier, set.Count - 1);
        var tier = set[at];
        // The hero may have got gear at a level that the temple only lent.
        var canMerge = hero.tier < set.Count - 1 && hero.GetLevel() >= GameConstants.gearsUnitLevel;
        title.text = canMerge
            ? TextProvider.GetText("UNIT_TIER", $"{at + 1}", $"{at + 2}")
            : TextProvider.GetText("UNIT_LAST_TIER", $"{at + 1}");
        costs.Active = canMerge && tier.costs.Count > 0;
        // ToList takes a copy first, so that destroying the children does not disturb the loop.
        foreach (var old in costs.Children.ToList())
            old.DestroyNow();
        if (canMerge)
            foreach (var cost in tier.costs)
            {
                var line = UICost.Create(26);
                costs.Add(line.owner);
                line.Init(cost);
            }
        allSlotsFilled = true;
        foreach (var (i, slot) in slots.Index())
        {
            var (wanted, equipped) = (tier[(SlotType)i], hero.equippedSlots.Contains((SlotType)i));
            // A slot without gear in this tier does not count as missing.
            if (wanted?.gear != null && !equipped)
                allSlotsFilled = false;
            slot.Init(wanted, equipped, hero.GetLevel(), (config, _) => Navigation.OpenMenu(new GearOverviewNavigationData(hero, config)));
        }
        // MAXED also stands for a hero below gearsUnitLevel, because canMerge covers both. LOCKED
        // means that gear is missing or the costs cannot be paid.
        upgradeButton.ChangeState(
            buttonStates[
                (int)(
                    !canMerge ? ButtonState.MAXED
                    : allSlotsFilled && Cost.CanPay(tier.costs, 1) ? ButtonState.NORMAL
                    : ButtonState.LOCKED
                )
            ]
        );
    }

    public void OnLockedButton() =>
        PopupManager.NotifyUserLoca(allSlotsFilled ? "GEAR_FUSE_GOLD_NOTIFICATION" : "GEAR_FUSE_EQUIP_NOTIFICATION");

    public void UpgradeTier() => Calls.MergeGear.Send(new(unitId), result =>
        {
            // Take comes first, so that the answer is applied even when this panel is gone by
            // then; only the sound and the callback are left out.
            if (!GearAnswers.Take(result, "Gear_TierUp_Transaction", "GEAR_MERGE_FAIL") || !this.IsAlive())
                return;
            SoundAssets.Play("merge");
            merged?.Invoke();
        });

    public static UnitGearsDetails Create(RectTransform rect)
    {
        var made = new UnitGearsDetails();
        made.slots[0].owner.Called(ScreenPart.GearSlot);
        return new SceneObject("Gear", rect, new Piece("panel-dusk"))
        {
            made.titleBlock.With(new SceneObject("Tier", Skin.Middle(140, 40), made.title), made.costs),
            made.slotsBlock.With([.. made.slots.Select(s => s.owner)]),
            new SceneObject(
                "Merge",
                RectTransform.At(Anchor.MiddleRight, -18, -2, 152, 92),
                new Piece("button-off"),
                made.upgradeButton.button,
                made.upgradeButton
            )
            {
                new SceneObject("Label", RectTransform.Fill(12, 12, 0, 10), made.upgradeText),
            },
        }.Add(made);
    }
}

/// Applies the server's answers to changes of gear.
static class GearAnswers
{
    /// False when the server refused; the player has been told why.
    public static bool Take<T>(NetworkResult<T> result, string transaction, string refusal)
        where T : BaseLootResponse
    {
        if (!result.Succeeded(out var answer))
        {
            result.Tell(refusal);
            return false;
        }
        answer.baseSource = ReceivableSourceEnum.UNIT_DETAILS_SPENDING;
        // Null when the answer is not a GearResponse or carries no unit; the loot is then booked
        // with a plain transaction and no hero is updated.
        var hero = (answer as GearResponse)?.accountPlayerUnit;
        UserInfo
            .Get()
            .TakeLoots(
                answer,
                hero == null ? new BaseTransactionData(transaction, answer) : new UnitTransactionData(transaction, hero, answer)
            );
        if (hero != null)
        {
            // The stored hero is updated before the notification, so that a listener that looks it
            // up finds the new values.
            UserInfo.Get().UnitManager.UpdateUnit(hero);
            NotificationManager.Post(new UnitConfigUpdateNotification(Notification.Type.UNIT_CONFIG_UPDATE, hero.id), true);
        }
        return true;
    }
}
