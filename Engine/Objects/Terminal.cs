using System.Text;

namespace Tarnwick.Engine;

/// Writes to the terminal. If that is closed, or a file on a full disk, the text is lost and the program continues.
public sealed class Terminal(TextWriter writer) : TextWriter
{
    public override Encoding Encoding => writer.Encoding;

    public override void Write(char value) => Write($"{value}");

    public override void Write(string? value)
    {
        try
        {
            writer.Write(value);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException) { }
    }
}
