/*
 * Checks what the interface paints, in two ways. Some tests draw the display with SoftwareRenderer
 * and compare single pixels, others look at the index counts, batches and atlas pages that the
 * drawing is made of. Paint draws what the last frame has left in the display and runs none
 * itself, so after each change of a widget a test calls Step before it looks. Each test makes its
 * own Player, as some need another size of window or load scenes.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;
using SkiaSharp;

namespace Duskroll.Engine.Tests.Interface;

public sealed class PaintingTests
{
    [Theory]
    [InlineData(1920, 1080)]
    [InlineData(1366, 768)]
    [InlineData(999, 777)]
    public void EdgesAreSharpInEveryWindow(int width, int height)
    {
        using var player = new Player(width, height);
        // An odd place and size, so that the edges don't fall on whole pixels by themselves when
        // the window is scaled.
        var panel = player.Show(new Panel(new PanelStyle(Look.Amber)) { Position = new(33, 17), Size = new(301, 207) });
        var picture = Paint(player);
        var bounds = panel.Placement.GetBounds();
        var (left, bottom) = ((int)MathF.Round(bounds.X), (int)MathF.Round(bounds.Y));
        var (right, top) = ((int)MathF.Round(bounds.Right), (int)MathF.Round(bounds.Top));
        // Right and top are the first pixels beyond the panel, so its last ones are at right - 1
        // and top - 1. A blended edge would fail here or in the next loop, which looks one pixel
        // outside.
        foreach (var (x, y) in new[] { (left, bottom), (right - 1, bottom), (left, top - 1), (right - 1, top - 1) })
            Assert.Equal(Look.Amber.ToString(), picture.GetPixel(x, y).ToString());
        foreach (var (x, y) in new[] { (left - 1, bottom), (right, bottom), (left, bottom - 1), (left, top) })
            Assert.Equal(Color.Black, picture.GetPixel(x, y));
    }

    [Fact]
    public void ARoundPanelHasARoundShadow()
    {
        using var player = new Player();
        player.Show(new Panel(new PanelStyle(Look.Ink))
        {
            Size = new(600, 600), Children = [new Panel(new PanelStyle(Look.Amber) { Radius = 100, Shadow = 14 }) { Size = new(200, 200) }],
        });
        var picture = Paint(player);
        // With a radius of 100 the panel of 200 units is a circle. This pixel is 5 units outside
        // its edge, within the shadow of 14.
        Assert.NotEqual(Look.Ink.ToString(), picture.GetPixel(960 + 105, 540).ToString());
        // 95 units to the side and up are 134 from the centre, 34 beyond the circle and thus out
        // of the shadow's reach. The shadow of a square would color this pixel.
        Assert.Equal(Look.Ink.ToString(), picture.GetPixel(960 + 95, 540 + 95).ToString());
    }

    [Fact]
    public void WhatIsMaskedDisabledOrFadedLooksIt()
    {
        using var player = new Player();
        var button = new Button(new ButtonStyle(new(Look.Bad), Look.Ink)) { Size = new(400, 400) };
        var frame = player.Show(new Widget { Size = new(200, 200), Masks = true, Children = [button] });
        Assert.Equal((Look.Bad.ToString(), Color.Black), Seen(Paint(player)));
        // Set at the frame and not at the button, which has to take it over from above, as it does
        // with the alpha below.
        frame.Interactable = false;
        player.Step();
        var grey = Paint(player).GetPixel(960, 540);
        Assert.True(grey.R == grey.G && grey.G == grey.B && grey.R is > 0.1f and < 0.35f);
        frame.Alpha = 0;
        player.Step();
        Assert.Equal(Color.Black, Paint(player).GetPixel(960, 540));

        // Looks at the centre and at one point just outside the mask, which ends 100 units from
        // the centre, though the button goes on to 200.
        static (string, Color) Seen(SoftwareRenderer picture) => (picture.GetPixel(960, 540).ToString(), picture.GetPixel(960 + 101, 540));
    }

    /// <summary>Closed panels of the battle are parked far off the screen.</summary>
    [Fact]
    public void WhatLiesOffTheWindowCostsNothingAndComesBackWhole()
    {
        using var player = new Player();
        var panel = player.Show(new Panel(new PanelStyle(Look.Amber)) { Size = new(400, 400), Children = [new Label("Scores")] });
        var whole = Count();
        panel.Position = new(5000, 5000);
        player.Step();
        Assert.Equal(0, Count());
        // The panel's centre is now at 1960 and its left edge at 1760, so a part of it is in the
        // window again.
        panel.Position = new(1000, 0);
        player.Step();
        Assert.Equal(Look.Amber.ToString(), Paint(player).GetPixel(1900, 540).ToString());
        panel.Position = default;
        player.Step();
        // The same number of indices as at first means that the label inside has come back too.
        Assert.Equal(whole, Count());

        // The indices of all canvases together, which grow with each shape or letter that is
        // painted.
        int Count() => player.Display.Paintings.Sum(painting => painting.Indices.Length);
    }

    /// <summary>Each battle shows a large picture of its map.</summary>
    [Fact]
    public void PicturesOfFormerScenesMakeRoom()
    {
        using var player = new Player();
        var sizes = new List<int>();
        for (var i = 0; i < 12; i++)
        {
            var map = Picture.Load(
                System.Text.Encoding.UTF8.GetBytes(
                    $"""<svg xmlns="http://www.w3.org/2000/svg" width="900" height="900"><rect width="{900 - i}" height="900"/></svg>"""),
                $"map {i}");
            // Registering the name again replaces the former scene. The scene brings a canvas of
            // its own, as the one of the player belongs to the scene that was there at the start.
            player.Host.Scenes.Register("Battle", scene => scene.Add(new Canvas { Children = [new Image(map) { Size = new(900, 900) }] }));
            player.Host.Scenes.Load("Battle");
            player.Step(2);
            sizes.Add(player.Host.Get<Atlas>().First.Pixels.Length);
        }
        // Twelve pictures have passed, but the first page is no larger than after the first one,
        // so the space of former pictures was used again.
        Assert.Equal(sizes[0], sizes[^1]);
        Assert.False(player.Host.Get<Atlas>().IsLarge);
    }

    /// <summary>With a second page the atlas is rebuilt, which interrupts a battle.</summary>
    [Fact]
    public void APageIsFilledBeforeThereIsAnother()
    {
        using var player = new Player();
        // One more than fifteen full rows.
        player.Show(new Panel(new PanelStyle(Look.Amber))
        {
            Children = [.. Enumerable.Range(0, 121).Select(static i => new Image(Picture.FromSvg(
                $"""<svg xmlns="http://www.w3.org/2000/svg" width="253" height="253"><rect width="{253 - i}" height="253"/></svg>"""))
            {
                Size = new(253, 253),
            })],
        });
        // The letters need room on the page as well, beside all the pictures, which are still
        // shown.
        player.Show(new Label("Scores", Look.Body with { Size = 60 }));
        Assert.False(player.Host.Get<Atlas>().IsLarge);
    }

    /// <summary>A map's picture grows out of its card until it fills the window. It is only stretched meanwhile, and doesn't fill the page
    /// of the glyphs.</summary>
    [Fact]
    public void APhotographIsNotPaintedAnewWhileItGrows()
    {
        using var player = new Player();
        var pixels = new uint[1000 * 500];
        Array.Fill(pixels, Look.Amber.Premultiplied);
        var map = player.Show(new Image(Picture.FromPixels(1000, 500, pixels)) { KeepsShape = false, Size = new(1000, 500) });
        // The last batch of the only canvas, which holds nothing but the photograph.
        var page = player.Display.Paintings[0].Batches[^1].Page!;
        // Empties the page's record of changes, so that anything painted into it from here on
        // shows up in Changed.
        page.MarkUploaded();
        // Sixty sizes, from 1010 by 505 to 1600 by 800. In each the photograph must use the same
        // page, without a single pixel written to it.
        for (var width = 1010; width <= 1600; width += 10)
        {
            map.Size = new(width, width / 2);
            player.Step();
            Assert.Same(page, player.Display.Paintings[0].Batches[^1].Page);
            Assert.True(page.Changed.IsEmpty);
        }
        var (seen, bounds) = (Paint(player), map.Placement.GetBounds());
        Assert.Equal(Look.Amber.ToString(), seen.GetPixel((int)bounds.X, (int)bounds.Y).ToString());
        Assert.Equal(Look.Amber.ToString(), seen.GetPixel((int)bounds.Right - 1, (int)bounds.Top - 1).ToString());
        // The photograph has a page to itself, apart from the first one of the atlas.
        Assert.NotSame(page, player.Host.Get<Atlas>().First);
    }

    /// <summary>Small ones are decoded in a fraction of their size.</summary>
    [Theory]
    [InlineData(SKEncodedImageFormat.Jpeg)]
    [InlineData(SKEncodedImageFormat.Webp)]
    [InlineData(SKEncodedImageFormat.Png)]
    public void APhotographLooksTheSameInEachSize(SKEncodedImageFormat format)
    {
        using var drawn = new SKBitmap(630, 285);
        drawn.Erase(SKColors.Green);
        // Fills only the right half. The left one keeps SKColors.Green, whose green is 128 and not
        // 255.
        drawn.Erase(SKColors.White, new SKRectI(315, 0, 630, 285));
        using var file = drawn.Encode(format, 90);
        var photograph = Picture.Load(file.ToArray(), "photograph");
        Assert.Equal((630, 285), (photograph.Width, photograph.Height));
        // One size above the photograph's own and four below it, down to 60 by 27, where a decoder
        // may leave out most of the pixels.
        foreach (var width in (int[])[900, 630, 400, 200, 60])
        {
            var height = width * 285 / 630;
            var pixels = photograph.Render(width, height);
            foreach (var y in (int[])[1, height - 2])
            {
                // One pixel from the left edge, the second byte is green's and must be near 128.
                // The ranges leave room for the losses of JPEG and WebP.
                Assert.InRange((pixels[(y * width) + 1] >> 8) & 255, 124u, 132u);
                // Near the right edge the lowest byte must be almost 255. In the green half it
                // would be near 0, so halves that are swapped or smeared fail.
                Assert.InRange(pixels[(y * width) + width - 2] & 255, 250u, 255u);
            }
        }
    }

    /// <summary>Large gradients take long to paint.</summary>
    [Fact]
    public void ASoftDrawingIsPaintedSmallAndLooksTheSame()
    {
        var (exact, soft) = (Draw(""), Draw("shape-rendering='optimizeSpeed'"));
        // The page is two pixels wider than the picture: 1600 + 2 for the exact one, and 1600 / 4
        // + 2 for the soft one, which is painted at a quarter of the width.
        Assert.Equal((1602, 402), (exact.Width, soft.Width));
        foreach (var (one, other) in exact.Colors.Zip(soft.Colors))
            Assert.InRange(MathF.Abs(one.R - other.R), 0, 0.01f);

        static (int Width, List<Color> Colors) Draw(string how)
        {
            using var player = new Player();
            player.Show(new Image(Picture.FromSvg($"""
                <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 16 8" {how}><linearGradient id="dusk">
                <stop stop-color="#000"/><stop offset="1" stop-color="#fff"/></linearGradient>
                <path fill="url(#dusk)" d="M0 0H16V8H0z"/></svg>
                """))
            {
                Size = new(1600, 800),
            });
            var seen = Paint(player);
            // Seventeen points along the gradient, from 160 to 1760. The first and last are moved
            // inwards, to 161 and 1758, to stay clear of the edges.
            return (player.Display.Paintings[0].Batches[^1].Page!.Width,
                [.. Enumerable.Range(0, 17).Select(i => seen.GetPixel(Math.Clamp(160 + (i * 100), 161, 1758), 540))]);
        }
    }

    /// <summary>A hidden canvas keeps no pages of the atlas, and a later scene no larger ones than it needs.</summary>
    [Fact]
    public void WhatIsNoLongerSeenMakesRoomAndComesBackWhole()
    {
        using var player = new Player();
        // Two hundred sizes of letters, from 20 to 219, fill far more of the atlas than the empty
        // scene needs that follows.
        var labels = Enumerable.Range(20, 200).Select(static size => new Label("Scores", Look.Body with { Size = size }));
        var hidden = new Canvas { Order = 7, Children = [.. labels] };
        // Lasting widgets outlive the change of the scene, so the canvas is merely hidden and must
        // be able to return.
        player.Host.Scenes.Lasting.Add(hidden);
        player.Step();
        var (page, count) = (player.Host.Get<Atlas>().First.Pixels.Length, hidden.Painting.Indices.Length);
        hidden.Enabled = false;
        player.Host.Scenes.Register("Garage", static _ => { });
        player.Host.Scenes.Load("Garage");
        player.Step(2);
        Assert.Empty(hidden.Painting.Batches);
        Assert.True(player.Host.Get<Atlas>().First.Pixels.Length < page);
        hidden.Enabled = true;
        player.Step();
        // Its letters had lost their place in the atlas. An equal count shows that each of them is
        // painted again.
        Assert.Equal(count, hidden.Painting.Indices.Length);
    }

    private static SoftwareRenderer Paint(Player player)
    {
        var picture = new SoftwareRenderer(player.Display.Width, player.Display.Height);
        picture.Clear(Color.Black);
        picture.Draw(player.Display);
        return picture;
    }
}
