using Duskroll.Engine.Interface;
using Duskroll.Shop;

namespace Duskroll.Ui.Widgets;

/// <summary>A few words that hang over the upper right edge of a card, so that they cover neither its name nor its picture: "−30%" in red,
/// "Popular" in green. Without words it isn't there.</summary>
public sealed class Ribbon : Panel
{
    /// <summary>Half of its height.</summary>
    public const float Overhang = 15;

    private readonly Label _label;

    public Ribbon(string text = "", bool isPraise = false) : base(isPraise ? Look.Praise : Look.Ribbon)
    {
        (Anchor, Position, IgnoresLayout, StopsPointer) = (Anchor.TopRight, new(0, Overhang), true, false);
        Components.Add(new HorizontalLayout { Padding = new(12, 3), Align = Anchor.Centre });
        Children =
        [
            _label = new Label(Look.Strong with { Size = 19, Weight = 700, Color = isPraise ? Look.Claim.Text : Look.Ink })
            {
                Wraps = false,
            },
        ];
        Text = text;
    }

    public string Text
    {
        get => _label.Text;
        set
        {
            _label.Text = value;
            Active = value.Length > 0;
        }
    }

    /// <summary>The same for a price as the store tells it.</summary>
    public void ShowDiscount(Store.CurrencyValue price) =>
        ShowDiscount(price.OriginalValue > 0 ? 1 - ((float)price.Value / price.OriginalValue) : 0);

    /// <summary>Shows how much is saved; nothing at full price.</summary>
    public void ShowDiscount(float part) => Text = part > 0 ? $"−{Wording.Percent(part)}" : "";
}
