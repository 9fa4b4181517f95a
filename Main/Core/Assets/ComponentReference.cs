using Tarnwick.Engine;

namespace Tarnwick.Main.Core;

/// Points to a template that is wanted for one of its components.
public class ComponentReference<TComponent>(string? key) : AssetReference(key)
    where TComponent : class;
