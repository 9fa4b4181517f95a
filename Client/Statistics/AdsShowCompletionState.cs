namespace Tarnwick.Client;

/// How an advert has ended.
public enum AdsShowCompletionState
{
    SKIPPED,
    COMPLETED,

    /// It could not be shown.
    UNKNOWN,
}
