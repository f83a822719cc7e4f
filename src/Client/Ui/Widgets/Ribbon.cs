using Duskroll.Engine.Interface;
using Duskroll.Shop;

namespace Duskroll.Ui.Widgets;

/// <summary>Label on the upper right edge of a card, such as "−30%" in red or "Popular" in green. Hidden when empty.</summary>
public sealed class Ribbon : Panel
{
    /// <summary>Distance that it extends above the card: half of its height.</summary>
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

    /// <summary>Shows the discount of a price.</summary>
    public void ShowDiscount(Store.CurrencyValue price) =>
        ShowDiscount(price.OriginalValue > 0 ? 1 - ((float)price.Value / price.OriginalValue) : 0);

    /// <summary>Shows a discount as a share from 0 to 1; 0 hides the ribbon.</summary>
    public void ShowDiscount(float part) => Text = part > 0 ? $"−{Wording.Percent(part)}" : "";
}
