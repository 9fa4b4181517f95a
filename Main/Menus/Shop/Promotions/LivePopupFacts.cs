/*
 * Answers the popup questions of the shop facts by passing each call on to PromoPopupManager. It
 * keeps no state of its own, so seen popups and battle results are read and changed in the manager
 * itself.
 */
using Tarnwick.Client;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Shop;

/// Also knows which popups the player has seen.
public sealed class LivePopupFacts : LiveShopFacts
{
    /// <summary>
    /// Looked up at each use, so no instance is held here.
    /// </summary>
    static PromoPopupManager Popups => PromoPopupManager.instance;

    public override long GetPopupTime(string popupId) => Popups.GetPopupTime(popupId);

    public override ShopSchedulerBase? GetPopupScheduler(int schedulerId) => PromoPopupManager.GetPopupScheduler(schedulerId);

    public override bool HasBattleResult(BattleModeEnum mode, bool won) => Popups.HasBattleResult(mode, won);

    public override void RemoveBattleResult(BattleModeEnum mode) => Popups.RemoveBattleResult(mode);

    public override bool PopupSeen(PromoPopupData popup) => Popups.PopupSeen(popup);

    public override void SetOneTimePopupSeen(PromoPopupData popup) => Popups.SetOneTimePopupSeen(popup);
}
