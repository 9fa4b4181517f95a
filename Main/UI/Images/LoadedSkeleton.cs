using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// A moving thing of the content, on a canvas or in the world. A clip that is asked for before the thing is there begins when it arrives.
public sealed class LoadedSkeleton(string key) : Component
{
    readonly AssetReference reference = new(key);
    ISkeletonView? view;
    AssetHandle<SkeletonData>? held;
    Action? waiting;
    Action? completed;

    /// Prepares the figure before it is first seen.
    public Action<Skeleton>? whenThere;

    /// Whether there is something to see.
    public bool IsThere => view?.Skeleton != null;

    protected override void OnCreate() => Load();

    /// Ahead of its first showing, for things that must be there at once.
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

    /// Plays a clip once or for ever. <paramref name="then"/> is called at its end.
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

    /// Loops a clip from any place in it: what stands side by side does not move in step.
    public void PlayOutOfStep(string clip)
    {
        Play(clip, true);
        if (view?.Skeleton is not { } skeleton)
            waiting = () => PlayOutOfStep(clip);
        else if (skeleton.Tracks.Current() is { } entry)
            entry.time = Dice.Any.Between(0, entry.Clip.length);
    }

    /// In seconds; 0 for a clip that the thing does not have, or not yet.
    public float LengthOf(string clip) => view?.Skeleton?.Data.clips.GetValueOrDefault(clip)?.length ?? 0;

    public static LoadedSkeleton Create(string key, RectTransform rect) =>
        new SceneObject(key, rect, new SkeletonGraphic { raycastTarget = false }).Add(new LoadedSkeleton(key));

    public static SceneObject Create(string key, RectTransform rect, out LoadedSkeleton skeleton) => (skeleton = Create(key, rect)).owner;
}
