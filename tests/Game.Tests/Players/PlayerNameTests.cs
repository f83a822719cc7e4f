/*
 * Checks PlayerName.Read with a table of typed texts: it returns the tidied name, or null if the
 * text is refused.
 */
using Duskroll.Players;

namespace Duskroll.Tests.Players;

public sealed class PlayerNameTests
{
    /// <summary>
    /// Twenty characters are allowed and 21 are not. Length is no excuse for stacked accents: "Abc"
    /// with seven of them is refused. "Rookie " shows that the reserved name is compared after
    /// trimming.
    /// </summary>
    [Theory]
    [InlineData("Wren", "Wren")]
    [InlineData("  Old \t Wren ", "Old Wren")]
    [InlineData("Zoë", "Zoë")]
    [InlineData("Zoe\u0308", "Zoe\u0308")]
    [InlineData("שלום", "שלום")]
    [InlineData("🦊🦊🦊", "🦊🦊🦊")]
    [InlineData("A 3456789 123456789 ", "A 3456789 123456789")]
    [InlineData("12345678901234567890", "12345678901234567890")]
    [InlineData("123456789012345678901", null)]
    [InlineData("AB", null)]
    [InlineData("A B", null)]
    [InlineData("      ", null)]
    [InlineData("\u00A0\u3000\u2003\u00A0", null)]
    [InlineData("Wr\u200Ben", null)]
    [InlineData("\u202Enerw", null)]
    [InlineData("\u2067Wren", null)]
    [InlineData("\u3164\u3164\u3164", null)]
    [InlineData("\u0301Wren", null)]
    [InlineData("Wr\0en", null)]
    [InlineData("Wr\uD800en", null)]
    [InlineData("Rookie ", null)]
    [InlineData("Abc\u0301\u0301\u0301\u0301\u0301\u0301\u0301", null)]
    public void ANameIsWhatOthersSee(string typed, string? name) => Assert.Equal(name, PlayerName.Read(typed));
}
