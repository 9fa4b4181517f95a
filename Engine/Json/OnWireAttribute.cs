namespace Tarnwick.Engine;

/// Gives a member another name in JSON, or includes a private one.
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class OnWireAttribute(string? name = null) : Attribute
{
    public string? Name { get; } = name;
}
