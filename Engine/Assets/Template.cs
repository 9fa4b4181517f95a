using System.Reflection;

namespace Tarnwick.Engine;

/// Marks a static function that builds an object tree, under the key by which content and screens refer to it.
/// The function takes nothing, or the part of the key behind the last slash when the key ends with <c>*</c>.
[AttributeUsage(AttributeTargets.Method)]
public sealed class TemplateAttribute(string key) : Attribute
{
    public string Key { get; } = key;
}

/// A way to build an object tree anew each time. What other engines clone is here made by a function, so the compiler sees every field.
public sealed class Template
{
    static readonly Dictionary<string, Func<string, SceneObject>> templates = [];

    readonly Func<string, SceneObject> build;
    readonly string argument;

    Template(Func<string, SceneObject> build, string argument) => (this.build, this.argument) = (build, argument);

    /// A fresh tree. It wakes when it is added to a living parent.
    public SceneObject Create() => build(argument);

    /// Adds all marked functions of an assembly.
    public static void AddAll(Assembly assembly)
    {
        foreach (var type in assembly.GetTypes())
            foreach (var method in type.GetMethods(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
                if (method.GetCustomAttribute<TemplateAttribute>() is { } mark) Add(mark.Key, method);
    }

    static void Add(string key, MethodInfo method)
    {
        if (key.EndsWith('*')) templates[key] = method.CreateDelegate<Func<string, SceneObject>>();
        else
        {
            var build = method.CreateDelegate<Func<SceneObject>>();
            templates[key] = _ => build();
        }
    }

    public static void Add(string key, Func<SceneObject> build) => templates[key] = _ => build();

    public static Template? Find(string key)
    {
        if (templates.TryGetValue(key, out var build)) return new(build, "");
        var slash = key.LastIndexOf('/') + 1;
        return templates.TryGetValue(key[..slash] + "*", out build) ? new(build, key[slash..]) : null;
    }
}
