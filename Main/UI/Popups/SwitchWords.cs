using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// The words beside a switch, which press it, too. Keys only stop at the switch itself.
public sealed class SwitchWords(Toggle toggle) : Component, IPointerDown, IPointerUp, IPointerClick
{
    public SceneObject Over(RectTransform rect) => new("Words", rect, new Image { color = Color.Clear }, this);

    public void OnPointerDown(PointerEvent e) => toggle.OnPointerDown(e);

    public void OnPointerUp(PointerEvent e) => toggle.OnPointerUp(e);

    public void OnPointerClick(PointerEvent e) => toggle.OnPointerClick(e);
}
