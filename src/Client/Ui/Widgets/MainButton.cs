using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Widgets;

/// <summary>The main action of a screen, in the lower right corner.</summary>
public sealed class MainButton : PriceButton
{
    public static readonly ButtonStyle Amber = Raise(Look.Main);
    public static readonly ButtonStyle Gold = Raise(Look.Premium);
    public static readonly ButtonStyle Claim = Raise(Look.Claim);
    public static readonly ButtonStyle Resting = Raise(Look.Plain);

    public MainButton(string verb, ButtonStyle? style = null) : base(verb, style ?? Amber)
    {
        (Anchor, Position, Size, TakesEnter) = (Anchor.BottomRight, new(-40, 40), new(450, 160), true);
    }

    /// <summary>Whether it is centred at the bottom, for screens without other actions.</summary>
    public bool IsInMiddle
    {
        init
        {
            if (value)
                (Anchor, Position, Size) = (Anchor.Bottom, new(0, 42), new(450, 126));
        }
    }

    private static ButtonStyle Raise(ButtonStyle style) => style with
    {
        Panel = style.Panel with { Cut = Look.CutLarge, TopLine = 4, TopLineColor = Color.White.Fade(0.5f), Shadow = 24, ShadowDrop = 6 },
    };
}
