/*
 * Holds the look, the callbacks and the scroll position of a single tab, but not whether it is
 * selected; its caller keeps track of that and calls Select and Unselect. Both first change the
 * look through Show, which subclasses can override, and then run their callback.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.UI;

/// One tab of a row. It remembers how far its panel was scrolled.
public class Tab : Component
{
    public Label title = Skin.Words("", 32, wrap: false, smallest: 20);
    public Piece bg = new("tab-off");
    public readonly Button button = new() { isSoft = false };

    /// 1 is the top.
    public float ScrollValue { get; set; } = 1;
    public Action? SelectCallback { get; set; }
    public Action? UnselectCallback { get; set; }

    public void Init(string titleKey) => title.text = TextProvider.GetText(titleKey);

    public virtual void Select()
    {
        Show(true);
        SelectCallback?.Invoke();
    }

    public virtual void Unselect()
    {
        Show(false);
        UnselectCallback?.Invoke();
    }

    /// <summary>
    /// Runs the callback without touching the look, even for a tab that is already selected, where
    /// TabMenu.OnSelect returns early.
    /// </summary>
    public void ForceSelectCall() => SelectCallback?.Invoke();

    /// The selected tab overlaps the frame of the page.
    protected virtual void Show(bool selected)
    {
        bg.Name = selected ? "tab-on" : "tab-off";
        bg.owner.rect!.offsetMin = new(0, selected ? 0 : 16);
        (title.color, title.outline) = selected ? (Skin.Ink, 0) : (Skin.Cream, 0.09f);
    }

    public static Tab Create(float width = 240)
    {
        var tab = new Tab();
        new SceneObject("Tab", Skin.Middle(width, 100), tab.button, new SpecificButtonSFX(SoundAssets.Sound("tab")))
        {
            new SceneObject("Look", RectTransform.Fill(), tab.bg),
            new SceneObject("Title", RectTransform.Fill(16, 16, 8, 16), tab.title),
        }.Add(tab);
        // Show reaches the rectangle through the owner of the background, so this must come after
        // the objects are built.
        tab.Show(false);
        return tab;
    }
}
