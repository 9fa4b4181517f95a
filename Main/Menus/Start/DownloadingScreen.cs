/*
 * Shows how far the download of the content has come, with a bar, a hero running at its tip and
 * pages flying by. Create builds the scene around a DownloadingScreen, which listens to DLCManager
 * from its start until it is destroyed. Each report is merely stored by OnPercentChange, and the
 * next OnFrame writes it to the bar and the texts. FlyingPages runs independently of the progress
 * and places its pages from the clock alone.
 */
using System.Numerics;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Start;

/// The progress of the download of the content.
public sealed class DownloadingScreen : Component
{
    /// <summary>
    /// A double, so that the division keeps its fraction: 1572864 bytes give 1.5.
    /// </summary>
    const double megabyte = 1 << 20;

    /// <summary>
    /// Shared by the bar and the walker, whose position is computed from left and length; they must
    /// change together.
    /// </summary>
    const float left = 120;
    const float length = 1360;

    readonly ProgressBar loadingBar = Skin.Bar("honey", Skin.At(left, 706, length, 72));
    readonly Label percentText = Skin.Words("", 44);
    readonly Label hintText = Skin.Words("", 36);

    /// A hero who runs at the tip of the bar. She appears as soon as her files are there.
    readonly LoadedSkeleton walker = LoadedSkeleton.Create("figures/wren", Skin.At(left, 722, 0, 0));

    string startingTagsDownloaded = "";
    float value;
    /// <summary>
    /// Set by each report and cleared by OnFrame, so several reports within one frame cost a single
    /// update.
    /// </summary>
    bool dirty;

    DownloadingScreen()
    {
        walker.owner.Need<SkeletonGraphic>().scale = 1.05f;
        walker.Play("Run", true);
    }

    static DLCManager Content => DLCManager.instance;

    protected override void OnStart()
    {
        var content = Content;
        // In the first steps the screen opens in the middle of a download.
        OnPercentChange(content.GetDownloadPercentage);
        content.OnDlcUpdatePercentChange += OnPercentChange;
        // The manager's event holds a reference to this screen, so the handler has to be removed
        // with it.
        WhenDestroyed(() => content.OnDlcUpdatePercentChange -= OnPercentChange);
        SceneFieldManager.instance.FadeOut();
        // Kept for the tracking, so that closing reports the same tag as opening even if the
        // current one has moved on. It must be set before the first Track.
        startingTagsDownloaded = Content.currentTag;
        Track(UiActionType.OPEN);
    }

    protected override void OnDisable() => Track(UiActionType.CLOSE);

    void Track(UiActionType action) =>
        TrackingManager.TrackInteraction("Scene_DLC", action, Navigation.GetStringNavigation(), startingTagsDownloaded);

    public void OnPercentChange(float share) => (value, dirty) = (share, true);

    protected override void OnFrame()
    {
        if (!dirty)
            return;
        dirty = false;
        loadingBar.Value = value;
        // The cast cuts off the fraction: 0.999 shows 99, and 100 appears only when the share
        // reaches 1.
        percentText.text = TextProvider.Percent($"{(int)(value * 100)}");
        hintText.text = TextProvider.GetText(
            "DLC_PROGRESS",
            Megabytes(Content.CurrentDownloadedSize),
            Megabytes(Content.CurrentDownloadSize)
        );
        var feet = walker.owner.rect!;
        // Follows the tip of the bar: 0.5 gives 120 + 680 = 800. The minimum of 0.02 keeps her at
        // 147.2 or further right when the bar is empty.
        feet.anchoredPosition = new(left + length * Math.Max(0.02f, value), feet.anchoredPosition.Y);
    }

    static string Megabytes(long bytes) => (bytes / megabyte).ToString("n1", TextProvider.nfi);

    /// <summary>
    /// An iterator, so nothing is built until the caller enumerates the result.
    /// </summary>
    public static IEnumerable<SceneObject> Create()
    {
        yield return SceneParts.Landscape("stages/road");
        var screens = SceneParts.Screens(out var containers);
        var screen = new DownloadingScreen();
        // Keeps the bar on the road of the landscape in high windows.
        var road = new Vector2(0.5f, 1 - 706 / 900f);
        containers.menus.Add(
            new SceneObject(
                "Downloading",
                new RectTransform
                {
                    anchorMin = road,
                    anchorMax = road,
                    pivot = road,
                    sizeDelta = new(1600, 900),
                },
                screen
            )
            {
                new SceneObject("Pages", RectTransform.Fill(), new FlyingPages()),
                screen.loadingBar.owner,
                Skin.Text(screen.percentText, Skin.At(700, 712, 200, 60)),
                Skin.Text(screen.hintText, Skin.At(400, 806, 800, 52)),
                screen.walker.owner,
            }
        );
        yield return screens;
    }
}

/// Pages that fly along the road to the castle.
sealed class FlyingPages : Component
{
    const int count = 6;
    const float journey = 11;

    /// <summary>
    /// Y counts downwards here, as in the layout; OnFrame subtracts it to get an anchored position.
    /// </summary>
    static readonly Vector2 from = new(-60, 330);
    static readonly Vector2 to = new(1318, 585);

    readonly List<(SceneObject Page, Graphic Look)> pages = [];

    protected override void OnStart()
    {
        for (var i = 0; i < count; i++)
        {
            var look = new Piece("page") { raycastTarget = false };
            var page = new SceneObject("Page", Skin.At(0, 0, 78, 94), look);
            owner.Add(page);
            pages.Add((page, look));
        }
    }

    protected override void OnFrame()
    {
        foreach (var (i, (page, look)) in pages.Index())
        {
            // The share of the journey, from 0 up to 1, after which the page starts again. The
            // pages are a sixth apart, so page 3 is half a journey ahead of page 0.
            var way = (float)(Clock.UnscaledNow / journey + i / (float)count) % 1;
            // Two and a half swings per journey, with a different phase for each page so that they
            // do not sway in step.
            var (wave, _) = MathF.SinCos(MathF.Tau * (way * 2.5f + i * 0.37f));
            // High above the road in the middle of the way, and down to the gate at its end.
            var height = MathF.Sin(MathF.PI * way) * 190 + wave * 34;
            var place = Vector2.Lerp(from, to, way);
            // Halfway, with no wave, this gives X = 629 and Y = 190 - 457.5 = -267.5.
            page.rect!.anchoredPosition = new(place.X, height - place.Y);
            page.localRotation = wave * 22;
            // Grows from 0.6 to 1.1 at about 0.42 of the way and is back at 0.6 from 0.83 on.
            page.localScale = new(0.6f + 0.5f * MathF.Sin(MathF.PI * MathF.Min(1, way * 1.2f)));
            // Opaque until 11/12 of the way, then fades to nothing, which hides the jump back to
            // the start.
            look.color = Color.White.WithAlpha(Math.Clamp((1 - way) * 12, 0, 1));
        }
    }
}
