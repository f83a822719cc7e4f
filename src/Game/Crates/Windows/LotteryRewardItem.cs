/*
 * Draws one won reward as a medal with an icon, an amount and a name laid over it. SetUp fills in
 * the content, and Arrange derives sizes and margins from the widget's own size, so it runs after
 * both a change of text and a resize.
 */
using Duskroll.Engine.Interface;

namespace Duskroll.Crates.Windows;

/// One thing that a draw has won, on the medal of its rarity.
public sealed class LotteryRewardItem : Widget
{
    /// <summary>
    /// Indexed by the rarity passed to SetUp, so the order matters.
    /// </summary>
    private static readonly Picture[] _rarityBg = [new("draw/common"), new("draw/rare"), new("draw/legendary")];

    private readonly Image _rarity = new(_rarityBg[0]) { Anchor = Anchor.Fill, StopsPointer = false };
    private readonly Image _icon = new() { StopsPointer = false };
    private readonly Label _number = new(Look.Value with { Weight = 800 }) { Anchor = Anchor.BottomEdge, Align = Anchor.Centre, Wraps = false };
    private readonly Label _name = new(Look.Small with { Weight = 600 }) { Anchor = Anchor.BottomEdge, Align = Anchor.Centre, Wraps = false };

    public LotteryRewardItem() => Children = [_rarity, _icon, _number, _name];

    /// A rarity that has no medal leaves the one before.
    public void SetUp(Picture icon, string amount, int rarity, string name = "")
    {
        (_icon.Picture, _number.Text, _name.Text) = (icon, amount, name);
        if (rarity >= 0 && rarity < _rarityBg.Length)
            _rarity.Picture = _rarityBg[rarity];
        // Needed here too, because the letter size depends on the length of the new texts.
        Arrange();
    }

    /// <summary>
    /// Arrange sets the icon's size but not its scale, so a zoom outlasts a new layout.
    /// </summary>
    public void ZoomUpIcon(float num) => _icon.Scale = num;

    protected override void OnResized() => Arrange();

    private void Arrange()
    {
        // A height of 200 gives 24, and below about 142 the minimum of 17 applies. A name of 22
        // letters is then halved by Fit: 24 * 0.72 * 11 / 22 = 8.64.
        var letters = MathF.Max(17, Height * 0.12f);
        (_icon.Size, _icon.Position) = (new(Height * 0.3f), new(0, Height * 0.13f));
        (_number.Style, _name.Style) = (_number.Style with { Size = letters * Fit(_number, 9) }, _name.Style with { Size = letters * 0.72f * Fit(_name, 11) });
        (_number.Height, _name.Height) = (letters * 1.2f, letters);
        (_number.Margins, _name.Margins) = (new(Width * 0.15f, 0, Width * 0.15f, Height * 0.24f), new(Width * 0.22f, 0, Width * 0.22f, Height * 0.13f));
    }

    /// The medal gets narrower below: a longer text than this is smaller.
    private static float Fit(Label label, int letters) => MathF.Min(1, (float)letters / Math.Max(1, label.Text.Length));
}
