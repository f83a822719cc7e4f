/*
 * Measures the installed decal and paint textures, to check that decals stay visible on paint and
 * keep clear of their picture's border. Both tests take their pictures from PaintTextures and
 * share one test of a pixel's alpha. The constructor opens the installed content first, since the
 * game data and textures are read from it.
 */
using Duskroll.Core.Assets;
using Duskroll.Data;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Tests;
using Duskroll.Shell;

namespace Duskroll.Tests.Garage;

public sealed class DecalPictureTests : HostTest
{
    /// <summary>Minimum difference in luminance, from 0 to 1.</summary>
    private const float Least = 0.12f;

    public DecalPictureTests() => InstalledContent.Open(Host);

    [Fact]
    public void ADecalStandsOutFromEveryPaint()
    {
        var paints = GameData.Current.Patterns
            .Select(static paint => (paint.Name, Light: MeasureLight(PaintTextures.Current.Of(paint.Texture)!, static (_, _) => true)))
                .ToList();
        Assert.NotEmpty(paints);
        foreach (var decal in GameData.Current.Decals)
        {
            var picture = PaintTextures.Current.OfDecal(decal.Texture)!;
            var (rim, body) = (MeasureLight(picture, IsRim), MeasureLight(picture, (x, y) => !IsRim(x, y)));
            // It is enough that either rim or body contrasts: on a paint of 0.50, a rim of 0.45
            // differs by only 0.05, but a body of 0.70 by 0.20, which passes.
            Assert.All(paints, paint => Assert.True(
                Math.Max(MathF.Abs(paint.Light - rim), MathF.Abs(paint.Light - body)) > Least,
                $"{decal.Name} ({rim:0.00}, {body:0.00}) on {paint.Name} ({paint.Light:0.00})"));

            // A pixel belongs to the rim if a point four pixels away in one of four directions is
            // unpainted. Points outside the picture count as unpainted.
            bool IsRim(int x, int y) => !IsPainted(picture, x - 4, y) || !IsPainted(picture, x + 4, y)
                || !IsPainted(picture, x, y - 4) || !IsPainted(picture, x, y + 4);
        }
    }

    [Fact]
    public void ADecalEndsBeforeItsPictureDoes() => Assert.All(GameData.Current.Decals, static decal =>
    {
        var picture = PaintTextures.Current.OfDecal(decal.Texture)!;
        var end = picture.Width - 1;
        Assert.DoesNotContain(Enumerable.Range(0, picture.Width), at =>
            IsPainted(picture, at, 0) || IsPainted(picture, at, end) || IsPainted(picture, 0, at) || IsPainted(picture, end, at));
    });

    /// <summary>
    /// The bounds are checked first, because callers ask for points beyond the edges. Pixels take
    /// four bytes, with alpha last.
    /// </summary>
    private static bool IsPainted(Texture picture, int x, int y) => x >= 0 && y >= 0 && x < picture.Width && y < picture.Height
        && picture.Pixels[(((y * picture.Width) + x) * 4) + 3] > 128;

    /// <summary>Mean luminance of the opaque pixels that match the condition.</summary>
    private static float MeasureLight(Texture picture, Func<int, int, bool> isMeant)
    {
        var (sum, count) = (0f, 0);
        for (var i = 0; i < picture.Width * picture.Height; i++)
        {
            if (!IsPainted(picture, i % picture.Width, i / picture.Width) || !isMeant(i % picture.Width, i / picture.Width))
                continue;
            var pixel = picture.Pixels.AsSpan(i * 4, 3);
            sum += ((0.2126f * pixel[0]) + (0.7152f * pixel[1]) + (0.0722f * pixel[2])) / 255;
            count++;
        }
        // If no pixel matches, the result is 0 instead of NaN.
        return sum / Math.Max(1, count);
    }
}
