namespace Tarnwick.Engine;

/// The loaded scenes, and functions to load and unload them over several frames.
public static class Scenes
{
    static readonly Dictionary<string, SceneTemplate> templates = [];
    static readonly List<Scene> loaded = [];
    static readonly List<SceneLoad> running = [];

    /// Contains objects that are kept when scenes change.
    public static Scene Persistent { get; private set; } = new("persistent");

    /// New root objects are added here.
    public static Scene Active { get; set; } = Add(new("start"));

    public static IReadOnlyList<Scene> Loaded => loaded;

    /// Raised after a scene was removed for any reason.
    public static event Action<string>? Unloaded;

    public static void Register(string name, SceneTemplate template) => templates[name] = template;

    public static bool IsRegistered(string name) => templates.ContainsKey(name);

    public static Scene CreateEmpty(string name) => Add(new(name));

    /// Loads a scene in place of all others, or additionally to them.
    public static SceneLoad Load(string name, bool additive = false)
    {
        if (!templates.TryGetValue(name, out var template))
            throw new ArgumentException($"No scene is called \"{name}\"");
        var load = new SceneLoad(name, template, additive);
        running.Add(load);
        return load;
    }

    public static SceneUnload Unload(Scene scene)
    {
        var unload = new SceneUnload();
        MainThread.Post(() =>
        {
            Remove(scene);
            unload.IsDone = true;
        });
        return unload;
    }

    public static Scene? Find(string name) => loaded.FindLast(s => s.Name == name);

    static Scene Add(Scene scene)
    {
        loaded.Add(scene);
        return scene;
    }

    static void Remove(Scene scene)
    {
        if (!loaded.Remove(scene))
            return;
        scene.IsLoaded = false;
        foreach (var root in scene.roots.ToArray())
            root.DestroyNow();
        if (Active == scene)
            Active = loaded.Count > 0 ? loaded[^1] : Add(new("empty"));
        Unloaded?.Invoke(scene.Name);
    }

    /// Advances the loading of scenes; called between frames.
    internal static void Step()
    {
        for (var i = 0; i < running.Count; i++)
        {
            var load = running[i];
            if (!load.Advance())
                continue;
            running.RemoveAt(i--);
            var before = load.Additive ? [] : loaded.ToArray();
            var scene = Add(new(load.Name));
            Active = scene;
            foreach (var old in before)
                Remove(old);
            try
            {
                var roots = load.Template().ToList();
                // All objects are in the scene before the first component is created.
                foreach (var root in roots)
                    scene.Add(root);
            }
            catch (Exception error)
            {
                Log.Error($"Scene \"{load.Name}\"", error);
            }
            load.Finish(scene);
        }
    }

    internal static void Reset()
    {
        foreach (var scene in loaded.ToArray())
            Remove(scene);
        foreach (var root in Persistent.roots.ToArray())
            root.DestroyNow();
        running.Clear();
        loaded.Clear();
        Persistent = new("persistent");
        Active = Add(new("start"));
        Unloaded = null;
    }
}
