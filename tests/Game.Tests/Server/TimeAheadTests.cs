/*
 * Checks that TimeAhead.Parse reads short texts such as 2d17h and refuses others with an
 * ArgumentException that quotes them.
 */
using Duskroll.LocalServer;

namespace Duskroll.Tests.Server;

public sealed class TimeAheadTests
{
    [Theory]
    [InlineData("3d", 3 * 24 * 60)]
    [InlineData("2d17h", 65 * 60)]
    [InlineData("1.5h", 90)]
    [InlineData("-30m", -30)]
    public void ATimeIsReadAsOneWritesIt(string text, int minutes) => Assert.Equal(TimeSpan.FromMinutes(minutes), TimeAhead.Parse(text));

    /// <summary>
    /// 9999999999999d has a valid form but exceeds the range of TimeSpan, so an overflow must end
    /// in ArgumentException too.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("3")]
    [InlineData("3 days")]
    [InlineData("9999999999999d")]
    public void AnythingElseIsNamed(string text) =>
        Assert.Contains($"'{text}'", Assert.Throws<ArgumentException>(() => TimeAhead.Parse(text)).Message, StringComparison.Ordinal);
}
