using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Events;

/// A tab over the posters, and what it lists: some states, or some kinds.
public sealed class EventTab : Tab
{
    public enum State
    {
        BASIC,
        LOCKED,
    }

    static readonly Dictionary<MenuEvents.Type, string> icons = new()
    {
        [MenuEvents.Type.HERO] = "modes/HeroEvent",
        [MenuEvents.Type.MINING] = "modes/MiningEvent",
        [MenuEvents.Type.SEASONAL] = "modes/RegionEvent",
        [MenuEvents.Type.DAILY_LOGIN] = "menus/DailyLogin",
    };

    public required CanvasGroup face;

    /// Nothing for all.
    public EventData.EventState[]? states;
    public MenuEvents.Type[]? Types { get; set; }

    public void SetState(State state) => face.alpha = state == State.LOCKED ? 0.45f : 1;

    protected override void Show(bool selected) => bg.Name = selected ? "button-blue" : "panel-dusk";

    public static EventTab Create(MenuEvents.Type[]? types)
    {
        var words = Skin.Words("", 36, wrap: false, smallest: 20);
        var (bg, button) = (new Piece("panel-dusk"), new Button { isSoft = false });
        var face = new CanvasGroup { blocksRaycasts = false };
        var tab = new EventTab
        {
            title = words,
            bg = bg,
            button = button,
            face = face,
        };
        new SceneObject(
            "Tab",
            Skin.Middle(types == null ? 180 : 258, 88),
            bg,
            button,
            new GenericButtonSFX(GenericButtonSfxEnum.Select),
            tab
        )
        {
            new SceneObject("Face", RectTransform.Fill(), face)
            {
                types == null ? null : Skin.Art(icons[types[0]], RectTransform.At(Anchor.MiddleLeft, 22, 4, 54, 54)),
                new SceneObject("Title", RectTransform.Fill(types == null ? 18 : 80, 18, 6, 12), words),
            },
        };
        return tab;
    }
}
