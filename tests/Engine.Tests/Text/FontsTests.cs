using Duskroll.Engine.Text;

namespace Duskroll.Engine.Tests.Text;

public sealed class FontsTests : HostTest
{
    /// <summary>The font comes from a package that stores it in a format of its own.</summary>
    [Theory]
    [InlineData(400)]
    [InlineData(700)]
    public void TheGameHasItsOwnTypeface(int weight)
    {
        var face = Host.Get<Fonts>().Get(weight).Typeface;
        Assert.True(
            (face.FamilyName, face.FontWeight) == ("Inter", weight),
            $"Texts are written in {face.FamilyName} {face.FontWeight}: Fonts.LoadInter can't read this version of the package with Inter");
    }

    /// <summary>Missing weights of a system font are emulated, whatever weight it was first used in.</summary>
    [Theory]
    [InlineData('م')]
    [InlineData('坦')]
    public void AHeavyTextIsHeavyInEachLanguage(char letter)
    {
        using var light = new Fonts();
        using var heavy = new Fonts();
        int[] weights = [400, 500, 600, 700, 800, 900];
        var upwards = weights.Select(weight => light.GetSubstitute(letter, weight)?.ExtraBold).ToList();
        var downwards = weights.AsEnumerable().Reverse().Select(weight => heavy.GetSubstitute(letter, weight)?.ExtraBold).ToList();
        Assert.Equal(upwards, downwards.AsEnumerable().Reverse());
    }
}
