using Tarnwick.Engine;

namespace Tarnwick.Main.Core;

/// Points to a template that is wanted for one of its components.
public class ComponentReference<TComponent>(string? key) : AssetReference(key)
    where TComponent : class
{
    public static ComponentReference<TComponent> Create(string key) => new(key);

    /// The template with everything that it needs; empty when its tree has no such component.
    public AssetOperation<Template> LoadAssetAsync() => Template.Load(Key);
}

/// A template that is wanted for itself.
public sealed class ComponentReference(string? key) : ComponentReference<Component>(key);
