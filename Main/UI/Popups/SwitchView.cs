using Tarnwick.Engine;
using Tarnwick.Main.Core;

namespace Tarnwick.Main.UI;

/// A switch that shows whether it is on.
public sealed class SwitchView : Component
{
    public required Piece picture;

    public static SceneObject Create(RectTransform rect, out Toggle control)
    {
        var picture = new Piece("toggle-off");
        var toggle = control = new Toggle();
        toggle.onValueChanged.Add(on => picture.Name = on ? "toggle-on" : "toggle-off");
        return new(
            "Switch",
            rect,
            picture,
            toggle,
            new GenericToggleSFX(GenericButtonSfxEnum.Select),
            new SwitchView { picture = picture }
        );
    }

    protected override void OnStart() => picture.Name = Get<Toggle>()!.isOn ? "toggle-on" : "toggle-off";
}
