/*
 * Draws five random letters as distorted strokes with seven curves across them, and turns them
 * into a PNG. The constructor does all the work: it collects SVG paths in one StringBuilder,
 * renders them and leaves the solution in Text and the picture in Png. Draw and Number take their
 * chance values from the stored random source, so that has to be assigned before either runs.
 */
using System.Globalization;
using System.Runtime.InteropServices;
using System.Text;
using Duskroll.Engine.Drawing;

namespace Duskroll.LocalServer.Accounts;

/// <summary>A captcha: a few distorted letters, with lines across them.</summary>
public sealed class CaptchaPicture
{
    private const int Letters = 5;
    private const int Width = 800;
    private const int Height = 200;
    private const int Lines = 7;

    /// <summary>Strokes of each letter: lines between points of a grid, 4 wide and 6 high.</summary>
    private static readonly (char Letter, string Lines)[] _alphabet =
    [
        ('A', "06 20 46|14 34"), ('E', "40 00 06 46|03 33"), ('F', "40 00 06|03 33"), ('H', "00 06|40 46|03 43"), ('K', "00 06|40 03 46"),
        ('L', "00 06 46"), ('M', "06 00 23 40 46"), ('N', "06 00 46 40"), ('T', "00 40|20 26"), ('W', "00 16 23 36 40"),
        ('X', "00 46|40 06"),
        ('Y', "00 23 40|23 26"), ('Z', "00 40 06 46"),
    ];

    private readonly RandomSource _random;

    public CaptchaPicture(RandomSource random)
    {
        _random = random;
        var drawing =
            new StringBuilder(
                $"""<svg xmlns="http://www.w3.org/2000/svg" width="{Width}" height="{Height}">"""
                + """<rect width="100%" height="100%" fill="#E9E2D0"/>""");
        for (var i = 0; i < Letters; i++)
        {
            var (letter, lines) = _alphabet[random.Range(0, _alphabet.Length)];
            Text += letter;
            // Letters start 140 apart, at x 70 to 630. At the largest scale of 20 a letter is 80
            // wide and 120 high, which leaves room for turning inside 800 by 200.
            Draw(drawing, lines, new(70 + (i * 140), 46));
        }
        for (var i = 0; i < Lines; i++)
            Stroke(
                drawing,
                $"M0 {Number(0, Height)}C{Number(100, 400)} {Number(0, Height)} {Number(400, 700)} {Number(0, Height)} "
                + $"{Width} {Number(0, Height)}",
                3);
        var pixels = Picture.FromSvg(drawing.Append("</svg>").ToString()).Render(Width, Height);
        Png = PictureFile.WritePng(new Texture(Width, Height, MemoryMarshal.AsBytes<uint>(pixels).ToArray()));
    }

    /// <summary>The solution, in capitals.</summary>
    public string Text { get; } = "";

    public byte[] Png { get; }

    private void Draw(StringBuilder drawing, string lines, Vector2 place)
    {
        // The order matters: turn around the grid's middle (2, 3), then enlarge, then move. Moving
        // earlier would scale the place as well.
        var turn =
            Matrix3x2.CreateRotation(_random.Range(-0.3f, 0.3f), new(2, 3)) * Matrix3x2.CreateScale(_random.Range(14f, 20f))
                * Matrix3x2.CreateTranslation(place);
        // "06 20 46|14 34" gives two strokes for A: (0,6) to (2,0) to (4,6), and the bar from
        // (1,4) to (3,4).
        foreach (var line in lines.Split('|'))
        {
            // The shift is added in grid units before scaling, so 0.25 becomes at most 5 pixels.
            var points =
                line.Split(' ').Select(p => Vector2.Transform(new Vector2(p[0] - '0', p[1] - '0') + _random.InsideCircle(0.25f), turn));
            // A culture with decimal commas would break the path's numbers.
            Stroke(
                drawing,
                "M" + string.Join('L', points.Select(p => string.Create(CultureInfo.InvariantCulture, $"{p.X:F1} {p.Y:F1}"))),
                _random.Range(7, 12));
        }
    }

    private static void Stroke(StringBuilder drawing, string path, int width) =>
        drawing.Append(
            CultureInfo.InvariantCulture,
            $"""<path d="{path}" fill="none" stroke="#2B2A33" stroke-width="{width}" stroke-linecap="round" stroke-linejoin="round"/>""");

    private string Number(int least, int most) => _random.Range(least, most).ToString(CultureInfo.InvariantCulture);
}
