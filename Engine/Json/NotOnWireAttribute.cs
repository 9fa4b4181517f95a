namespace Tarnwick.Engine;

/// Marks a member that never travels.
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class NotOnWireAttribute : Attribute;
