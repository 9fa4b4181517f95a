using Tarnwick.Engine;

namespace Tarnwick.Main.Core;

/// Refers to a template, of which one component is used.
public class ComponentReference<TComponent>(string? key) : AssetReference(key)
    where TComponent : class;
