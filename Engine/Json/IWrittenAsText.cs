namespace Tarnwick.Engine;

/// A record that stands as one text inside others.
public interface IWrittenAsText
{
    string Serialize();
}
