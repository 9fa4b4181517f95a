/*
 * Builds and fills the large card of one hero, owned or not. Create lays out the scene once. Init
 * then fills it: InitBase stores the data and loads the face, a state picked from ownership and
 * shards dresses the card, and shard count and badge follow from the UnitItemUtils. Owned cards
 * also subscribe to config updates through Listen, which both Init and OnEnable call because
 * either can come last. Show and Hide switch only the content, while the card's own object stays
 * as it is.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Units;

/// The large hero card. Heroes that the player does not have are shaded.
public sealed class UnitItem : UIUnit
{
    /// <summary>
    /// The values index the states array, so both must keep the same order.
    /// </summary>
    public enum State
    {
        OWNED,
        AVAILABLE,
        LOCKED,
    }

    static readonly Color nearly = Color.Hex("#C9BCE8");
    static readonly Color away = Color.Hex("#7A6A9E");

    /// Hidden until the card fades in.
    readonly SceneObject content = new("Content", RectTransform.Fill());
    readonly Piece frame = new("cell-common");
    readonly Label nameText = Skin.Words("", 30, wrap: false, smallest: 20);
    readonly Label level = Skin.Words("", 26, wrap: false);
    readonly Piece levelBadge = new("badge-level") { raycastTarget = false };
    public readonly ModifiedStat lvl;
    readonly Piece padlock = new("sign-lock") { raycastTarget = false };
    readonly ShardCount shard = ShardCount.Create(24);
    readonly Row shardPlace = new();
    readonly Button button;

    /// Shown when the hero can get a star, or more quietly when it can only get a level.
    readonly SceneObject badge = new("Badge", RectTransform.At(Anchor.UpperRight, 4, 6, 44, 44));
    readonly Piece badgeShape = new("badge") { raycastTarget = false };
    readonly Label badgeMark = new("!", 26) { horizontal = HorizontalAlignment.Center };

    /// By `State`.
    readonly MultiStateUI.State[] states;

    /// <summary>
    /// Set at the first subscription, and keeps later calls of Listen from adding a second one.
    /// </summary>
    bool listens;

    UnitItem()
        : base(new Icon { raycastTarget = false }, Skin.Words("", 24, wrap: false, align: HorizontalAlignment.Left), new() { size = 40 })
    {
        button = new(OnClick);
        lvl = new()
        {
            text = level,
            states =
            [
                new() { changes = () => levelBadge.Name = "badge-level" },
                new() { changes = () => levelBadge.Name = "badge-linked" },
            ],
        };
        // These run when Init selects a state, by which time InitBase has set the data that Dress
        // reads.
        states =
        [
            new() { changes = () => Dress(true, Color.White, false) },
            new() { changes = () => Dress(false, nearly, false) },
            new() { changes = () => Dress(false, away, true) },
        ];
    }

    /// <summary>
    /// Takes the ultimate's picture when the assets know it and otherwise the hero's icon. InitBase
    /// reads this after it has stored data.
    /// </summary>
    protected override AssetReference? Face => Assets.IsKnown(data?.ultimateHudIcon) ? data!.ultimateHudIcon : base.Face;

    public void Init(PlayableUnitConfig? unitConfig, PlayableUnitData unitData, Action? click)
    {
        // Must come first: it sets config, data and utils for the steps below. As unitData is
        // required, utils is not null afterwards.
        InitBase(unitConfig, unitData, click);
        button.Enabled = click != null;
        // Ownership is tested first, so shards matter only without a config: enough of them give
        // AVAILABLE, too few give LOCKED.
        multiState.ChangeState(
            states[
                (int)(
                    config != null ? State.OWNED
                    : utils!.unlockAvailable ? State.AVAILABLE
                    : State.LOCKED
                )
            ]
        );
        nameText.text = unitData.GetNameLoca();
        shard.Init(unitData.GetShardIcon(), utils!.shardCountText, utils.upgradeAvailable);
        // upgradeAvailable also holds for a hero that can be unlocked, so the exclamation mark
        // covers that too. It wins over the plus for a level when both apply.
        badge.Active = utils!.upgradeAvailable || utils.canLevelUp;
        (badgeShape.Name, badgeMark.text) = utils.upgradeAvailable ? ("badge", "!") : ("badge-level", "+");
        // Without a config there is no level to show and no update to wait for.
        if (config == null)
            return;
        lvl.Set(TextProvider.GetText("UNIT_LIST_LEVEL") + config.GetLevel(), config.IsLinkedLvl);
        Listen();
    }

    protected override void OnEnable() => Listen();

    void Listen()
    {
        // A subscription needs a config and an active card in the scene. If one is missing the
        // call does nothing, and the next Init or OnEnable tries again.
        if (listens || config == null || !HasOwner || !IsActiveAndEnabled)
            return;
        listens = true;
        this.ListenFromLast(OnUnitUpdate, Notification.Type.UNIT_CONFIG_UPDATE);
    }

    /// <summary>
    /// Refreshes the power alone; level, shards and badge keep what Init gave them until it runs
    /// again.
    /// </summary>
    void OnUnitUpdate(Notification notification)
    {
        if (notification is UnitConfigUpdateNotification update && config != null && update.unitId == data?.internalId)
            ShowPower();
    }

    public override void Show(bool fade)
    {
        content.Active = true;
        base.Show(fade);
    }

    public void Hide() => content.Active = false;

    /// <summary>
    /// Stars, power and level go with ownership, the padlock with locked. An AVAILABLE card thus
    /// has none of them and shows its shards in the middle.
    /// </summary>
    void Dress(bool owned, Color light, bool locked)
    {
        // A locked hero gets the common frame whatever its rarity.
        frame.Name = locked ? UIRarity.FrameOf(Rarity.COMMON) : FrameOf(data!.rarity);
        // The loaded picture fades in to this colour.
        icon.originalColor = light;
        // A picture that is already loaded may have its fade-in behind it, so its colour is set
        // directly.
        if (icon.IsLoaded)
            face.color = light;
        stars!.owner.Active = owned;
        power.owner.Active = owned;
        lvl.owner.Active = owned;
        padlock.owner.Active = locked;
        // Owned cards have the power at the left of this row, so the shards move to the right;
        // otherwise the row is free for them.
        shardPlace.childAlignment = owned ? Anchor.MiddleRight : Anchor.MiddleCenter;
    }

    public static UnitItem Create(float width, float height)
    {
        const float rim = 17;
        const float foot = 90;
        // A width of 254 leaves 220 between the rims and makes the face 270 high. The window is
        // only height - 131 high, and its mask cuts off the rest of the face.
        var inner = width - 2 * rim;
        var item = new UnitItem();
        return new SceneObject(
            "Hero",
            Skin.Middle(width, height),
            item.icon,
            item.opacity,
            item.multiState,
            new CanvasGroup(),
            item.button,
            new GenericButtonSFX(GenericButtonSfxEnum.Open)
        )
        {
            item.content.With(
                new SceneObject("Frame", RectTransform.Fill(), item.frame),
                new SceneObject("Window", Skin.At(rim, rim, inner, height - rim - foot - 24), new RectMask())
                {
                    new SceneObject("Face", RectTransform.At(Anchor.UpperCenter, 0, 0, inner, inner * 270 / 220), item.face),
                },
                Skin.Art("card-foot", Skin.At(rim, height - 115, inner, foot)),
                new SceneObject("Stars", Skin.At(rim, height - 137, inner, 40), item.stars),
                new SceneObject("Name", Skin.At(rim + 6, height - 97, inner - 12, 38), item.nameText),
                new SceneObject("Power", Skin.At(rim + 4, height - 63, 110, 38), item.power)
                {
                    Skin.Art("stats/Power", Skin.At(0, 2, 34, 34)),
                    new SceneObject("Number", Skin.At(35, 0, 74, 37), item.strength),
                },
                new SceneObject("Next star", Skin.At(rim + 6, height - 64, inner - 12, 40), item.shardPlace) { item.shard.owner },
                new SceneObject(
                    "Level",
                    Skin.At(8, 8, 110, 44),
                    item.levelBadge,
                    item.lvl,
                    new Row { padding = new(14, 14, 2, 6) },
                    new SizeFitter { horizontalFit = FitMode.PreferredSize }
                )
                {
                    new SceneObject("Number", Skin.Middle(70, 32), item.level),
                },
                new SceneObject("Lock", RectTransform.At(Anchor.UpperCenter, 0, 34 - height * 0.34f, 68, 68), item.padlock),
                item.badge.With(
                    new SceneObject("Shape", RectTransform.Fill(), item.badgeShape),
                    new SceneObject("Mark", RectTransform.Fill(0, 0, 0, 3), item.badgeMark)
                )
            ),
        }.Add(item);
    }
}
