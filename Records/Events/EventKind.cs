using System.Reflection;

namespace Tarnwick.Records;

/// What the screens know of a kind of event. All of them read it here, through <see cref="EventKinds"/>.
/// <param name="rank">its place where several kinds are listed</param>
/// <param name="screen">the screen on which it is played</param>
/// <param name="band">the piece behind its title</param>
[AttributeUsage(AttributeTargets.Field)]
public sealed class EventKindAttribute(int rank, ScreenType screen, string band) : Attribute
{
    public int Rank => rank;
    public ScreenType Screen => screen;
    public string Band => band;
}

public static class EventKinds
{
    static readonly Dictionary<EventType, EventKindAttribute> known = Enum.GetValues<EventType>()
        .ToDictionary(
            type => type,
            type =>
                typeof(EventType).GetField(type.ToString())!.GetCustomAttribute<EventKindAttribute>()
                ?? throw new NotSupportedException($"{type} needs an [EventKind]")
        );

    extension(EventType type)
    {
        public EventKindAttribute Kind => known[type];
    }

    /// In the order in which screens list them.
    public static readonly EventType[] ordered = [.. known.Keys.OrderBy(type => type.Kind.Rank)];
}
