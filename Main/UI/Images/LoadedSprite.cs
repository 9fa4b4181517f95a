using System.Collections;
using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// Holds one picture of the content at a time: loads it, replaces it, and gives it back once. A picture that comes after another one was asked for, or after its owner has gone, is never shown.
public abstract class LoadedSprite : Component
{
    /// What was loaded and has to be given back; nothing for a sprite that somebody else owns.
    AssetHandle<Sprite>? held;
    Sprite? loadedSprite;
    bool listens;

    /// The picture that was asked for last.
    public AssetReference? Last { get; private set; }

    public bool IsLoaded => held != null;

    protected override void OnStart()
    {
        if (SceneFieldManager.instance is not { } scenes)
            return;
        scenes.sceneWilleChangeCallback += OnSceneChange;
        listens = true;
    }

    protected override void OnDestroy() => UnloadData();

    IEnumerator OnSceneChange()
    {
        UnloadData();
        yield break;
    }

    /// Shows a picture. The callback gets it just before it is seen, or nothing when there is none. Who asks again for what is on its way gets nothing at once.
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

    /// Shows a sprite that belongs to somebody else. A load on its way still replaces it.
    public void ForceSprite(Sprite? sprite)
    {
        ReleaseImage();
        loadedSprite = sprite;
        OnNewSpriteSet(sprite);
    }

    /// Gives the picture back; it is seen until something replaces it.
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
        if (listens && SceneFieldManager.instance is { } scenes)
            scenes.sceneWilleChangeCallback -= OnSceneChange;
        listens = false;
    }

    /// A picture is on its way, and the old one has gone.
    protected virtual void Hide() { }

    protected virtual void UnloadSprite() { }

    protected virtual void OnNewSpriteSet(Sprite? sprite) { }
}

/// A loaded picture on something that can show one. While it is on its way, something else may stand there.
public abstract class LoadedPicture<T> : LoadedSprite
    where T : Component
{
    public SceneObject? loading;
    public T? icon;

    /// The icon's own colour, from before it was first hidden.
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
