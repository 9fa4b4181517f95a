using System.Numerics;

namespace Tarnwick.Main.UI;

/// The open menus and popups of the present scene, from the lowest to the top.
public sealed class SceneHistory
{
    readonly List<BaseMenu> menuStack = [];
    readonly List<BasePopup> popupStack = [];

    public IReadOnlyList<BaseMenu> Menus => menuStack;
    public IReadOnlyList<BasePopup> Popups => popupStack;
    public int MenuCount => menuStack.Count;
    public int PopupCount => popupStack.Count;
    public bool IsMenuActive => MenuCount > 0;
    public bool IsPopupActive => PopupCount > 0;
    public BaseMenu? CurrentMenu => menuStack.LastOrDefault();
    public BasePopup? CurrentPopup => popupStack.LastOrDefault();

    public void Push(BaseMenu menu) => menuStack.Add(menu);

    public BaseMenu PopMenu()
    {
        var menu = menuStack[^1];
        menuStack.RemoveAt(menuStack.Count - 1);
        return menu;
    }

    /// Each popup is a little closer to the camera than the one below.
    public void Push(BasePopup popup)
    {
        popupStack.Add(popup);
        popup.owner.localPosition -= new Vector3(0, 0, PopupCount);
    }

    public void Remove(BasePopup popup) => popupStack.Remove(popup);
}
