using System.Text;
using Tarnwick.Engine;
using Xunit;

namespace Tarnwick.Tests.Engine;

public sealed class TerminalTests
{
    sealed class FullDisk : TextWriter
    {
        public override Encoding Encoding => Encoding.UTF8;

        public override void Write(char value) => throw new IOException("No space left on device");
    }

    [Fact]
    public void The_program_goes_on_when_nobody_can_take_its_words() => new Terminal(new FullDisk()).WriteLine("Is anybody there?");
}
