/*
 * Init fills a cell that Create has built: it stores the item, starts loading its icon, writes the
 * amount, and then either animates the cell or puts it into its resting state. The picture comes
 * back through OnNewSpriteSet, which looks at ItemData again. Two motions outlive the calls that
 * start them, one alternating the amounts and one delaying the visuals, so a new start and
 * OnDestroy kill the running one. The tooltip members read the current ItemData, so they follow
 * each new Init.
 */
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.UI;

/// A reward: an item in the frame of its rarity, with its amount. A press explains it.
public sealed class UIReward : LoadedImage, IToolTipHandler
{
    public CanvasGroup? canvasGroup;

    /// The opacity of a cell without an item.
    const float inactiveValue = 0.4f;
    public Label? amountText;

    /// Shows the item's name.
    public Label? description;
    public UIRarity? rarity;
    public LoadedSkeleton? frontFX;
    public LoadedSkeleton? backFX;
    public SceneObject? visualItemDataHolder;

    /// Seconds for each of two amounts that alternate.
    const float swapTextTime = 0.9f;

    /// <summary>
    /// Runs without end while two amounts alternate, and is null while the amount is fixed.
    /// </summary>
    Motion? amountTween;
    Motion? popupTween;

    public ItemData? ItemData { get; private set; }

    AssetReference? IToolTipHandler.Icon => Last ?? ItemData?.iconRef;
    string IToolTipHandler.NameKey => ItemData?.nameLoca ?? "";
    string IToolTipHandler.DescKey => ItemData?.descriptionLoca ?? "";
    RectTransform IToolTipHandler.IconTransform => owner.rect!;
    /// <summary>
    /// An empty cell explains nothing, and neither does one whose icon takes no presses.
    /// </summary>
    bool IToolTipHandler.ToolTipCondition => icon is { raycastTarget: true } && ItemData != null;
    bool IToolTipHandler.HasOutline => ItemData?.IconHasOutline() == true;
    Rarity IToolTipHandler.Rarity => ItemData?.Rarity ?? Rarity.COMMON;

    /// Shows a reward, or an empty cell. A <paramref name="swapQuantity"/> other than −1 alternates with the amount. <paramref name="key"/>
    /// is a text with the amount in it.
    public void Init(
        ItemData? itemData,
        long quantity,
        bool popupAnim = false,
        long swapQuantity = -1,
        string? key = null,
        bool keepFxAfterPopup = true
    )
    {
        if (canvasGroup != null)
            canvasGroup.alpha = itemData != null ? 1 : inactiveValue;
        // Set before the steps below, because OnNewSpriteSet, ShowRarity and InitPopupAnim decide
        // by it.
        ItemData = itemData;
        if (itemData != null)
        {
            LoadIcon(itemData.iconRef);
            InitAmount(quantity, key, swapQuantity);
            description?.text = TextProvider.GetText(itemData.nameLoca);
        }
        else
            ForceSprite(null);
        InitPopupAnim(popupAnim, keepFxAfterPopup);
    }

    public void InitAmount(long quantity, string? key = null, long swapQuantity = -1)
    {
        if (amountText == null)
            return;
        // Killed before the early returns below, or the old motion would go on overwriting the new
        // text.
        amountTween?.Kill();
        amountTween = null;
        // An amount of zero or less hides the label.
        amountText.owner.Active = quantity > 0;
        if (quantity < 1)
            return;
        var number = TextProvider.BigNumbers(quantity);
        var text = amountText.text = key != null ? TextProvider.GetText(key, number) : number;
        if (swapQuantity == -1)
            return;
        var other = TextProvider.BigNumbers(swapQuantity);
        // The share runs from 0 to 2 in 1.8 seconds: below 1 the label shows the amount, from 1 on
        // the other number, then it starts over. Only the first text is built with the key.
        amountTween = new Tween(this, 0, 2, swapTextTime * 2, share => amountText.text = share < 1 ? text : other) { loops = -1 };
    }

    public void InitPopupAnim(bool anim, bool keepFxAfterPopup)
    {
        // The animation needs an item and all three parts, which are optional. Without one of them
        // the cell goes straight to its resting state.
        if (anim && ItemData != null && frontFX != null && backFX != null && visualItemDataHolder != null)
        {
            StartPopupAnim(ItemData, keepFxAfterPopup);
            return;
        }
        // A sequence still waiting would switch the back effect on again after it is hidden here.
        popupTween?.Kill();
        NullCheck.SetActive(visualItemDataHolder, true);
        NullCheck.SetActive(frontFX, false);
        NullCheck.SetActive(backFX, false);
        ShowRarity();
    }

    void ShowRarity()
    {
        if (ItemData != null)
            rarity?.Set(ItemData.Rarity, ItemData.IconHasOutline());
        else
            rarity?.Clear();
    }

    /// Animates the cell with an effect. Rare items keep it if <paramref name="keepFxAfterPopup"/> is set.
    public void StartPopupAnim(ItemData itemData, bool keepFxAfterPopup)
    {
        // Callers must make sure that these three parts exist, as InitPopupAnim does.
        var (front, back, visuals) = (frontFX!, backFX!, visualItemDataHolder!);
        popupTween?.Kill();
        visuals.Active = false;
        back.owner.Active = false;
        front.owner.Active = true;
        front.Play(Dice.Any.Share() > 0.5f ? "fx_reward_start_1" : "fx_reward_start_2");
        // The front effect plays alone for 0.2 to 0.5 seconds, drawn anew for each start; then the
        // visuals and the back effect appear together.
        popupTween = new Sequence(this)
        {
            Dice.Any.Between(0.2f, 0.5f),
            () =>
            {
                visuals.Active = true;
                back.owner.Active = true;
                back.Play("fx_reward_start_1", then: () =>
                {
                    // The idle effect loops for items with fx set; for others the closing effect
                    // plays once and then switches its object off.
                    if (keepFxAfterPopup && itemData.fx)
                        back.Play("fx_reward_idle", true);
                    else
                        back.Play("fx_reward_end", then: () => back.owner.Active = false);
                });
            },
        };
        back.owner.localRotation = Dice.Any.Between(-15, 15);
        // Needs no waiting, since the frame is still hidden and already has its rarity when the
        // visuals appear.
        ShowRarity();
    }

    protected override void OnNewSpriteSet(Sprite? sprite)
    {
        // The cell may have become empty while the picture was loading.
        if (ItemData == null)
        {
            // Gives up the late picture and passes null on, so the icon is switched off below.
            ReleaseImage();
            sprite = null;
        }
        base.OnNewSpriteSet(sprite);
        NullCheck.SetActive(icon, sprite != null);
    }

    protected override void Hide()
    {
        base.Hide();
        // OnNewSpriteSet may have switched the icon off when there was no sprite.
        NullCheck.SetActive(icon, true);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        amountTween?.Kill();
        popupTween?.Kill();
    }

    /// A square cell. Without <paramref name="tips"/> a press goes to the button around the cell, and only a long press explains the item.
    public static UIReward Create(float size = 128, bool tips = true)
    {
        // The text grows with the cell up to 30, which size 120 reaches. Its box below is placed
        // so that its middle lies 24 above the lower edge, or a fifth of the size in small cells:
        // at size 128 the box is 36 high and starts at 24 − 18 = 6.
        var amount = Skin.Words("", Math.Min(30, size * 0.25f), align: HorizontalAlignment.Right, wrap: false, smallest: 17.5f);
        var icon = new Icon { preserveAspect = true };
        var frame = new Piece("cell-empty");
        var halo = new Piece("glow") { raycastTarget = false, color = Color.Clear };
        var rarity = new UIRarity { frame = frame, halo = halo };
        SceneObject back = LoadedSkeleton.Create("things/reward-back", Skin.Middle(size, size), out var backFX),
            front = LoadedSkeleton.Create("things/reward-front", Skin.Middle(size, size), out var frontFX),
            visuals =
                new("Visuals", RectTransform.Fill())
                {
                    new SceneObject("Frame", RectTransform.Fill(), frame),
                    new SceneObject("Halo", Skin.Middle(size * 1.3f, size * 1.3f), halo),
                    new SceneObject("Icon", Skin.Middle(size * 0.84f, size * 0.84f, 0, -size * 0.03f), icon),
                    new SceneObject(
                        "Amount",
                        new RectTransform
                        {
                            anchorMin = new(0, 0),
                            anchorMax = new(1, 0),
                            pivot = new(0.5f, 0),
                            sizeDelta = new(-size * 0.12f, amount.size * 1.2f),
                            anchoredPosition = new(0, Math.Min(24, size * 0.2f) - amount.size * 0.6f),
                        },
                        amount
                    ),
                };
        foreach (var light in (ReadOnlySpan<SceneObject>)[back, front])
        {
            // Size 128 gives a scale of about 0.74. Both effects stay off until StartPopupAnim
            // switches them on.
            light.localScale = new(size / 174);
            light.Active = false;
        }
        // Shared by the object and the cell, so the opacity set in Init applies to the whole cell.
        var group = new CanvasGroup();
        var cell = new UIReward
        {
            icon = icon,
            amountText = amount,
            rarity = rarity,
            canvasGroup = group,
            visualItemDataHolder = visuals,
            frontFX = frontFX,
            backFX = backFX,
        };
        // The visuals lie between the two effects. Add returns the cell itself, which is the
        // result.
        return new SceneObject(
            "Reward",
            Skin.Middle(size, size),
            group,
            rarity,
            tips ? new ClickToolTipOpener() : new HoldToolTipOpener { holdTime = 0.6f }
        )
        {
            back,
            visuals,
            front,
        }.Add(cell);
    }
}
