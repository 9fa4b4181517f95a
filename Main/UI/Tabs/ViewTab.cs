/*
 * A press only hands the tab to the given function and selects nothing by itself. Selection
 * changes just the background piece, which is created in its unselected form, so Create needs no
 * first call of Show.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Core;

namespace Tarnwick.Main.UI;

/// A small tab that fits into a popup.
public sealed class ViewTab : Tab
{
    public static ViewTab Create(string key, Action<Tab> choose)
    {
        var tab = new ViewTab { title = Skin.Words("", 36, wrap: false, smallest: 22), bg = new("panel-dusk") };
        tab.button.onClick.Add(() => choose(tab));
        tab.Init(key);
        return new SceneObject("View", Skin.Middle(192, 90), tab.bg, tab.button, new GenericButtonSFX(GenericButtonSfxEnum.Select))
        {
            new SceneObject("Title", RectTransform.Fill(14, 14, 4, 12), tab.title),
        }.Add(tab);
    }

    protected override void Show(bool selected) => bg.Name = selected ? "button-blue" : "panel-dusk";
}
