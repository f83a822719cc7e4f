/*
 * Checks the path from a text to placed letters: TextShaper and TextLayout decide direction, line
 * breaks and markup, and Label shrinks what doesn't fit. The layout tests go through Lay, which
 * shapes and then arranges; the label tests compare a restricted label with a free one, so they
 * don't depend on exact font measures.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;

namespace Duskroll.Engine.Tests.Text;

public sealed class TextTests : IDisposable
{
    /// <summary>
    /// The test framework creates a new instance of the class for each case, so no case shares its
    /// host, fonts or shaper with another.
    /// </summary>
    private readonly Host _host = new(new ManualTime());

    public void Dispose() => _host.Dispose();

    [Theory]
    [InlineData("abc def", "abc def")]
    [InlineData("שלום", "םולש")]
    [InlineData("abc שלום 12 עולם def", "abc םלוע 12 םולש def")]
    [InlineData("שלום abc 3.5!", "!abc 3.5 םולש")]
    [InlineData("(אב) 5%", "5% )בא(")]
    [InlineData("ضرر +5% أو ×3", "×3 وأ +5% ررض")]
    public void LettersStandInTheDirectionTheyAreReadIn(string text, string seen)
    {
        // With unlimited width all letters share one line, so sorting their indices by X gives the
        // order seen from left to right. The characters come from the source text, so brackets
        // appear as they were typed, not mirrored.
        var layout = Lay(text, float.PositiveInfinity);
        var order = Enumerable.Range(0, text.Length).OrderBy(i => layout.GetExtent(i).X).Select(i => text[i]);
        Assert.Equal(seen, string.Concat(order));
    }

    [Fact]
    public void LinesBreakWhereReadersExpectIt()
    {
        // The no-break space keeps "3" and "km" together, and a line keeps the space at which it
        // was broken.
        Assert.Equal(["Two words ", "and 3\u00A0km ", "more"], LinesOf("Two words and 3\u00A0km more", 125));
        Assert.Equal(["Damage ", "40 % — ", "more"], LinesOf("Damage 40 % — more", 150));
        // A line break belongs to the line it ends, and so is trimmed before comparing; the empty
        // line is kept.
        Assert.Equal(["First", "", "third"], LinesOf("First\n\nthird", 500).Select(l => l.TrimEnd('\n')));
        // Chinese has no spaces, so a line may end between characters, but the comma stays with
        // the character before it.
        Assert.Equal(["坦克战斗", "在黄昏，", "开始"], LinesOf("坦克战斗在黄昏，开始", 100));
        Assert.Equal(["坦克战", "斗了。"], LinesOf("坦克战斗了。", 100));
        Assert.All(LinesOf("Unbreakablywidewordthatmustbebroken", 100), line => Assert.InRange(line.Length, 1, 12));
    }

    [Fact]
    public void MarkupSetsColoursAndSizesAndNamesCannot()
    {
        // The last two digits of the colour are its opacity: 80 in hexadecimal is 128, so 128 /
        // 255. The <b> remains as ordinary text, and Take(4) leaves its letters out of the
        // comparisons.
        var layout = Lay("a<color=#ff000080>b<size=48>c</size></color>d<b>", 1000, markup: true);
        Assert.Equal("abcd<b>", layout.Text);
        Assert.Equal(
            [null, new Color(0xFF0000, 128 / 255f), new Color(0xFF0000, 128 / 255f), null],
            layout.Placed.ToArray().Take(4).Select(g => g.Color));
        Assert.Equal([24, 24, 48, 24], layout.Placed.ToArray().Take(4).Select(g => g.Size));
        Assert.Equal("x", Lay("<color='#ffffff'>x</color>", 1000, markup: true).Text);
        // Escaping makes a tag inside a name plain text although the text around it is read as
        // markup.
        var name = Markup.Escape("<size=300>Rook");
        Assert.Equal("<size=300>Rook wins", Lay($"{name} <color=#00ff00>wins</color>", 1000, markup: true).Text);
        Assert.Equal("<size=300>x", Lay("<size=300>x", 1000).Text);
    }

    /// <summary>A word wider than its line shrinks the text, and doesn't reserve space for another line.</summary>
    [Fact]
    public void AWordThatIsTooLongTakesNoMoreRoom()
    {
        var word = new Label("Saltmarsh");
        var narrow = new Label("Saltmarsh") { Width = word.Width * 0.8f };
        Assert.InRange(narrow.MeasureHeight(narrow.Width), word.Height * 0.6f, word.Height);
    }

    [Fact]
    public void ATextShrinksUntilItFits()
    {
        var free = new Label("Sentinelle avancée");
        Assert.Equal(1, free.Shrinkage);
        // Half the width and a height of 30 leave no room to wrap, so the scale must fall to about
        // one half.
        var tight = new Label("Sentinelle avancée") { Size = new(free.Width / 2, 30) };
        Assert.InRange(tight.Shrinkage, 0.45f, 0.6f);
        tight.Text = "Go";
        Assert.Equal(1, tight.Shrinkage);
        // At 0.7 of its width the text doesn't fit on one line, but the height of 66 has room for
        // two, so it wraps and keeps its full size.
        tight.Size = new(free.Width * 0.7f, 66);
        tight.Text = "Sentinelle avancée";
        Assert.Equal(1, tight.Shrinkage);
    }

    private string[] LinesOf(string text, float width)
    {
        var layout = Lay(text, width);
        // Start and End are used as indices into the source, which works because Lay is called
        // without markup and no tags are removed.
        return [.. layout.Lines.ToArray().Select(line => text[line.Start..line.End])];
    }

    private TextLayout Lay(string text, float width, bool markup = false)
    {
        var layout = new TextLayout();
        layout.Shape(_host.Get<TextShaper>(), text, Look.Body, markup);
        layout.Arrange(width, Look.Body, _host.Get<Fonts>().Get(400));
        return layout;
    }
}
