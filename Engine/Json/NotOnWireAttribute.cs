namespace Tarnwick.Engine;

/// Excludes a member from JSON.
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class NotOnWireAttribute : Attribute;
