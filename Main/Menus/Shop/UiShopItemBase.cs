using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Shop;

/// The card of an offer. The whole card is a button; its <see cref="updater"/> defines what it shows and does.
public sealed partial class UiShopItemBase : Component
{
    /// Fills a card and handles its presses. This base class only shows the name, as sold-out offers do.
    public class Updater
    {
        protected UiShopItemBase uiItem = null!;
        protected IUIPurchaseHandler purchaseHandler = null!;

        public ShopData ShopData { get; private set; } = null!;
        public UiShopItemBase Item => uiItem;

        public virtual void Init(UiShopItemBase item, IUIPurchaseHandler handler, ShopData offer)
        {
            uiItem = item;
            purchaseHandler = handler;
            ShopData = offer;
            item.titleText.text = TextProvider.GetText(offer.nameLoca);
        }

        public virtual void OnSelect() { }

        public virtual void UpdateTimer() { }
    }

    public Updater updater = new();

    public void Init(IUIPurchaseHandler handler, ShopData offer) => updater.Init(this, handler, offer);

    public void OnSelect() => updater.OnSelect();

    /// Shows the text of that key on the mark. Null hides the mark.
    public void Mark(string? key)
    {
        mark.Active = key != null;
        if (key != null)
            markText.text = TextProvider.GetText(key);
    }

    public void UpdateTimer() => updater.UpdateTimer();

    public void InvokeUpdateTimer()
    {
        CancelUpdateTimer();
        UpdateTimer();
        Repeat(UpdateTimer, 1, 1);
    }

    public void CancelUpdateTimer() => Cancel(UpdateTimer);
}
