using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// An animated figure of the content, on a canvas or in the world. Clips can be set before it is loaded.
public sealed class LoadedSkeleton(string key) : Component
{
    readonly AssetReference reference = new(key);
    ISkeletonView? view;
    AssetHandle<SkeletonData>? held;
    Action? waiting;
    Action? completed;

    /// Called when the figure is loaded.
    public Action<Skeleton>? whenThere;

    /// Whether the figure is loaded.
    public bool IsThere => view?.Skeleton != null;

    public bool IsComing => held is { IsDone: false };

    protected override void OnCreate() => Load();

    /// Loads the figure before it becomes visible.
    public void Load()
    {
        view = Get<ISkeletonView>();
        if (held != null || view == null || !Assets.IsKnown(reference))
            return;
        var loading = held = Assets.Load<SkeletonData>(reference);
        loading.Completed += () =>
        {
            if (!this.IsAlive() || loading.Result == null)
                return;
            if (view is SkeletonGraphic graphic)
                graphic.data = loading.Result;
            else if (view is SkeletonRenderer renderer)
                renderer.data = loading.Result;
            whenThere?.Invoke(view.Skeleton!);
            view.Skeleton!.Tracks.Completed += _ =>
            {
                var call = completed;
                completed = null;
                call?.Invoke();
            };
            waiting?.Invoke();
            waiting = null;
        };
    }

    protected override void OnDestroy() => held?.Release();

    /// Plays a clip. <paramref name="then"/> is called at its end.
    public void Play(string clip, bool loop = false, Action? then = null)
    {
        if (view?.Skeleton is not { } skeleton)
        {
            waiting = () => Play(clip, loop, then);
            return;
        }
        completed = then;
        skeleton.Tracks.Set(clip, loop);
    }

    /// Loops a clip from a random time, so that figures do not move in step.
    public void PlayOutOfStep(string clip)
    {
        Play(clip, true);
        if (view?.Skeleton is not { } skeleton)
            waiting = () => PlayOutOfStep(clip);
        else if (skeleton.Tracks.Current() is { } entry)
            entry.time = Dice.Any.Between(0, entry.Clip.length);
    }

    /// In seconds. 0 for an unknown clip, or before the figure is loaded.
    public float LengthOf(string clip) => view?.Skeleton?.Data.clips.GetValueOrDefault(clip)?.length ?? 0;

    public static LoadedSkeleton Create(string key, RectTransform rect) =>
        new SceneObject(key, rect, new SkeletonGraphic { raycastTarget = false }).Add(new LoadedSkeleton(key));

    public static SceneObject Create(string key, RectTransform rect, out LoadedSkeleton skeleton) => (skeleton = Create(key, rect)).owner;
}
