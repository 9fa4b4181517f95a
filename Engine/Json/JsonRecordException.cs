namespace Tarnwick.Engine;

/// A record or one of its values could not be read. The whole text then counts as unreadable.
public sealed class JsonRecordException(string message, Exception? inner = null) : Exception(message, inner);
