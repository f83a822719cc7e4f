using Duskroll.Battle.Entry;

namespace Duskroll.Tests.Battle;

public sealed class RunTextsTests
{
    /// <summary>A colour tag with a missing digit is still accepted, but shows another colour.</summary>
    [Fact]
    public void EachNumberHasAFullColour()
    {
        foreach (var text in new[] { RunTexts.Wins(4, 7), RunTexts.Losses(1, 3), RunTexts.Losses(0, 3, hasBegun: false) })
            Assert.Matches("^(<color=#[0-9a-fA-F]{8}>/?[0-9]</color>){2}$", text);
    }
}
