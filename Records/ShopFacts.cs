using System.Diagnostics.CodeAnalysis;

namespace Tarnwick.Records;

/// What the shop's records need to know: which schedule entries run, which popups were seen. This class answers for a shop without either.
public class ShopFacts
{
    static readonly ShopFacts none = new();

    [ThreadStatic]
    static ShopFacts? current;

    [AllowNull]
    public static ShopFacts Current
    {
        get => current ?? none;
        set => current = value;
    }

    public virtual bool IsActive(int sectionId) => false;

    /// Whether a scheduled offer is open.
    public virtual bool IsScheduleRunning(int schedulerId) => false;

    public virtual bool IsUnlockKnown(int unlockId) => false;

    /// Whether the store sells the offer's product.
    public virtual bool IsIAPActive(ShopData offer) => false;

    public virtual int GetSectionByItemId(int offerId) => -1;

    public virtual MenuShopData? GetMenuShopByItemId(int offerId) => null;

    public virtual MenuShopData? GetMenuShopBySectionId(int sectionId) => null;

    public virtual MenuShopData.ForceSection GetForceSectionByItemId(int offerId) => new();

    /// When a popup was last shown, in server milliseconds; −1 for never.
    public virtual long GetPopupTime(string popupId) => -1;

    public virtual ShopSchedulerBase? GetPopupScheduler(int schedulerId) => null;

    public virtual bool HasBattleResult(BattleModeEnum mode, bool won) => false;

    public virtual void RemoveBattleResult(BattleModeEnum mode) { }

    public virtual bool PopupSeen(PromoPopupData popup) => false;

    public virtual void SetOneTimePopupSeen(PromoPopupData popup) { }
}
