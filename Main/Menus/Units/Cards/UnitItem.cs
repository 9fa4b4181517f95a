using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Units;

/// The large card: who it is, how strong, how far the next star. Heroes whom the player does not have stand in the shade.
public sealed class UnitItem : UIUnit
{
    public enum State
    {
        OWNED,
        AVAILABLE,
        LOCKED,
    }

    static readonly Color nearly = Color.Hex("#C9BCE8");
    static readonly Color away = Color.Hex("#7A6A9E");

    /// The body of the card: hidden until its turn comes.
    public required SceneObject content;
    public required Label nameText;

    /// "There is something to do here."
    public required SceneObject badge;
    public ShardCount? shard;
    public required ModifiedStat lvl;

    /// By `State`.
    public MultiStateUI.State[] states = [new(), new(), new()];

    bool listens;

    protected override AssetReference? Face => Assets.IsKnown(data?.ultimateHudIcon) ? data!.ultimateHudIcon : base.Face;

    public void Init(PlayableUnitConfig? unitConfig, PlayableUnitData unitData, Action? click)
    {
        InitBase(unitConfig, unitData, click);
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
        shard?.Init(utils!.shardCountText, utils.upgradeAvailable);
        badge.SetActive(utils!.upgradeAvailable || utils.canLevelUp);
        if (config == null)
            return;
        lvl.Set(TextProvider.GetText("UNIT_LIST_LEVEL") + config.GetLevel(), config.IsLinkedLvl);
        Listen();
    }

    protected override void OnEnable() => Listen();

    void Listen()
    {
        if (listens || config == null || !HasOwner || !IsRunning)
            return;
        listens = true;
        this.ListenFromLast(OnUnitUpdate, Notification.Type.UNIT_CONFIG_UPDATE);
    }

    void OnUnitUpdate(Notification notification)
    {
        if (notification is UnitConfigUpdateNotification update && config != null && update.unitId == data?.internalId)
            ShowPower();
    }

    public override void Show(bool fade)
    {
        content.SetActive(true);
        base.Show(fade);
    }

    public void Hide() => content.SetActive(false);

    public static UnitItem Create(float width, float height)
    {
        const float rim = 17;
        const float foot = 90;
        var inner = width - 2 * rim;
        Label name = Skin.Words("", 30, wrap: false, smallest: 20),
            strength = Skin.Words("", 24, wrap: false, align: HorizontalAlignment.Left),
            level = Skin.Words("", 26, wrap: false);
        var frame = new Piece("cell-common");
        var face = new Icon { raycastTarget = false };
        var levelBadge = new Piece("badge-level") { raycastTarget = false };
        SceneObject stars = UIStarContainer.Create(Skin.At(rim, height - 137, inner, 40), 40, out var starRow),
            lockIcon = Skin.Art("sign-lock", RectTransform.At(Anchor.UpperCenter, 0, 34 - height * 0.34f, 68, 68)),
            power =
                new("Power", Skin.At(rim + 4, height - 63, 110, 38))
                {
                    Skin.Art("stats/Power", Skin.At(0, 2, 34, 34)),
                    new SceneObject("Number", Skin.At(35, 0, 74, 37), strength, ModifiedStat.Of(strength)),
                },
            badge = Skin.Art("badge", RectTransform.At(Anchor.UpperRight, 4, 6, 44, 44))
                .With(
                    new SceneObject("Mark", RectTransform.Fill(0, 0, 0, 3), new Label("!", 26) { horizontal = HorizontalAlignment.Center })
                );
        var levelStat = ModifiedStat.Of(level, Skin.Cream);
        levelStat.states =
        [
            new() { changes = () => levelBadge.Name = "badge-level" },
            new() { changes = () => levelBadge.Name = "badge-linked" },
        ];
        var levelSign = new SceneObject(
            "Level",
            Skin.At(8, 8, 110, 44),
            levelBadge,
            levelStat,
            new Row { padding = new(14, 14, 2, 6) },
            new SizeFitter { horizontalFit = FitMode.PreferredSize }
        )
        {
            new SceneObject("Number", Skin.Middle(70, 32), level),
        };
        var shard = ShardCount.Create(24);
        var shardPlace = new Row();
        var content = new SceneObject("Content", RectTransform.Fill())
        {
            new SceneObject("Frame", RectTransform.Fill(), frame),
            new SceneObject("Window", Skin.At(rim, rim, inner, height - rim - foot - 24), new RectMask())
            {
                new SceneObject("Face", RectTransform.At(Anchor.UpperCenter, 0, 0, inner, inner * 270 / 220), face),
            },
            Skin.Art("card-foot", Skin.At(rim, height - 115, inner, foot)),
            stars,
            new SceneObject("Name", Skin.At(rim + 6, height - 97, inner - 12, 38), name),
            power,
            new SceneObject("Next star", Skin.At(rim + 6, height - 64, inner - 12, 40), shardPlace) { shard.owner },
            levelSign,
            lockIcon,
            badge,
        };
        var look = new MultiStateUI();
        var item = new UnitItem
        {
            icon = new LoadedImage { icon = face },
            power = strength.owner.Get<ModifiedStat>()!,
            opacity = new() { fadeTime = 0.2f },
            multiState = look,
            stars = starRow,
            content = content,
            nameText = name,
            badge = badge,
            shard = shard,
            lvl = levelStat,
        };
        item.states =
        [
            new() { changes = () => Dress(true, Color.White, false) },
            new() { changes = () => Dress(false, nearly, false) },
            new() { changes = () => Dress(false, away, true) },
        ];
        return new SceneObject(
            "Hero",
            Skin.Middle(width, height),
            item.icon,
            item.opacity,
            look,
            new CanvasGroup(),
            new Button(item.OnClick),
            new GenericButtonSFX(GenericButtonSfxEnum.Open)
        )
        {
            content,
        }.Add(item);

        void Dress(bool owned, Color light, bool locked)
        {
            frame.Name = locked ? UIRarity.FrameOf(Rarity.COMMON) : FrameOf(item.data!.rarity);
            // Its colour belongs to the loaded picture, which fades it in.
            item.icon.originalColor = light;
            if (item.icon.IsLoaded)
                face.color = light;
            foreach (var part in (ReadOnlySpan<SceneObject>)[stars, power, levelSign])
                part.SetActive(owned);
            lockIcon.SetActive(locked);
            shardPlace.childAlignment = owned ? Anchor.MiddleRight : Anchor.MiddleCenter;
        }
    }
}
