/*
 * Lays out a reward card whose parts all scale with the widget. Derived classes pass the content
 * to Show, which sets texts and colours and then calls Arrange; a resize calls Arrange again.
 * Between these calls the tint of the card panel records whether the picture brings its own card.
 */
using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Widgets;

/// <summary>Base of rewards shown as a card, with the amount in a corner and the name below, coloured by rarity.</summary>
public abstract class WonCard : Widget
{
    private const float Shape = 160f / 216;
    private const float Breath = 2.4f;

    private static readonly PanelStyle _tag = new(Color.White) { Cut = 9 };
    private static readonly PanelStyle _face = new(new(0x3A3320), new(0x1F1C14)) { Cut = 18, Border = 4, BorderColor = Look.Gold };

    private readonly Image _glow = new(Icons.Get("glow")) { StopsPointer = false, Active = false };
    private readonly Panel _card = new(_face) { StopsPointer = false };
    private readonly Image _thumb = new() { Anchor = Anchor.Fill, StopsPointer = false };
    private readonly Panel _bg = new(_tag) { StopsPointer = false };
    private readonly Label _amount = new(Look.Value with { Weight = 800, Color = Look.Night })
    {
        Anchor = Anchor.Fill, Align = Anchor.Centre, Wraps = false,
    };
    private readonly Label _title = new(Look.Strong with { LineHeight = 1.1f })
    {
        Anchor = Anchor.BottomEdge, Align = Anchor.Centre, Wraps = false,
    };

    protected WonCard()
    {
        Size = new(206, 328);
        _card.Children = [_thumb];
        _bg.Children = [_amount];
        Children = [_glow, _card, _title, _bg];
    }

    /// <summary>Whether it glows, for rare rewards.</summary>
    public bool Shines
    {
        get => _glow.Active;
        set => _glow.Active = value;
    }

    /// <summary>Rewards that aren't cards get a card background.</summary>
    protected void Show(Picture? picture, string title, string amount, Color color, bool isCard)
    {
        (_thumb.Picture, _title.Text, _amount.Text) = (picture, title, amount);
        // A clear tint hides the background, and Arrange reads it later as the sign that the
        // picture fills the card.
        _card.Tint = isCard ? Color.Clear : Color.White;
        (_bg.Tint, _bg.Active) = (color, amount.Length > 0);
        _title.Color = color == Look.Gold ? color : Look.Ink;
        _glow.Color = color.Fade(0.55f);
        _thumb.Margins = isCard ? default : new(_card.Width * 0.12f);
        Arrange();
    }

    protected override void OnFrame()
    {
        // The glow swells and shrinks by 6%, one cycle in about 2.6 seconds (2π / 2.4).
        if (Shines)
            _glow.Scale = 1 + (0.06f * MathF.Sin((float)(Clock.UnscaledTime % 60) * Breath));
    }

    protected override void OnResized() => Arrange();

    private void Arrange()
    {
        var letters = Math.Clamp(Height * 0.07f, 17, 28);
        _title.Style = _title.Style with { Size = letters };
        // Measured after the new letter size is set, as the answer depends on it.
        _title.Wraps = _title.IsTooLongFor(Width);
        // Two lines at a line height of 1.1 need 2.2 times the letter size.
        _title.Height = letters * (_title.Wraps ? 2.2f : 1.4f);
        // The card takes the height left above the title unless the width limits it first. At 206
        // x 328 the letters are about 23; a title of one line leaves 284, but the width allows
        // only 278. A wrapped title leaves 266, and the card becomes 197 wide.
        var high = MathF.Min(Height - _title.Height - (letters * 0.5f), Width / Shape);
        var wide = high * Shape;
        (_card.Size, _card.Position) = (new(wide, high), new(0, (Height - high) / 2));
        (_glow.Size, _glow.Position) = (new(high * 1.7f), _card.Position);
        (_bg.Size, _amount.Style) = (new(letters * 2.9f, letters * 1.8f), _amount.Style with { Size = letters * 1.15f });
        // Centres the tag just inside the card's top right corner, so that it juts out over both
        // edges.
        _bg.Position = new((wide / 2) - (letters * 0.8f), (Height / 2) - (letters * 0.3f));
        // Keeps the picture's inset in proportion to the new width; pictures that are cards stay
        // without one.
        if (_card.Tint != Color.Clear)
            _thumb.Margins = new(wide * 0.12f);
    }
}
