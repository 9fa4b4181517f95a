using System.Collections;
using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// Loads one picture of the content at a time, and releases it. Pictures that arrive too late are not shown.
public abstract class LoadedSprite : Component
{
    /// The loaded picture, which must be released. Null for a sprite that is owned elsewhere.
    AssetHandle<Sprite>? held;
    Sprite? loadedSprite;
    bool listens;

    /// The last requested picture.
    public AssetReference? Last { get; private set; }

    public bool IsLoaded => held != null;

    protected override void OnStart()
    {
        SceneFieldManager.instance.sceneWilleChangeCallback += OnSceneChange;
        listens = true;
    }

    protected override void OnDestroy() => UnloadData();

    IEnumerator OnSceneChange()
    {
        UnloadData();
        yield break;
    }

    /// Shows a picture. The callback gets it before it is shown, or null if there is none, or if the same picture is still loading.
    public void LoadIcon(AssetReference? asset, Action<Sprite?>? callback = null)
    {
        if (Equals(asset, Last))
        {
            callback?.Invoke(IsLoaded ? loadedSprite : null);
            return;
        }
        if (IsLoaded)
        {
            UnloadSprite();
            ReleaseImage();
        }
        if (!Assets.IsKnown(asset))
        {
            callback?.Invoke(null);
            return;
        }
        Hide();
        Last = asset;
        var loading = Assets.Load<Sprite>(asset!);
        loading.Completed += () =>
        {
            if (!this.IsAlive() || !ReferenceEquals(Last, asset))
                loading.Release();
            else if (loading.Result is { } sprite)
            {
                callback?.Invoke(sprite);
                // The same picture may have been requested twice, with another one between.
                held?.Release();
                (held, loadedSprite) = (loading, sprite);
                OnNewSpriteSet(sprite);
            }
            else
            {
                Log.Warning($"The picture \"{asset}\" cannot be loaded: {loading.Error}");
                Last = null;
                callback?.Invoke(null);
            }
        };
    }

    /// Shows a sprite without owning it. A picture that is still loading replaces it.
    public void ForceSprite(Sprite? sprite)
    {
        ReleaseImage();
        loadedSprite = sprite;
        OnNewSpriteSet(sprite);
    }

    /// Releases the picture. It stays visible until it is replaced.
    public void ReleaseImage()
    {
        if (held == null)
            return;
        held.Release();
        (held, Last) = (null, null);
    }

    public void UnloadData()
    {
        ReleaseImage();
        if (listens)
            SceneFieldManager.instance.sceneWilleChangeCallback -= OnSceneChange;
        listens = false;
    }

    /// Called while a new picture is loading.
    protected virtual void Hide() { }

    protected virtual void UnloadSprite() { }

    protected virtual void OnNewSpriteSet(Sprite? sprite) { }
}

/// Shows a loaded picture on a graphic, and optionally something else while it is loading.
public abstract class LoadedPicture<T> : LoadedSprite
    where T : Component
{
    public SceneObject? loading;
    public T? icon;

    /// The colour to fade in to.
    protected internal Color? originalColor;

    public Sprite? Sprite => icon == null ? null : Shown;

    protected abstract Sprite? Shown { get; set; }
    protected abstract Color Tone { get; set; }

    protected override void Hide()
    {
        NullCheck.SetActive(loading, true);
        if (icon == null)
            return;
        originalColor ??= Tone;
        Tone = originalColor.Value.WithAlpha(0);
    }

    protected override void UnloadSprite()
    {
        if (icon == null)
            return;
        if (originalColor is { } color)
            Tone = color.WithAlpha(0);
        Shown = null;
    }

    protected override void OnNewSpriteSet(Sprite? sprite)
    {
        if (icon != null)
        {
            Shown = sprite;
            if (originalColor is { } color)
                Tone = color;
        }
        NullCheck.SetActive(loading, false);
    }
}
