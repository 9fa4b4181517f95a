/*
 * Announces an unlocked thing by its name and loads the picture for it. Init sets the title, and
 * SecondInit requests the picture and shows the loading text until the callback has run. OnDestroy
 * releases the reference if one was requested. Create builds the popup, while Picture serves as
 * the template for simple pictures that consist of one piece.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Home;

/// <summary>
/// The asset may be null or unset, in which case the popup closes without showing a picture.
/// </summary>
public sealed class UnlockPopupNavigationData(ComponentReference<Component>? unlockAsset, TextProvider.LocaInfo unlockKey)
    : NavigationLayerData(SceneType.MENU, ScreenType.UNLOCK_POPUP)
{
    public readonly ComponentReference<Component>? unlockAsset = unlockAsset;
    public readonly TextProvider.LocaInfo unlockKey = unlockKey;
}

/// Announces something that has been unlocked, with its name and its picture. Without a picture it closes at once.
public sealed class UnlockPopup : BasePopup
{
    readonly Label title = Skin.Words("", 54, smallest: 30);
    /// <summary>
    /// Lies at the same height as the container, so the picture appears where the text was.
    /// </summary>
    public readonly SceneObject loading = Skin.Text(Skin.Words("", 34), Skin.Middle(600, 60, 0, -120), "LOADING_TEXT");
    public readonly SceneObject container = new("Thing", Skin.Middle(520, 560, 0, -120));

    /// Must be released when the popup closes.
    ComponentReference<Component>? unlockTemplate;

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        title.text = TextProvider.GetText(((UnlockPopupNavigationData)navigationData).unlockKey);
    }

    public override void SecondInit()
    {
        // The pattern rejects both null and a reference that isn't set, so the asset below can be
        // used directly.
        if (((UnlockPopupNavigationData)data!).unlockAsset is not { IsSet: true } asset)
        {
            Close();
            return;
        }
        // Remembered before the request, so that OnDestroy releases it even if the popup closes
        // while the picture is still loading.
        unlockTemplate = asset;
        loading.Active = true;
        // The callback has three outcomes: a late picture is destroyed because no popup owns it
        // any more, a missing one closes the popup, and otherwise only the loading text
        // disappears.
        AddressableAssetManager.instance.InstantiateUnlockAssetSync(asset, container, thing =>
        {
            // The popup was closed before it arrived.
            if (!this.IsAlive())
                thing?.owner.Destroy();
            else if (thing == null)
                Close();
            else
                loading.Active = false;
        });
    }

    protected override void OnDestroy()
    {
        // Stays null when SecondInit closed the popup at once, so nothing is released that was
        // never requested.
        if (unlockTemplate != null)
            AddressableAssetManager.instance.ReleaseUnlockAsset(unlockTemplate);
    }

    [Template("popup/UNLOCK_POPUP")]
    static SceneObject Create()
    {
        var popup = new UnlockPopup();
        popup.loading.Add(new TextDotsAnimation());
        // Hidden until SecondInit has found a picture to load.
        popup.loading.Active = false;
        return new("Unlock", RectTransform.Fill(), popup)
        {
            new SceneObject("Rays", Skin.Middle(1200, 1200, 0, -20), new Piece("rays") { raycastTarget = false }, new SlowTurn()),
            Skin.Art("warm-glow", Skin.Middle(760, 760, 0, -10)),
            popup.loading,
            popup.container,
            Skin.Art("ribbon", Skin.Middle(940, 110, 0, 245)).With(Skin.Text(popup.title, RectTransform.Fill(80, 80, 0, 26))),
            Skin.CloseButton("BUTTON_OK", Tone.Green, Skin.Middle(380, 108, 0, 368), 54),
        };
    }

    /// Any piece can be shown: "unlocks/beanstalk".
    [Template("unlocks/*")]
    static SceneObject Picture(string name) =>
        new(name, RectTransform.Fill(), new Piece(name) { raycastTarget = false, preserveAspect = true }, new WindowMotion());
}
