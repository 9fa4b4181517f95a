namespace Tarnwick.Engine;

/// Gives a member another name on the wire, or lets a private one travel.
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class OnWireAttribute(string? name = null) : Attribute
{
    public string? Name { get; } = name;
}
