/*
 * Offers a button for each reward that is open for the next purchase, and the popup that presents
 * it. IapRewardsButtonsManager compares the registry with its buttons when it is enabled or a
 * purchase is done, then creates the missing ones and destroys those whose reward is no longer
 * available. A press opens the popup from the record's template, with the record carried in
 * PopupIapRewardData. PopupIapReward reads its texts, hero and gifts from there and leads on to
 * the matching shop section.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Shop;

/// Buttons for rewards that come on top of the next purchase. A button goes once its reward has been given.
public sealed class IapRewardsButtonsManager : Component
{
    readonly Dictionary<int, SceneObject> activeButtons = [];
    /// <summary>
    /// Starts as true so that the first OnEnable fills the buttons. Later a purchase sets it, and
    /// if the component is inactive at that moment the check waits for the next OnEnable.
    /// </summary>
    bool toCheck = true;

    protected override void OnStart() => this.ListenFromLast(OnPurchase, Notification.Type.IAP_PURCHASE_DONE);

    void OnPurchase(Notification notification)
    {
        toCheck = true;
        if (IsActiveAndEnabled)
            CheckAfterPurchase();
    }

    protected override void OnEnable() => CheckAfterPurchase();

    void CheckAfterPurchase()
    {
        if (toCheck)
            CheckButtons();
        toCheck = false;
    }

    void CheckButtons()
    {
        // A reward has at most one button, kept under its internalId. Remove takes the entry out
        // and hands over its button in one step, so an unavailable reward without a button is
        // simply passed over.
        foreach (var trigger in GameDataManager.Current!.registryIapRewardData.Records)
            if (IsIapRewardAvailable(trigger) && !activeButtons.ContainsKey(trigger.internalId))
                CreateButton(trigger);
            else if (!IsIapRewardAvailable(trigger) && activeButtons.Remove(trigger.internalId, out var gone))
                gone.Destroy();
    }

    public static bool IsIapRewardAvailable(IapRewardData trigger)
    {
        // Rewards can form a chain. One with previousTriggerId 7 appears only after reward 7 has
        // been collected, and goes when it is collected itself; a value of 0 or less means that
        // nothing has to come before it.
        var account = UserInfo.Get().AccountShopManager;
        return !trigger.unlockConditions.IsLocked()
            && !account.IsIapRewardCollected(trigger.internalId)
            && (trigger.previousTriggerId <= 0 || account.IsIapRewardCollected(trigger.previousTriggerId));
    }

    void CreateButton(IapRewardData trigger)
    {
        // A record whose template is not found gets no button and no entry in activeButtons, so
        // the next check tries it again.
        if (Template.Find(trigger.button?.Key ?? "")?.Create() is not { } button)
            return;
        button.Need<Button>().onClick.Add(() => OpenIapTriggerPopup(trigger));
        activeButtons[trigger.internalId] = button;
        owner.Add(button);
    }

    static void OpenIapTriggerPopup(IapRewardData trigger)
    {
        if (Template.Find(trigger.popupReference?.Key ?? "") is { } template)
            Navigation.OpenPopup(new PopupIapRewardData(trigger), template);
    }

    /// <summary>
    /// The action is empty here, because CreateButton adds the one that opens the popup for its
    /// record.
    /// </summary>
    [Template("shop/reward-button")]
    static SceneObject Present() => Skin.Tile("menus/FreeGift", "PURCHASE_REWARD_TITLE", () => { }, Skin.Middle(120, 98));
}

public sealed class PopupIapRewardData(IapRewardData data) : NavigationLayerData(SceneType.MENU, ScreenType.IAP_TRIGGER_POPUP)
{
    public readonly IapRewardData iapTriggerData = data;
}

/// The hero and the other rewards that come on top of the next purchase.
public sealed class PopupIapReward : BasePopup
{
    readonly UnitTemple unitTemple = UnitTemple.Create();
    readonly Label title = Skin.Words("", 52, wrap: false, smallest: 30);
    readonly Label description = Skin.Words("", 28, smallest: 20);
    readonly SceneObject lootsContainer = new(
        "Gifts",
        Skin.Middle(560, 140, 466, 174),
        new Row { spacing = 14, childAlignment = Anchor.MiddleCenter }
    );

    /// <summary>
    /// The popup must be opened with a PopupIapRewardData; the cast throws for other navigation
    /// data.
    /// </summary>
    IapRewardData Trigger => ((PopupIapRewardData)data!).iapTriggerData;

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        title.text = TextProvider.GetText(Trigger.popupTitleLoca);
        description.text = TextProvider.GetText(Trigger.popupDescriptionLoca, Trigger.shownUnit?.GetNameLoca() ?? "");
        if (Trigger.shownUnit != null)
            unitTemple.InitUnit(Trigger.shownUnit);
        // Only simple loot gets a picture; other kinds are left out of the row.
        foreach (var loot in Trigger.loots)
            if (loot.GetLootData() is SimpleLootData gift)
                RewardUtils.Create(false, gift.itemData, gift.quantity, lootsContainer, null, preview: true, popupAnim: false);
    }

    public void OnShopButtonClick()
    {
        // Read before Close, so that the steps after it do not depend on the data of a closed
        // popup.
        var trigger = Trigger;
        Close();
        if (ShopManager.instance.GetMenuShop(trigger.menuShopId) is { } shop)
            Navigation.OpenMenu(new MenuShopLayerData(shop, trigger.section));
    }

    [Template("shop/reward-popup")]
    static SceneObject Create()
    {
        var popup = new PopupIapReward();
        return new("Thanks", RectTransform.Fill(), popup)
        {
            // Covers the screen behind, so that the long text stays readable.
            new SceneObject("Night", RectTransform.Fill(-400, -400, -400, -400), new Image { color = Skin.Night.WithAlpha(0.8f) }),
            popup.unitTemple.owner,
            Skin.Art("ribbon", Skin.Middle(470, 104, 412, -374)),
            new SceneObject("Title", Skin.Middle(330, 76, 412, -382), popup.title),
            new SceneObject("Text", Skin.Middle(540, 68, 466, 66), popup.description),
            popup.lootsContainer,
            Skin.Button("SHOP_TITLE", Tone.Green, popup.OnShopButtonClick, Skin.Middle(540, 116, 466, 312), 56),
            Skin.Cross(Skin.AtRight(24, 24, 96, 92), 40),
        };
    }
}
