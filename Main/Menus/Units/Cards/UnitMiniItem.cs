using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Units;

/// The small card, for choosing among many.
public sealed partial class UnitMiniItem : UIUnit
{
    public enum State
    {
        BASIC,
        LOCKED,
        DEAD,
        SELECTED,
        HIDDEN,
    }

    static readonly Color shade = Color.Hex("#7A6A9E");

    /// Shows what this kind of list wants to know beside.
    public required Updater updater;

    /// By `State`.
    public MultiStateUI.State[] states = [new(), new(), new(), new(), new()];

    public void Init(PlayableUnitConfig? unitConfig, bool selected, Action? click)
    {
        InitBase(unitConfig, unitConfig?.unitData, click);
        if (unitConfig == null)
        {
            ChangeState(State.HIDDEN);
            return;
        }
        updater.Init(unitConfig);
        ChangeState(
            unitConfig.startingHpPercentage == 0 ? State.DEAD
            : selected ? State.SELECTED
            : unitConfig.Locked ? State.LOCKED
            : State.BASIC
        );
    }

    public void ChangeState(State state) => multiState.ChangeState(states[(int)state]);

    public void UpdateSelected(bool selected) => ChangeState(selected ? State.SELECTED : State.BASIC);

    public T? GetUpdater<T>()
        where T : Updater => updater as T;

    public override void Show(bool fade)
    {
        opacity.owner.SetActive(true);
        base.Show(fade);
    }

    public void Hide() => opacity.owner.SetActive(false);

    protected override void OnDestroy() => updater.OnDestroy();

    /// With <paramref name="health"/> a bar stands in the place of the stars. On <paramref name="paper"/> a golden ring shows who is chosen, on dark ground a light one.
    public static UnitMiniItem Create(float width, bool health = false, bool paper = false)
    {
        var strength = Skin.Words("", 26, wrap: false);
        var stat = ModifiedStat.Of(strength);
        Piece frame = new("cell-common"),
            sign = new("sign-lock") { raycastTarget = false, preserveAspect = true };
        var face = new Icon { raycastTarget = false };
        SceneObject chosen = Skin.Art(paper ? "chosen" : "card-chosen", RectTransform.Fill(-8, -8, -8, -8)),
            agreed = Skin.Art("badge-ok", Skin.At(104, -10, 44, 44)),
            boost = Skin.Art("items/EventBoost", Skin.At(1, -1, 42, 42)),
            mercenary = Skin.Art("menus/Team", Skin.At(98, 8, 34, 34)),
            signPlace = new("Sign", Skin.At(43, 29, 52, 52), sign),
            stars = UIStarContainer.Create(Skin.At(0, 130, 138, 24), 23, out var row);
        var life = new Piece("life-ally") { raycastTarget = false, fill = ImageFill.Horizontal };
        var lifeBar = new SceneObject("Life", Skin.At(12, 126, 114, 28), new Piece("life-frame") { raycastTarget = false })
        {
            new SceneObject("Fill", RectTransform.Fill(4, 4, 4, 4), life),
        };
        var look = new MultiStateUI();
        var button = new Button();
        UnitMiniItem item = null!;
        item = new()
        {
            icon = new LoadedImage { icon = face },
            power = stat,
            opacity = new() { fadeTime = 0.2f },
            multiState = look,
            stars = health ? null : row,
            updater = health
                ? new HPUpdater
                {
                    boostIcon = boost,
                    lifebar = life,
                    mercenaryIcon = mercenary,
                }
                : new BoostUpdater { boostIcon = boost },
        };
        item.updater.item = item;
        item.states =
        [
            new() { changes = () => Dress(null, false) },
            new() { changes = () => Dress("sign-lock", false) },
            new() { changes = () => Dress("stats/EnemyPower", false) },
            new() { changes = () => Dress(null, true) },
            new() { changes = () => item.owner.SetActive(false) },
        ];
        button.onClick.Add(item.OnClick);
        button.onRefused.Add(() => PopupManager.NotifyUserLoca("EDIT_TEAM_NOT_ADMITTED"));
        mercenary.SetActive(false);
        // Larger cards are the same card, seen from nearer.
        var body = new SceneObject("Body", Skin.Middle(138, 152), item.opacity, new CanvasGroup())
        {
            chosen,
            new SceneObject("Frame", RectTransform.Fill(), frame),
            new SceneObject("Face", Skin.At(15, 15, 108, 108), face),
            new SceneObject("Field", Skin.At(17, 94, 104, 33), new Image { color = Skin.Night.WithAlpha(0.7f), raycastTarget = false })
            {
                new SceneObject("Power", RectTransform.Fill(2, 2, 0, 2), strength, stat),
            },
            health ? lifeBar : stars,
            signPlace,
            mercenary,
            boost,
            agreed,
        };
        body.localScale = new(width / 138);
        return new SceneObject(
            "Hero",
            Skin.Middle(width, width * 152 / 138),
            item.icon,
            look,
            button,
            new GenericButtonSFX(GenericButtonSfxEnum.Select)
        )
        {
            body,
        }.Add(item);

        void Dress(string? mark, bool selected)
        {
            item.owner.SetActive(true);
            frame.Name = mark == "stats/EnemyPower" ? UIRarity.FrameOf(Rarity.COMMON) : FrameOf(item.data!.rarity);
            item.icon.originalColor = mark == null ? Color.White : shade;
            if (item.icon.IsLoaded)
                face.color = item.icon.originalColor.Value;
            signPlace.SetActive(mark != null);
            if (mark != null)
                sign.Name = mark;
            chosen.SetActive(selected);
            agreed.SetActive(selected);
            button.interactable = mark != "sign-lock";
        }
    }
}
