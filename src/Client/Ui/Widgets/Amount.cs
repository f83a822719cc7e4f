using Duskroll.Engine.Interface;
using Duskroll.Shop;

namespace Duskroll.Ui.Widgets;

/// <summary>An icon with a number or a short text.</summary>
public class Amount : HorizontalLayout
{
    /// <summary>Compensates the transparent margin of the icons.</summary>
    private const float IconScale = 1.6f;

    private static readonly CurrencyThumbs _thumbs = new();

    private readonly Image _icon;
    private readonly Counter _number;

    public Amount(Picture? icon = null, string text = "", float size = 26)
    {
        Spacing = 4;
        Align = Anchor.Centre;
        Stretch = false;
        Children =
        [
            _icon = new Image(icon) { Size = new(size * IconScale), StopsPointer = false, Active = icon != null },
            _number = new Counter(Look.Value with { Size = size }) { Text = text, Wraps = false },
        ];
    }

    public Amount(Store.Currency currency, int amount, float size = 26) : this(_thumbs.GetSprite(currency), "", size) => Value = amount;

    public Picture? Icon
    {
        get => _icon.Picture;
        set
        {
            _icon.Picture = value;
            _icon.Active = value != null;
        }
    }

    public string Text
    {
        get => _number.Text;
        set => _number.Text = value;
    }

    /// <summary>The number; changes are animated.</summary>
    public long Value
    {
        get => _number.Value;
        set => _number.Value = value;
    }

    /// <summary>Width of the outline, for readability on bright backgrounds.</summary>
    public float Outline
    {
        set => _number.Style = _number.Style with { Outline = value, OutlineColor = Look.Night };
    }

    public float TextSize
    {
        get => _number.Style.Size;
        set
        {
            _number.Style = _number.Style with { Size = value };
            _icon.Size = new(value * IconScale);
        }
    }

    public Color Color
    {
        get => _number.Color;
        set => _number.Color = value;
    }

    /// <summary>Tints the icon, for buttons on which its own colour has too little contrast.</summary>
    public Color IconColor
    {
        get => _icon.Color;
        set => _icon.Color = value;
    }

    public static Picture GetIcon(Store.Currency currency) => _thumbs.GetSprite(currency);
}
