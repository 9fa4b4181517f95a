namespace Tarnwick.Main.UI;

/// A menu with a panel for each tab. Each tab keeps its scroll position.
public abstract class TabPanelMenu<T, TPanel> : TabMenu<T>
    where T : Tab
    where TPanel : class, ITabPanel
{
    protected TPanel? currentPanel;

    public virtual void OpenPanel(string titleKey, TPanel panel)
    {
        currentPanel = panel;
        panel.Open(selected?.ScrollValue ?? 1);
    }

    public void ClosePanel()
    {
        if (currentPanel == null)
            return;
        if (selected != null)
            selected.ScrollValue = currentPanel.ScrollValue;
        currentPanel.Close();
    }
}
