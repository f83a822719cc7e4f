/*
 * Shows a won card as a picture with an amount tag and a title. SetUp fills in the content and the
 * rarity colours, while OnResized derives every measure from the current size, so neither depends
 * on the other having run first.
 */
using Duskroll.Data;
using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Widgets;

/// A won card of any size, its number on the corner and its name below; both tell how rare it is.
public sealed class PowerUpCardRewardItem : Widget
{
    /// <summary>
    /// Width divided by height of the picture.
    /// </summary>
    private const float Shape = 160f / 216;

    private static readonly PanelStyle _tag = new(Color.White) { Cut = 9 };

    private readonly Image _thumb = new() { StopsPointer = false };
    private readonly Panel _bg = new(_tag) { StopsPointer = false };
    private readonly Label _amount = new(Look.Value with { Weight = 800, Color = Look.Night }) { Anchor = Anchor.Fill, Align = Anchor.Centre, Wraps = false };
    private readonly Label _title = new(Look.Strong) { Anchor = Anchor.BottomEdge, Align = Anchor.Centre, Wraps = false };

    public PowerUpCardRewardItem()
    {
        Size = new(206, 328);
        _bg.Children = [_amount];
        Children = [_thumb, _title, _bg];
    }

    public void SetUp(PowerUpCardData card, int amount)
    {
        (_thumb.Picture, _title.Text, _amount.Text) = (card.Thumbnail, card.Title, $"x{amount}");
        _bg.Tint = card.CardRarity.Color;
        // Only the legendary rarity changes the title; the others differ by the colour of the tag.
        _title.Color = card.CardRarity == PowerUpCardData.Rarity.Legendary ? Look.Gold : Look.Ink;
    }

    protected override void OnResized()
    {
        var letters = Math.Clamp(Height * 0.07f, 17, 28);
        // The picture takes the height left above the title, unless the width runs out first. At
        // 206 by 328 the letters are about 23, which leaves 284, but the width allows only 278.
        var high = MathF.Min(Height - (letters * 1.9f), Width / Shape);
        var wide = high * Shape;
        (_title.Height, _title.Style) = (letters * 1.4f, _title.Style with { Size = letters });
        (_thumb.Size, _thumb.Position) = (new(wide, high), new(0, (Height - high) / 2));
        (_bg.Size, _amount.Style) = (new(letters * 2.9f, letters * 1.8f), _amount.Style with { Size = letters * 1.15f });
        // Measured from the picture's width, not the widget's, so the tag stays at its corner when
        // the height is the limit.
        _bg.Position = new((wide / 2) - (letters * 0.8f), (Height / 2) - (letters * 0.3f));
    }
}
