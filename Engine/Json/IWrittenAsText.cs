namespace Tarnwick.Engine;

/// A record that is written as a single text inside other records.
public interface IWrittenAsText
{
    string Serialize();
}
