/*
 * Gathers log lines in a bounded queue and shows them in a scrolling label. LogMessage fills the
 * queue on the thread that writes the log and only raises a flag; OnFrame rebuilds the text from
 * it. Lines are gathered while the window is disabled too, and Enable raises the flag so that they
 * appear then.
 */
using System.Collections.Concurrent;
using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Developer;

/// The last lines of the log.
public sealed class ConsoleLogWindow : Component, IDebugWindow
{
    const int lineCountLimit = 100;
    const int maxCharCountForDisplay = 5000;

    public readonly Label textMesh = Skin.Sentence("", 18, Color.White, align: HorizontalAlignment.Left);
    public readonly ScrollView scrollRect;

    /// Written by any thread.
    readonly ConcurrentQueue<string> lines = [];
    bool isEnabled;
    bool messageDirty;

    public ConsoleLogWindow(RectTransform rect)
    {
        textMesh.vertical = VerticalAlignment.Top;
        textMesh.richText = false;
        scrollRect = Skin.Scroll(rect, false, new Column { stretchAcross = true });
        scrollRect.content.owner.Add(new SceneObject("Text", Skin.Middle(100, 20), textMesh));
        scrollRect.owner.Add(this);
    }

    protected override void OnCreate() => Log.Written += LogMessage;

    protected override void OnDestroy() => Log.Written -= LogMessage;

    public void Enable() => isEnabled = messageDirty = true;

    public void Disable() => isEnabled = false;

    void LogMessage(LogLevel level, string text)
    {
        // A message of three lines takes three of the 100 places, each with its level in front
        // unless that is Info.
        foreach (var line in text.Split('\n'))
            lines.Enqueue(level == LogLevel.Info ? line : $"{level.ToString().ToUpperInvariant()} {line}");
        while (lines.Count > lineCountLimit)
            lines.TryDequeue(out _);
        messageDirty = true;
    }

    public void CopyText() => Input.WriteClipboard(string.Join('\n', lines));

    protected override void OnFrame()
    {
        if (!isEnabled || !messageDirty)
            return;
        // Lowered before the lines are read: one that arrives meanwhile raises it again and is
        // shown in a later frame.
        messageDirty = false;
        var text = string.Join('\n', lines);
        // Keeps the end, where the newest lines are; the first line shown may be cut in the
        // middle.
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
}
