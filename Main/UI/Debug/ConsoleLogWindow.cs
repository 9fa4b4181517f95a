/*
 * Collects log lines in a queue and shows them as one text, scrolled to the newest. LogMessage
 * fills the queue and sets a flag; OnFrame rebuilds the text when the flag is set and the window
 * is enabled. Lines are also collected while it is disabled, since the subscription lasts from
 * OnCreate to OnDestroy.
 */
using System.Collections.Concurrent;
using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// The last lines of the log.
public sealed class ConsoleLogWindow : Component, IDebugWindow
{
    const int lineCountLimit = 100;
    const int maxCharCountForDisplay = 5000;

    public required Label textMesh;
    public required ScrollView scrollRect;

    /// Written by any thread.
    readonly ConcurrentQueue<string> lines = [];
    bool isEnabled;
    bool messageDirty;

    protected override void OnCreate() => Log.Written += LogMessage;

    protected override void OnDestroy() => Log.Written -= LogMessage;

    /// <summary>
    /// Marks the text as outdated, so that lines logged while disabled appear in the next frame.
    /// </summary>
    public void Enable() => isEnabled = messageDirty = true;

    public void Disable() => isEnabled = false;

    void LogMessage(LogLevel level, string text)
    {
        foreach (var line in text.Split('\n'))
            lines.Enqueue(level == LogLevel.Info ? line : $"{level.ToString().ToUpperInvariant()} {line}");
        while (lines.Count > lineCountLimit)
            lines.TryDequeue(out _);
        // Set after the lines are queued, so a frame that sees the flag also finds them.
        messageDirty = true;
    }

    public void CopyText() => Input.WriteClipboard(string.Join('\n', lines));

    protected override void OnFrame()
    {
        if (!isEnabled || !messageDirty)
            return;
        // Cleared before the queue is read: a line that arrives during the join sets it again and
        // is shown a frame later.
        messageDirty = false;
        var text = string.Join('\n', lines);
        // Keeps the end. 100 lines of 80 characters make 8099 with the breaks, so the first 3099
        // are dropped.
        textMesh.text = text.Length > maxCharCountForDisplay ? text[^maxCharCountForDisplay..] : text;
        StartRoutine(UpdateScrollBar());
    }

    /// The height of the text is known only after the next frame.
    System.Collections.IEnumerator UpdateScrollBar()
    {
        yield return null;
        yield return null;
        scrollRect.normalizedPosition = default;
    }

    public static SceneObject Create(RectTransform rect, out ConsoleLogWindow window)
    {
        var text = Skin.Sentence("", 18, Color.White, align: HorizontalAlignment.Left);
        (text.vertical, text.richText) = (VerticalAlignment.Top, false);
        var list = Skin.Scroll(rect, false, new Column { stretchAcross = true }, out var view);
        view.content.owner.Add(new SceneObject("Text", Skin.Middle(100, 20), text));
        window = new() { textMesh = text, scrollRect = view };
        list.Add(window);
        return list;
    }
}
