/*
 * Draws the large battle button with a caption and, beneath it, a smaller line that callers change
 * through Mode.
 */
using Duskroll.Engine.Interface;

namespace Duskroll.Garage.Windows;

/// The way into a battle, with what it will be below.
public sealed class BattleButton : Button
{
    /// <summary>
    /// Static because it is passed to the base constructor, which runs before instance members can
    /// be used.
    /// </summary>
    private static readonly ButtonStyle _style = Look.Main with
    {
        Panel = Look.Main.Panel with { Cut = Look.CutLarge, TopLine = 4, TopLineColor = Color.White.Fade(0.6f), Shadow = 24, ShadowDrop = 6 },
    };

    private readonly Label _mode;

    public BattleButton(string text) : base(_style)
    {
        Size = new(450, 160);
        Children =
        [
            new Label(text, Look.Action with { Size = 64, Weight = 900, Color = Look.OnAmber, Spacing = 4 })
            {
                // The bottom margin of 46 keeps the caption clear of the mode line: of the height
                // of 160, 104 remain after the top margin of 10.
                Anchor = Anchor.Fill, Margins = new(24, 10, 24, 46), Align = Anchor.Centre, Wraps = false,
            },
            _mode = new Label(Look.Value with { Size = 24, Color = new(0x4A2C07) }) { Anchor = Anchor.Bottom, Position = new(0, 22) },
        ];
    }

    public string Mode
    {
        get => _mode.Text;
        set => _mode.Text = value;
    }
}
