using System.Reflection;

namespace Tarnwick.Engine;

/// Marks a static function that builds an object tree, with the key by which content and screens refer to it. A key that ends with <c>*</c>
/// matches many. The function gets the part of the key after the last slash if it has a parameter for a text, and the asset with the same
/// key if it has one for an asset: <c>[Template("figures/*")] static SceneObject Figure(SkeletonData figure, string name)</c>.
[AttributeUsage(AttributeTargets.Method)]
public sealed class TemplateAttribute(string key) : Attribute
{
    public string Key { get; } = key;
}

/// Builds a new object tree each time. Trees are made by functions instead of being cloned, so the compiler checks every field.
public sealed class Template
{
    static readonly Dictionary<string, (Func<object?, string, SceneObject> Build, Type? Needs)> templates = [];

    readonly Func<object?, string, SceneObject> build;
    readonly string argument;
    readonly LoadedAsset? asset;

    Template(Func<object?, string, SceneObject> build, string argument, string key, Type? needs, LoadedAsset? asset = null)
    {
        this.build = build;
        this.argument = argument;
        Key = key;
        Needs = needs;
        this.asset = asset;
    }

    public string Key { get; }

    /// The kind of asset that must be loaded before the first tree is built.
    internal Type? Needs { get; }

    /// A new tree. It becomes active when it is added to an active parent.
    public SceneObject Create() =>
        Needs != null && asset == null
            ? throw new InvalidOperationException($"The template \"{Key}\" has to be loaded before it is built")
            : build(asset?.Value.Result, argument);

    /// The template with the asset that it needs. It must be released once.
    public static AssetOperation<Template> Load(string key)
    {
        var loading = new AssetOperation<Template>();
        loading.Run(async () =>
        {
            var template = Find(key) ?? throw new FileNotFoundException($"There is no template \"{key}\"");
            if (template.Needs is { } needs)
            {
                var asset = Assets.Take(needs, key);
                await asset.Value;
                template = new(template.build, template.argument, key, needs, asset);
            }
            loading.Result = template;
        });
        return loading;
    }

    public void Release() => asset?.Release();

    /// Registers all marked functions of an assembly.
    public static void AddAll(Assembly assembly)
    {
        foreach (var type in assembly.GetTypes())
        foreach (
            var method in type.GetMethods(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
        )
            if (method.GetCustomAttribute<TemplateAttribute>() is { } mark)
                Add(mark.Key, method);
    }

    static void Add(string key, MethodInfo method)
    {
        var parameters = method.GetParameters();
        var needs = parameters.Select(p => p.ParameterType).FirstOrDefault(t => t != typeof(string));
        templates[key] =
            parameters.Length == 0
                ? Plain(method.CreateDelegate<Func<SceneObject>>())
                : (
                    (asset, argument) =>
                        (SceneObject)
                            method.Invoke(
                                null,
                                BindingFlags.DoNotWrapExceptions,
                                null,
                                [.. parameters.Select(p => p.ParameterType == typeof(string) ? argument : asset)],
                                null
                            )!,
                    needs
                );
    }

    static (Func<object?, string, SceneObject>, Type?) Plain(Func<SceneObject> build) => ((_, _) => build(), null);

    public static void Add(string key, Func<SceneObject> build) => templates[key] = Plain(build);

    public static Template? Find(string key)
    {
        if (templates.TryGetValue(key, out var found))
            return new(found.Build, "", key, found.Needs);
        var slash = key.LastIndexOf('/') + 1;
        return templates.TryGetValue(key[..slash] + "*", out found) ? new(found.Build, key[slash..], key, found.Needs) : null;
    }
}
