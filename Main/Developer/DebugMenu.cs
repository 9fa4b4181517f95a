/*
 * Builds a drawer at the top of the screen and keeps its contents in step with the game. Create
 * makes the strips of tools, the menu and the tree of objects around them; the menu is itself a
 * component of the drawer, so moving its owner moves everything. After that, Framerate's event
 * refreshes the figures and the history, OnFrame shows the strip of the present scene, and the
 * drawer button slides the whole thing in or out.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.Core;
using Tarnwick.Main.Story;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Developer;

/// A menu for developers: frame rate, build, history of screens, and tools for the present scene. It exists only if it was requested at the
/// start.
public sealed class DebugMenu : Singleton<DebugMenu>
{
    /// <summary>
    /// Also the distance the drawer slides. The strips of tools end at 396 + 128 = 524, which
    /// leaves a margin of 12 below them.
    /// </summary>
    const float height = 536;

    readonly Label framerate = Words("");
    readonly Label history = Words("");
    readonly ConsoleLogWindow log = new(Skin.At(24, 242, 1152, 144));
    readonly NetworkDebugWindow network = new();

    /// <summary>
    /// One strip for each scene that has tools; in other scenes none is shown. They must be the
    /// same objects that hang in the drawer, since OnFrame switches them through this dictionary.
    /// </summary>
    public required Dictionary<SceneType, SceneObject> tools;

    IDebugWindow[] debugWindows => [log, network];

    /// <summary>
    /// Starts true because Create places the drawer at 0, its open position.
    /// </summary>
    bool expanded = true;
    Motion? slide;
    /// <summary>
    /// The scene the strips were last set for, so that they are touched only when the scene
    /// changes.
    /// </summary>
    SceneType shown;

    protected override void OnStart()
    {
        framerate.text = $"Frame rate: - (range={Framerate.Range}s)";
        Framerate.OnFPSUpdate += UpdateFramerate;
        foreach (var window in debugWindows)
            window.Enable();
    }

    /// <summary>
    /// Framerate's event is static and would otherwise keep this menu alive and go on calling it.
    /// </summary>
    protected override void OnDestroy() => Framerate.OnFPSUpdate -= UpdateFramerate;

    void UpdateFramerate()
    {
        // A closed menu skips the work; its texts stay as they were until the first event after it
        // is opened.
        if (!expanded)
            return;
        // The invariant culture keeps the decimal point in any language: 59.6 and 16.78 become "60
        // fps - 16.8 ms".
        framerate.text = FormattableString.Invariant(
            $"Frame rate: {Framerate.FPS:0.} fps - {Framerate.FPSTime:0.0} ms (range={Framerate.Range}s)"
        );
        SetHistory(Navigation.History);
    }

    protected override void OnFrame()
    {
        if (SceneFieldManager.instance.CurrentSceneType == shown)
            return;
        shown = SceneFieldManager.instance.CurrentSceneType;
        foreach (var (scene, strip) in tools)
            strip.Active = scene == shown;
    }

    /// Opens or closes the menu. Only its button stays visible.
    public void OnDrawerButton()
    {
        expanded = !expanded;
        foreach (var window in debugWindows)
            if (expanded)
                window.Enable();
            else
                window.Disable();
        // Ends a slide still under way, or two tweens would set the position at once. The new one
        // starts from where the drawer is now, so a quick second press turns it round without a
        // jump.
        slide?.Kill();
        // 0 is open; 536 lifts the drawer by its full height, above the top edge. Unscaled, so
        // that it does not depend on the speed of the game's time.
        slide = new Tween(this, owner.rect!.anchoredPosition.Y, expanded ? 0 : height, 0.2f, y => owner.rect.anchoredPosition = new(0, y))
        {
            unscaled = true,
        };
    }

    public void SetHistory(string text) => history.text = text;

    /// <summary>
    /// Create reads this once for its label; the text is not refreshed afterwards.
    /// </summary>
    static string BuildInfo =>
        $"""
            Build info:
            Platform: {Environment.OSVersion.Platform}
            Version: {Versioning.GetGameVersion()}
            Build Date: {Versioning.GetBuildDate()}
            Build Branch: {Versioning.GetBuildBranch()}
            Git Hash: {Versioning.GetBuildCommitHash()}
            """;

    internal static Label Words(string text) => Skin.Sentence(text, 24, Color.White, smallest: 14, align: HorizontalAlignment.Left);

    static SceneObject Tool(string name, Action press)
    {
        var button = Skin.Button("", Tone.Blue, press, Skin.Middle(279, 58), out var label, 24);
        label.text = name;
        return button;
    }

    /// Green while it is on.
    sealed class Switch(Func<bool> isOn) : Component
    {
        /// <summary>
        /// Strips are switched on and off with the scenes, so the colour is read anew each time, in
        /// case the setting was changed elsewhere.
        /// </summary>
        protected override void OnEnable() => Look();

        public void Look() => Get<Piece>()!.color = isOn() ? new(0, 1, 0) : Color.White;
    }

    /// <summary>
    /// Holds no value of its own: isOn is asked at each press and its opposite handed to set, so
    /// the button follows the real setting.
    /// </summary>
    static SceneObject Toggle(string name, Func<bool> isOn, Action<bool> set)
    {
        var state = new Switch(isOn);
        var button = Tool(name, () =>
        {
            set(!isOn());
            // Must come after set, since the colour is taken from isOn.
            state.Look();
        });
        button.Add(state);
        return button;
    }

    public static SceneObject Create(IReadOnlyList<ServerEnvironment> servers)
    {
        // Four cells fill a row: 4 × 279 + 3 × 12 = 1152. Two rows fill the height: 2 × 58 + 12 =
        // 128. So eight tools fit. A strip starts inactive and waits for OnFrame to choose it.
        SceneObject Strip(params ReadOnlySpan<SceneObject?> tools) =>
            new SceneObject("Tools", Skin.At(24, 396, 1152, 128), new GridLayout { cellSize = new(279, 58), spacing = new(12, 12) })
            {
                Active = false,
            }.With(tools);
        // The splash strip has one tool beside the servers, so seven servers fill it; the first in
        // the list is the one flagged to UiServer. Silence, when switched off, sets the volume to
        // 1 and not to what it was before.
        var strips = new Dictionary<SceneType, SceneObject>
        {
            [SceneType.SPLASH] = Strip([
                Tool("Forget the guest", () => User.instance.ResetGuestAccount()),
                .. servers.Select((server, i) => new UiServer(server, i == 0).owner),
            ]),
            [SceneType.MENU] = Strip(
                Toggle(
                    "Low resolution",
                    () => GameResolutionUpdater.instance.IsLowResActive(),
                    on => GameResolutionUpdater.instance.SetLowResMode(on)
                ),
                Toggle("Silence", () => SoundManager.instance.MasterVolume == 0, on => SoundManager.instance.SetMasterVolume(on ? 0 : 1)),
                Tool("Watch the last log", BattleLogs.WatchLast),
                Tool("Copy my number", DebugTools.CopyAccountId),
                Tool("Presents", () => DebugTools.Give((100000, "gold"), (1000, "gems"))),
                Tool("Tomorrow", () => DebugTools.GoForward(TimeSpan.FromDays(1)))
            ),
            [SceneType.BATTLE] = Strip(
                Tool("Log this battle", () => BattleRunner.Instance?.KeepLog()),
                Tool("Win", () => DebugTools.EndBattle(true)),
                Tool("Lose", () => DebugTools.EndBattle(false)),
                Tool("Fill the gauge", DebugTools.FillUltimateBar),
                Toggle(
                    "Dialogs rush by",
                    () => DialogRunner.DefaultPlayMode == DialogPlayMode.SKIP,
                    on => DialogRunner.DefaultPlayMode = on ? DialogPlayMode.SKIP : DialogPlayMode.DEFAULT
                )
            ),
        };
        // Made before the tree, because its labels and windows are created with it and are hung
        // into the drawer below.
        var menu = new DebugMenu { tools = strips };
        var copy = Skin.Button("", Tone.Off, menu.log.CopyText, Skin.At(1036, 200, 140, 40), out var copyText, 20);
        copyText.text = "Copy the log";
        return new("Developers", new Canvas { sortingLayer = SortingLayer.AboveAll, sortingOrder = 20 })
        {
            // The last button lies 44 below the drawer's lower edge and is 44 high, so it hangs
            // just outside and stays in reach when the drawer is up.
            new SceneObject(
                "Drawer",
                RectTransform.At(Anchor.UpperCenter, 0, 0, 1200, height),
                new Image { color = Color.Black.WithAlpha(0.88f) },
                menu
            )
            {
                Skin.Text(menu.framerate, Skin.At(24, 10, 560, 36)),
                Skin.Text(Words(BuildInfo), Skin.At(24, 46, 560, 164)),
                Skin.Text(menu.history, Skin.At(600, 10, 576, 200)),
                new SceneObject("Calls", Skin.At(24, 206, 1000, 30), menu.network.textMesh, menu.network),
                copy,
                menu.log.owner,
                strips[SceneType.SPLASH],
                strips[SceneType.MENU],
                strips[SceneType.BATTLE],
                Skin.Button("", Tone.Off, menu.OnDrawerButton, RectTransform.At(Anchor.LowerCenter, 0, -44, 120, 44), 20, "sign-settings"),
            },
        };
    }
}
