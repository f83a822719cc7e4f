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
}
