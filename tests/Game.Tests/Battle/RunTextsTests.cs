using Duskroll.Battle.Entry;

namespace Duskroll.Tests.Battle;

public sealed class RunTextsTests
{
    /// <summary>A digit too few moves all that come after it, and the reader of texts forgives it: red turns to another red.</summary>
    [Fact]
    public void EachNumberHasAFullColour()
    {
        foreach (var text in new[] { RunTexts.Wins(4, 7), RunTexts.Losses(1, 3), RunTexts.Losses(0, 3, hasBegun: false) })
            Assert.Matches("^(<color=#[0-9a-fA-F]{8}>/?[0-9]</color>){2}$", text);
    }
}
