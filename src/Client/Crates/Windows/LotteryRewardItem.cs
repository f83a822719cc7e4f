/*
 * Shows a prize as an icon, an amount and a name on a medal, with text sizes and positions derived
 * from the widget's own size. SetUp changes the contents and OnResized follows the size; both end
 * in Arrange, because the fit of a label depends on its text as well as on the room.
 */
using Duskroll.Engine.Interface;

namespace Duskroll.Crates.Windows;

/// <summary>A prize of the lucky draw, on a medal for its rarity.</summary>
public sealed class LotteryRewardItem : Widget
{
    private static readonly Picture[] _rarityBg = [new("draw/common"), new("draw/rare"), new("draw/legendary")];

    private readonly Image _rarity = new(_rarityBg[0]) { Anchor = Anchor.Fill, StopsPointer = false };
    private readonly Image _icon = new() { StopsPointer = false };
    private readonly Label _number = new(Look.Value with { Weight = 800 })
    {
        Anchor = Anchor.BottomEdge, Align = Anchor.Centre, Wraps = false,
    };
    private readonly Label _name = new(Look.Small with { Weight = 600 })
    {
        Anchor = Anchor.BottomEdge, Align = Anchor.Centre, Wraps = false,
    };

    public LotteryRewardItem() => Children = [_rarity, _icon, _number, _name];

    /// <summary>An unknown rarity keeps the previous medal.</summary>
    public void SetUp(Picture icon, string amount, int rarity, string name = "")
    {
        (_icon.Picture, _number.Text, _name.Text) = (icon, amount, name);
        if (rarity >= 0 && rarity < _rarityBg.Length)
            _rarity.Picture = _rarityBg[rarity];
        Arrange();
    }

    public void ZoomUpIcon(float num) => _icon.Scale = num;

    protected override void OnResized() => Arrange();

    /// <summary>Long names have two lines, and less width at the bottom of the medal.</summary>
    private void Arrange()
    {
        // At a height of 280 the letters are 33.6 high and those of the name about 22; small
        // medals keep at least 17 for the amount.
        var letters = MathF.Max(17, Height * 0.12f);
        (_icon.Size, _icon.Position) = (new(Height * 0.3f), new(0, Height * 0.16f));
        Fit(_number, letters, Width * 0.6f, letters * 1.2f);
        // Has to precede the margins below, which depend on whether the name wraps.
        Fit(_name, letters * 0.66f, Width * 0.46f, letters);
        (_number.Margins, _name.Margins) =
            (new(Width * 0.2f, 0, Width * 0.2f, Height * 0.29f), new(
                Width * 0.25f, 0, Width * 0.25f, Height * (_name.Wraps ? 0.12f : 0.19f)));
    }

    private static void Fit(Label label, float size, float width, float height)
    {
        // The size is set before measuring, since the width of the text depends on it.
        label.Style = label.Style with { Size = size, LineHeight = 1 };
        label.Wraps = label.IsTooLongFor(width);
        if (label.Wraps)
            label.Style = label.Style with { Size = MathF.Min(size, 19) };
        // Uses the possibly reduced size: two lines at 19 need 39.9.
        label.Height = label.Wraps ? 2.1f * label.Style.Size : height;
    }
}
