/*
 * Checks that Terminal.WriteLine returns normally when its writer fails: Deaf throws the given
 * exception at the first character, and an IOException or UnauthorizedAccessException that got out
 * would fail the test.
 */
using System.Text;
using Tarnwick.Engine;
using Xunit;

namespace Tarnwick.Tests.Engine;

public sealed class TerminalTests
{
    sealed class Deaf(Exception reason) : TextWriter
    {
        public override Encoding Encoding => Encoding.UTF8;

        public override void Write(char value) => throw reason;
    }

    [Fact]
    public void The_program_goes_on_when_nobody_can_take_its_words()
    {
        new Terminal(new Deaf(new IOException("No space left on device"))).WriteLine("Is anybody there?");
        new Terminal(new Deaf(new UnauthorizedAccessException("The terminal is closed"))).WriteLine("Is anybody there?");
    }
}
