/*
 * Builds and fills the small card for picking heroes, with stars or, for castles, a health bar.
 * Create lays out a body of fixed size and scales it. Init then stores the config through
 * InitBase, hands it to the updater and chooses a state. The states all end in Dress, which sets
 * frame, shade, sign, selection marks and button together, so later changes go through ChangeState
 * and not to the single parts.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Units;

/// The small hero card, for selections.
public sealed partial class UnitMiniItem : UIUnit
{
    /// <summary>
    /// The values index the states array, so they must run from 0 without gaps.
    /// </summary>
    public enum State
    {
        BASIC,
        LOCKED,
        DEAD,
        SELECTED,
        HIDDEN,
    }

    static readonly Color shade = Color.Hex("#7A6A9E");

    readonly Piece frame = new("cell-common");
    readonly Piece sign = new("sign-lock") { raycastTarget = false, preserveAspect = true };
    readonly SceneObject chosen;
    readonly SceneObject agreed = Skin.Art("badge-ok", Skin.At(104, -10, 44, 44));
    readonly SceneObject boost = Skin.Art("items/EventBoost", Skin.At(1, -1, 42, 42));
    readonly SceneObject mercenary = Skin.Art("menus/Team", Skin.At(98, 8, 34, 34));
    readonly Piece life = new("life-ally") { raycastTarget = false, fill = ImageFill.Horizontal };
    readonly Button button;

    /// <summary>
    /// The health flag fixes its type: HPUpdater for cards with a bar, BoostUpdater for the others.
    /// </summary>
    readonly Updater updater;

    /// By `State`.
    readonly MultiStateUI.State[] states;

    /// <summary>
    /// With a health bar the base gets no stars, and InitBase then skips them.
    /// </summary>
    UnitMiniItem(bool health, bool paper)
        : base(new Icon { raycastTarget = false }, Skin.Words("", 26, wrap: false), health ? null : new() { size = 23 })
    {
        chosen = Skin.Art(paper ? "chosen" : "card-chosen", RectTransform.Fill(-8, -8, -8, -8));
        // Only HPUpdater sets this sign, so on cards with stars it has to be off from the start.
        mercenary.Active = false;
        button = new(OnPress);
        button.onRefused.Add(() => PopupManager.NotifyUserLoca("EDIT_TEAM_NOT_ADMITTED"));
        updater = health ? new HPUpdater(this, boost, life, mercenary) : new BoostUpdater(this, boost);
        states = [.. Enum.GetValues<State>().Select(s => new MultiStateUI.State { changes = () => Dress(s) })];
    }

    public void Init(PlayableUnitConfig? unitConfig, bool selected, Action? click)
    {
        InitBase(unitConfig, unitConfig?.unitData, click);
        if (unitConfig == null)
        {
            // data is null here, so HIDDEN is the one state that works: Dress leaves before it
            // reads the rarity. The updater is skipped because it needs a config.
            ChangeState(State.HIDDEN);
            return;
        }
        updater.Init(unitConfig);
        // The order is the priority: a hero without health is DEAD even if selected, and a
        // selected one is SELECTED even if Locked.
        ChangeState(
            unitConfig.startingHpPercentage == 0 ? State.DEAD
            : selected ? State.SELECTED
            : unitConfig.Locked ? State.LOCKED
            : State.BASIC
        );
    }

    /// The second press of a double click would take back what the first has chosen.
    void OnPress()
    {
        if (!Pointer.IsSecondPress)
            OnClick();
    }

    public void ChangeState(State state) => multiState.ChangeState(states[(int)state]);

    /// <summary>
    /// Goes by selected alone: false gives BASIC without a look at health or Locked.
    /// </summary>
    public void UpdateSelected(bool selected) => ChangeState(selected ? State.SELECTED : State.BASIC);

    /// <summary>
    /// Gives null if the card has another kind of updater. HPUpdater derives from BoostUpdater, so
    /// asking for BoostUpdater works on both kinds of card.
    /// </summary>
    public T? GetUpdater<T>()
        where T : Updater => updater as T;

    public override void Show(bool fade)
    {
        opacity.owner.Active = true;
        base.Show(fade);
    }

    /// <summary>
    /// Switches off the body only, and the outer object with the card's size stays active. The
    /// state HIDDEN switches off the whole card.
    /// </summary>
    public void Hide() => opacity.owner.Active = false;

    protected override void OnDestroy() => updater.OnDestroy();

    void Dress(State state)
    {
        // Comes before the exit, so that a later state switches a hidden card on again.
        owner.Active = state != State.HIDDEN;
        if (state == State.HIDDEN)
            return;
        var mark = state switch
        {
            State.LOCKED => "sign-lock",
            State.DEAD => "stats/EnemyPower",
            _ => null,
        };
        frame.Name = state == State.DEAD ? UIRarity.FrameOf(Rarity.COMMON) : FrameOf(data!.rarity);
        // The face is shaded just when there is a sign, for LOCKED and DEAD. The colour is kept
        // for a picture that is still loading, and a loaded one gets it directly below.
        icon.originalColor = mark == null ? Color.White : shade;
        if (icon.IsLoaded)
            face.color = icon.originalColor.Value;
        sign.owner.Active = mark != null;
        if (mark != null)
            sign.Name = mark;
        chosen.Active = agreed.Active = state == State.SELECTED;
        // Only LOCKED blocks the button; a DEAD card can still be pressed.
        button.interactable = state != State.LOCKED;
    }

    /// With <paramref name="health"/> a bar replaces the stars. On <paramref name="paper"/> the mark of selected cards is golden instead of
    /// light.
    public static UnitMiniItem Create(float width, bool health = false, bool paper = false)
    {
        var item = new UnitMiniItem(health, paper);
        // Other sizes are scaled.
        var body = new SceneObject("Body", Skin.Middle(138, 152), item.opacity, new CanvasGroup())
        {
            item.chosen,
            new SceneObject("Frame", RectTransform.Fill(), item.frame),
            new SceneObject("Face", Skin.At(15, 15, 108, 108), item.face),
            new SceneObject("Field", Skin.At(17, 94, 104, 33), new Image { color = Skin.Night.WithAlpha(0.7f), raycastTarget = false })
            {
                new SceneObject("Power", RectTransform.Fill(2, 2, 0, 2), item.strength, item.power),
            },
            health
                ? new SceneObject("Life", Skin.At(12, 126, 114, 28), new Piece("life-frame") { raycastTarget = false })
                {
                    new SceneObject("Fill", RectTransform.Fill(4, 4, 4, 4), item.life),
                }
                : new SceneObject("Stars", Skin.At(0, 130, 138, 24), item.stars),
            new SceneObject("Sign", Skin.At(43, 29, 52, 52), item.sign),
            item.mercenary,
            item.boost,
            item.agreed,
        }.Scaled(width / 138);
        // The outer object takes the scaled size: a width of 207 scales the body by 1.5 and gives
        // a height of 228.
        return new SceneObject(
            "Hero",
            Skin.Middle(width, width * 152 / 138),
            item.icon,
            item.multiState,
            item.button,
            new GenericButtonSFX(GenericButtonSfxEnum.Select)
        )
        {
            body,
        }.Add(item);
    }
}
