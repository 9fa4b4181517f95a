/*
 * Spends shards to unlock the hero or add a star, and settles the result when the server answers.
 * A press takes the shards from the inventory first; a star is also added to the config before the
 * call, while a new hero gets a config only in Welcome. On a failure without isAccountRead, the
 * shards are given back and an added star is taken off. The flag isUpgrading holds off a second
 * press until the answer, and newUnitOpened does so until the callback of the new hero's screen
 * runs.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Units;

/// Unlocks heroes and adds stars. The change is shown at once, and reverted if the server refuses.
public sealed partial class UnitDetail
{
    const ReceivableSourceEnum source = ReceivableSourceEnum.UNIT_DETAILS_SPENDING;

    bool isUpgrading;

    static InventoryManager Inventory => UserInfo.Get().InventoryManager;

    public void OnStarLevelUpButtonClick()
    {
        var utils = new UnitItemUtils(unitData, unitConfig);
        if (isUpgrading || newUnitOpened)
            return;
        if (utils.maxedOut)
            PopupManager.NotifyUserLoca("UPGRADE_ERROR_MAXED_OUT");
        else if (!utils.upgradeAvailable)
        {
            if (!evolutionBlock.AnimationIsRunning())
                OpenMenuFindShards();
        }
        else
        {
            // The count is written before the redraw and the notification, so that both already
            // reflect the payment.
            Inventory.SetShardQuantityForUnit(unitData.internalId, utils.availableShards - utils.shardsRequired, source);
            isUpgrading = true;
            if (utils.unlockAvailable)
                SendUnlockUnitRequest(utils.shardsRequired);
            else
            {
                // The star must rise before the send, because the request takes hero.star as its
                // target: from 3 stars, it asks for 4.
                unitConfig!.IncreaseStarLevel();
                UpdateUI();
                SendUpgradeUnitRequest(unitConfig, utils.shardsRequired);
                TrackingManager.TrackUnitStarUp(unitConfig);
            }
        }
    }

    public void OpenMenuFindShards()
    {
        var search = new FindShortcutData(
            ScreenType.FIND_SHARD,
            "UNIT_FIND",
            unitData.GetShardIcon(),
            unitData.shortcuts,
            unitData.battleShortcutIds
        )
        {
            hero = unitData,
        };
        search.path.AddRange([new UnitListMenuData(), new UnitDetailMenuData(unitConfig, unitData), search]);
        Navigation.OpenMenu(search);
    }

    static void Tell(Notification.Type type, int unitId) => NotificationManager.Post(new UnitConfigUpdateNotification(type, unitId), true);

    /// <summary>
    /// Adds to the present count instead of restoring the old one, so shards gained in the meantime
    /// stay: with 100 held and 80 paid, 5 gained before the refusal make 25, and 80 back gives 105.
    /// </summary>
    static void GiveBack(PlayableUnitData hero, int shards) =>
        Inventory.SetShardQuantityForUnit(hero.internalId, Inventory.GetShardQuantityForUnit(hero.internalId) + shards, source);

    void SendUnlockUnitRequest(int paid)
    {
        // Keeps the hero of this request, as the page may show another one when the answer comes.
        var hero = unitData;
        Tell(Notification.Type.UNIT_CONFIG_UPDATE, hero.internalId);
        CustomUnitListDirty = true;
        Calls.UnlockUnit.Send(new(hero.internalId), result =>
        {
            isUpgrading = false;
            // A failed call still counts as an unlock if isAccountRead is set and the player's
            // units include the hero.
            if (result.Succeeded(out UnitLevelUpResponse? _) || result.isAccountRead && Heroes.HasUnit(hero.internalId))
                Welcome(hero);
            else
            {
                if (!result.isAccountRead)
                    GiveBack(hero, paid);
                if (this.IsAlive())
                    UpdateUI();
                result.Tell("UNIT_UNLOCK_ERROR_TITLE", "UNIT_UNLOCK_ERROR_TEXT");
            }
        });
    }

    void Welcome(PlayableUnitData hero)
    {
        unitConfig = Heroes.GetUnitConfig(hero) ?? Heroes.CreateUnitConfig(hero);
        TrackingManager.TrackUnitStarUp(unitConfig);
        (newUnitOpened, CustomUnitListDirty) = (true, true);
        // A missing list gives null and a missing hero gives -1; both fail the pattern, so the
        // entry is replaced only when it was found.
        if (customUnitList?.FindIndex(u => ReferenceEquals(u.unitData, hero)) is >= 0 and var place)
            customUnitList[place] = unitConfig;
        UserInfo.Get().MissionsStatusManager.SetSaveDependentDirty();
        SceneFieldManager
            .instance.GetFadingTransition()
            ?.SetTransitionAnimation(AnimatedTransition.NEW_UNIT_TRANSITION, BattleSounds.Of("hero-transition"));
        Navigation.OpenMenu(new NewUnitMenuData(hero, () =>
            {
                newUnitOpened = false;
                Tell(Notification.Type.UNIT_INVENTORY_UPDATE, hero.internalId);
                if (this.IsAlive())
                    UpdateUI();
            }), Color.White);
    }

    void SendUpgradeUnitRequest(PlayableUnitConfig hero, int paid)
    {
        var id = hero.unitData!.internalId;
        Tell(Notification.Type.UNIT_CONFIG_UPDATE, id);
        CustomUnitListDirty = true;
        Calls.UpgradeUnit.Send(new() { unitId = id, targetStarLevel = hero.star }, result =>
        {
            isUpgrading = false;
            if (result.Succeeded(out UnitLevelUpResponse? answer))
            {
                Log.Info("Unit upgrade successful");
                // The star level in the answer wins over the one assumed here.
                if (answer.unit is { } unit && unit.starLevel != hero.star)
                    hero.UpdateStarLevel(unit.starLevel);
                TrackingManager.TrackTransactionWithUnitLevelUp("Unit_StarUp_Transaction", answer, source);
                var missions = UserInfo.Get().MissionsStatusManager;
                foreach (var change in (answer.changes ?? []).OfType<MissionCriteriaChangeTracer>())
                    missions.SetCriteriaNewValue(change);
                missions.SetSaveDependentDirty();
                UserGeneratedContentHelper.SetDirty(UGCDataDirty.UnitList);
                Tell(Notification.Type.UNIT_STAR_UP, id);
                return;
            }
            // Here the raised star and the paid shards are left as they are.
            if (result.isAccountRead)
                return;
            Log.Warning("Increase star level has failed: restore star level");
            hero.DecreaseStarLevel();
            GiveBack(hero.unitData, paid);
            CustomUnitListDirty = true;
            if (this.IsAlive())
                UpdateUI();
            Tell(Notification.Type.UNIT_CONFIG_UPDATE, id);
        });
    }
}
