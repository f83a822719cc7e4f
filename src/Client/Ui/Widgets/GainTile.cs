/*
 * Builds picture, counter and label once in the constructor, and OnResized then derives their
 * sizes and margins from the tile's height alone, so the tile keeps its proportions at any size.
 */
using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Widgets;

/// <summary>A received reward: picture, number that counts up, and label.</summary>
public sealed class GainTile : Panel
{
    private readonly Image _picture;
    private readonly Label _word;

    public GainTile(Picture picture, string word) : base(Look.Plate)
    {
        Size = new(330, 118);
        Children =
        [
            _picture = new Image(picture) { Anchor = Anchor.Left, StopsPointer = false },
            Number = new Counter(Look.Value) { Anchor = Anchor.Fill, Align = Anchor.BottomLeft, Wraps = false },
            _word = new Label(word, Look.Small with { LineHeight = 1.1f }) { Anchor = Anchor.Fill, Align = Anchor.TopLeft },
        ];
    }

    public Counter Number { get; }

    public Picture? Picture
    {
        get => _picture.Picture;
        set => _picture.Picture = value;
    }

    public string Word
    {
        get => _word.Text;
        set => _word.Text = value;
    }

    protected override void OnResized()
    {
        var (side, text, edge) = (Height * 0.62f, Height * 0.3f, Height * 0.18f);
        (_picture.Size, _picture.Position) = (new(side), new(edge, 0));
        // The 0.3 already includes the 0.18 of edge, which leaves 0.12 of the height between
        // picture and text.
        var left = side + (Height * 0.3f);
        Number.Style = Number.Style with { Size = MathF.Max(24, text) };
        // 0.47 here and 0.55 below add up to 1.02, which keeps number and word 0.02 of the height
        // apart.
        Number.Margins = new(left, 4, edge, Height * 0.47f);
        _word.Margins = new(left, Height * 0.55f, edge, 12);
    }
}
