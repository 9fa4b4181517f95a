/*
 * Describes a filter tab for the list of events, together with its look. Create builds the scene
 * from the given types but leaves states and Types for the caller to set. Show colours the
 * background by selection, while SetState dims the face separately, so the two do not disturb each
 * other.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Events;

/// A tab with the states or the types of events that it lists.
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

    /// <summary>
    /// Lets clicks through to the button on the outer object.
    /// </summary>
    readonly CanvasGroup face = new() { blocksRaycasts = false };

    /// Null for all.
    public EventData.EventState[]? states;
    public MenuEvents.Type[]? Types { get; set; }

    /// <summary>
    /// Only changes the look; the button still reacts when locked.
    /// </summary>
    public void SetState(State state) => face.alpha = state == State.LOCKED ? 0.45f : 1;

    protected override void Show(bool selected) => bg.Name = selected ? "button-blue" : "panel-dusk";

    public static EventTab Create(MenuEvents.Type[]? types)
    {
        var tab = new EventTab { title = Skin.Words("", 36, wrap: false, smallest: 20), bg = new("panel-dusk") };
        return new SceneObject(
            "Tab",
            Skin.Middle(types == null ? 180 : 258, 88),
            tab.bg,
            tab.button,
            new GenericButtonSFX(GenericButtonSfxEnum.Select)
        )
        {
            new SceneObject("Face", RectTransform.Fill(), tab.face)
            {
                // Only the first type picks the icon, so the array must not be empty and that type
                // must be a key of icons. Null gives a tab without an icon, 78 narrower, whose
                // title starts at 18 instead of 80.
                types == null ? null : Skin.Art(icons[types[0]], RectTransform.At(Anchor.MiddleLeft, 22, 4, 54, 54)),
                new SceneObject("Title", RectTransform.Fill(types == null ? 18 : 80, 18, 6, 12), tab.title),
            },
        }.Add(tab);
    }
}
