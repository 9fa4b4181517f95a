using System.Reflection;
using Tarnwick.Engine;

namespace Tarnwick.Gallery;

/// Marks a static method that fills the active scene with something to look at.
[AttributeUsage(AttributeTargets.Method)]
public sealed class ExhibitAttribute(string name) : Attribute
{
    public string Name { get; } = name;
}

/// Marks a static method that returns many exhibits by name, each with the action that fills the scene.
[AttributeUsage(AttributeTargets.Method)]
public sealed class ExhibitsAttribute : Attribute;

static class Exhibits
{
    public static SortedDictionary<string, Action> All { get; } = Find();

    static SortedDictionary<string, Action> Find()
    {
        var all = new SortedDictionary<string, Action>(StringComparer.Ordinal);
        foreach (var type in Assembly.GetExecutingAssembly().GetTypes())
        foreach (var method in type.GetMethods(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic))
        {
            if (method.GetCustomAttribute<ExhibitAttribute>() is { } mark)
                all[mark.Name] = method.CreateDelegate<Action>();
            if (method.GetCustomAttribute<ExhibitsAttribute>() == null)
                continue;
            foreach (var (name, fill) in method.CreateDelegate<Func<IEnumerable<(string, Action)>>>()())
                all[name] = fill;
        }
        return all;
    }

    /// Clears the scene and shows an exhibit.
    public static bool Show(string name)
    {
        if (!All.TryGetValue(name, out var fill))
            return false;
        World.Reset();
        fill();
        return true;
    }
}
