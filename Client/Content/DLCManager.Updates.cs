/*
 * Brings the downloaded content up to date in routines that run across frames. CheckForUpdates
 * applies a pending revision, refreshes the catalogue and measures what is missing; if that is
 * anything, StartDownloadAll has the content in use released and runs StartDownloadTag for one
 * entry after the other. An iterator cannot return a value, so the nested routines report failure
 * through finishedWithErrors, which the caller must read after the yield. A check ends in
 * OnDownloadFinished, which raises OnDlcUpdateEnd. ClearCachedDownloads deletes the files, and a
 * check waits for it through isClearing.
 */
using System.Collections;
using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Client;

/// Updates the content: looks for a newer catalogue, computes what is missing, checks the disk space, and downloads tag by tag.
public sealed partial class DLCManager
{
    const double megabyte = 1 << 20;

    /// The tags in download order. Tags separated by commas are downloaded together.
    readonly List<string> downloadTagOrder = ["start", "data,audiomixer", "all"];

    /// <summary>
    /// Single tags in lower case, so an entry such as "data,audiomixer" adds two of them.
    /// </summary>
    readonly List<string> downloadedTags = [];
    long alreadyDownloadedSize;
    float currentStepDownloadPercentCompleted;
    /// <summary>
    /// Only a new check resets it. A failed check, a cancelled question and a lack of disk space
    /// set it.
    /// </summary>
    bool finishedWithErrors;
    bool displayLoading;
    bool preventPopupDisplay;
    bool isClearing;

    public long totalDownloadSize;
    public string currentTag = "";

    /// The size of all steps that have not finished.
    public long RemainingDownloadSize => totalDownloadSize - alreadyDownloadedSize;

    public long CurrentDownloadSize { get; private set; }
    public long CurrentDownloadedSize { get; private set; }

    /// The content in use is gone, so the game has to begin anew.
    public event Action? RestartNeeded;

    /// A download is about to start, so everyone must release the content in use.
    public event Action? OnDlcUpdateStartPreparation;
    public event Action? OnDlcUpdateStart;
    public event Action<bool>? OnDlcUpdateEnd;

    /// A tag has been downloaded.
    public event Action? OnDlcStepDownloadCompleted;
    public event Action<float>? OnDlcUpdatePercentChange;

    public bool IsDownloading { get; private set; }

    /// The share of the running step, from 0 to 1.
    public float GetDownloadPercentage => currentStepDownloadPercentCompleted;

    public bool IsTagDownloaded(string tag) => downloadedTags.Contains(tag.ToLowerInvariant());

    /// While a scene loads, a popup would disappear with the old scene.
    bool IsPopupPrevented => preventPopupDisplay || Screens.Current.IsChangingScene;

    /// Delays error messages during scenes that must not be interrupted.
    public void PreventPopupDisplay(bool prevent) => preventPopupDisplay = prevent;

    public void DisableLoadingOverlay() => ShowLoading(false);

    void ShowLoading(bool show, bool instant = false)
    {
        if (!show && !displayLoading)
            return;
        displayLoading = show;
        NetworkHelper.instance.DisplayLoadingOverlay(show, instant);
    }

    /// During the first steps the tags are downloaded one by one, so that the game can start after the first.
    public void CheckForUpdates(bool fTUEMode) => StartRoutine(CheckForUpdatesAsync(fTUEMode));

    IEnumerator CheckForUpdatesAsync(bool fTUEMode)
    {
        Log.Info("Checking for updates...");
        // The catalogue's address contains the revision, so it must be applied before the
        // catalogues are checked.
        ApplyPendingRevision();
        finishedWithErrors = false;
        // Until the check has ended, no story may begin: it may replace the content in use.
        downloadedTags.Clear();
        ShowLoading(true);
        // Files that are being deleted must not count as downloaded.
        while (isClearing)
            yield return null;
        yield return AssetUpdates.Initialize();
        var check = AssetUpdates.CheckForCatalogUpdates();
        yield return check;
        AssetOperation last = check;
        if (check is { Succeeded: true, Result: true })
        {
            last = AssetUpdates.UpdateCatalogs();
            yield return last;
        }
        // A failure is tolerated if there is a catalogue and the revision is either unset or the
        // commit of this build. The old catalogue then serves for the rest of the check.
        if (!last.Succeeded && (Assets.Catalogue == null || dlcRevisionTag.Length > 0 && dlcRevisionTag != GitInfo.buildCommit))
        {
            OnCheckFailed(last.Error);
            yield break;
        }
        var size = AssetUpdates.GetDownloadSize("all");
        yield return size;
        // The size is unknown, which does not mean that nothing is missing.
        if (!size.Succeeded)
        {
            OnCheckFailed(size.Error);
            yield break;
        }
        totalDownloadSize = size.Result;
        // Nothing is missing. The tags were cleared above, so OnDownloadFinished enters them all
        // again. Without an account the overlay stays.
        if (totalDownloadSize < 1)
        {
            if (NetworkHelper.instance.HasAccount)
                ShowLoading(false);
            OnDownloadFinished(true);
            yield break;
        }
        TrackingManager.AppCheckUpdate((float)(totalDownloadSize / megabyte));
        yield return StartDownloadAll(fTUEMode);
    }

    /// <summary>
    /// RestartNeeded is not raised here, unlike after a failed download: nobody has been told yet
    /// to release the content in use.
    /// </summary>
    void OnCheckFailed(string? error)
    {
        Log.Error($"DLC catalog update error. {error}");
        ShowLoading(false);
        Screens.Tell("DLC_NETWORK_ERROR_TITLE", "DLC_NETWORK_ERROR_TEXT", () => { });
        finishedWithErrors = true;
        OnDownloadFinished(false);
    }

    IEnumerator StartDownloadAll(bool useTagOrder)
    {
        yield return null;
        // GameManager drops the catalogue here. From now on a failure needs a restart, even if it
        // is only a lack of disk space.
        OnDlcUpdateStartPreparation?.Invoke();
        alreadyDownloadedSize = 0;
        downloadedTags.Clear();
        yield return null;
        OnDlcUpdateStart?.Invoke();
        yield return CheckFreeDownloadSpace(totalDownloadSize);
        if (!finishedWithErrors)
        {
            TrackingManager.LoadPrepareEvent();
            IsDownloading = true;
            // With the tag order there are three steps, otherwise only "start" and "all". The
            // short way has no step for "data", so GameManager gets its catalogue only at the end.
            foreach (var tag in useTagOrder ? downloadTagOrder : [downloadTagOrder[0], "all"])
            {
                yield return StartDownloadTag(tag);
                if (finishedWithErrors)
                    break;
            }
            IsDownloading = false;
        }
        if (finishedWithErrors)
        {
            ShowLoading(false);
            preventPopupDisplay = false;
            RestartNeeded?.Invoke();
        }
        else
        {
            AssetUpdates.DropOldBundles();
            TrackingManager.ExtraDownloadCompletionEvent();
            TrackingManager.AppSuccessUpdate();
        }
        OnDownloadFinished(!finishedWithErrors);
    }

    void OnDownloadFinished(bool success)
    {
        var all = downloadTagOrder.SelectMany(t => t.Split(',')).ToList();
        // The order contains four tags. After its three steps all four are noted, and nothing
        // happens here. After the short way it is 2 against 4, and 0 against 4 if nothing was
        // missing, so the list is completed and the step event raised, which lets GameManager load
        // the catalogue.
        if (success && downloadedTags.Count != all.Count)
        {
            downloadedTags.Clear();
            downloadedTags.AddRange(all);
            OnDlcStepDownloadCompleted?.Invoke();
        }
        OnDlcUpdateEnd?.Invoke(success);
    }

    IEnumerator StartDownloadTag(string entry)
    {
        var tags = entry.Split(',');
        currentTag = entry;
        var size = AssetUpdates.GetDownloadSize(tags);
        yield return size;
        while (!size.Succeeded)
        {
            Log.Error($"DLC size error: {size.Error}");
            yield return AskToRetry();
            if (finishedWithErrors)
                yield break;
            yield return size = AssetUpdates.GetDownloadSize(tags);
        }
        // Report ignores values that do not exceed the last one, so without this reset a step
        // after a finished one would show no progress.
        currentStepDownloadPercentCompleted = 0;
        CurrentDownloadSize = size.Result;
        CurrentDownloadedSize = 0;
        if (CurrentDownloadSize > 0)
        {
            // Checked again for each step, and only for what remains: with 300 MB in total and 100
            // MB done, 200 MB are required. If space is short, the loop below does not run.
            yield return CheckFreeDownloadSpace(RemainingDownloadSize);
            while (!finishedWithErrors)
            {
                var download = AssetUpdates.DownloadDependencies(tags);
                while (!download.IsDone)
                {
                    Report(download.Progress);
                    yield return null;
                }
                if (download.Succeeded)
                    break;
                Log.Error($"DLC download error: {download.Error}");
                yield return AskToRetry();
            }
            if (finishedWithErrors)
                yield break;
        }
        if (NetworkHelper.instance.HasAccount)
            ShowLoading(false);
        alreadyDownloadedSize += CurrentDownloadSize;
        CurrentDownloadedSize = 0;
        // Before the event, because its handlers ask IsTagDownloaded.
        downloadedTags.AddRange(tags);
        OnDlcStepDownloadCompleted?.Invoke();
    }

    /// <summary>
    /// Passes on progress in steps of about a thousandth, so that handlers are not called in every
    /// frame: after 0.5, 0.5004 is dropped and 0.502 reported.
    /// </summary>
    void Report(float progress)
    {
        if (progress < currentStepDownloadPercentCompleted + 0.001f)
            return;
        currentStepDownloadPercentCompleted = progress;
        CurrentDownloadedSize = (long)(progress * CurrentDownloadSize);
        OnDlcUpdatePercentChange?.Invoke(progress);
    }

    /// <summary>
    /// Leaves its answer in finishedWithErrors: false lets the caller try again, true makes it give
    /// up. A question that disappears unanswered counts as a retry, one that cannot be asked as a
    /// cancellation.
    /// </summary>
    IEnumerator AskToRetry()
    {
        while (IsPopupPrevented)
            yield return null;
        var wasLoading = displayLoading;
        var answered = false;
        var question = new Question("DLC_NETWORK_ERROR_TITLE", "DLC_NETWORK_ERROR_TEXT")
        {
            Retry = () => answered = true,
            Cancel = () => finishedWithErrors = answered = true,
            Gone = () => answered = true,
        };
        if (!Screens.Current.Ask(question))
        {
            finishedWithErrors = true;
            yield break;
        }
        ShowLoading(false);
        while (!answered)
            yield return null;
        if (wasLoading && !finishedWithErrors)
            ShowLoading(true, true);
    }

    public static long GetFreeCacheSpace() =>
        AssetCache.FreeSpace is >= 0 and var free ? free : GetFreeSpaceAtPath(AppContext.BaseDirectory);

    public static long GetFreeSpaceAtPath(string path) => AssetCache.FreeSpaceAt(path);

    /// <summary>
    /// Ends quietly if there is room; otherwise it tells the player and sets finishedWithErrors,
    /// whatever the answer. More than 1 MB must be free in any case, and exactly the required size
    /// is not enough.
    /// </summary>
    IEnumerator CheckFreeDownloadSpace(long required)
    {
        required = Math.Max(1 << 20, required);
        // A negative value means that the free space is unknown.
        if (GetFreeCacheSpace() is var free && (free < 0 || required < free))
            yield break;
        while (IsPopupPrevented)
            yield return null;
        // 500 MB required and 200 MB free give 300. A gap below 1 MB is shown as 1.
        var missing = Math.Max(1, (float)((required - free) / megabyte));
        var answered = false;
        // A popup that disappears without OK is shown again after a second, until the player
        // confirms it or it cannot be asked.
        while (!answered)
        {
            var closed = false;
            var question = new Question("DLC_POPUP_TITLE", ("DLC_FREE_SPACE_ERROR_MESSAGE", missing.ToString("n3", TextProvider.nfi)))
            {
                Ok = () => answered = true,
                Gone = () => closed = true,
            };
            if (!Screens.Current.Ask(question))
                break;
            ShowLoading(false);
            while (!answered && !closed)
                yield return null;
            if (!answered)
                yield return Wait.RealSeconds(1);
        }
        finishedWithErrors = true;
    }

    public void ClearCachedDownloads() => StartRoutine(ClearCachedDownloadsAsync(true));

    /// <summary>
    /// Keeps the start content, which the start screen needs. The flag is set first, so that a
    /// check begun meanwhile waits until the files are gone.
    /// </summary>
    IEnumerator ClearCachedDownloadsAsync(bool displayPopup)
    {
        isClearing = true;
        if (NetworkHelper.instance.HasAccount)
        {
            RestartNeeded?.Invoke();
            yield return null;
        }
        while (Screens.Current.IsChangingScene)
            yield return null;
        downloadedTags.Clear();
        yield return AssetUpdates.ClearDependencyCache("all", except: StartContent.Label);
        isClearing = false;
        if (displayPopup)
            Screens.Tell("INFO_DLC_CLEAN_TITLE", "INFO_DLC_CLEAN_TEXT");
    }
}
