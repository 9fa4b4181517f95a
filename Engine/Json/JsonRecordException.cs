namespace Tarnwick.Engine;

/// A record or one of its values could not be read, which makes the whole text invalid.
public sealed class JsonRecordException(string message, Exception? inner = null) : Exception(message, inner);
