using Tarnwick.Engine;
using Tarnwick.Main.Core;

namespace Tarnwick.Main.UI;

/// A switch that shows whether it is on.
public sealed class SwitchView : Component
{
    readonly Piece picture = new("toggle-off");

    public static Toggle Create(RectTransform rect)
    {
        var (view, toggle) = (new SwitchView(), new Toggle());
        toggle.onValueChanged.Add(_ => view.Show());
        _ = new SceneObject("Switch", rect, view.picture, toggle, new GenericToggleSFX(GenericButtonSfxEnum.Select), view);
        return toggle;
    }

    public static SceneObject Create(RectTransform rect, out Toggle control) => (control = Create(rect)).owner;

    protected override void OnStart() => Show();

    void Show() => picture.Name = Get<Toggle>()!.isOn ? "toggle-on" : "toggle-off";
}
