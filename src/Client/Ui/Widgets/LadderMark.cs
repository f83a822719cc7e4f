/*
 * Shows a centred number on a small plate, with the constructor and later updates both going
 * through Show.
 */
using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Widgets;

/// <summary>Mark of a step on a <see cref="Ladder"/>: the points that it requires.</summary>
public sealed class LadderMark : Panel
{
    private static readonly PanelStyle _reached = Look.Main.Panel with { Cut = 8 };
    private static readonly PanelStyle _open = Look.Field with { Cut = 8 };

    private readonly Label _number = new(Look.Strong with { Size = 20, Weight = 700 })
    {
        Anchor = Anchor.Fill, Align = Anchor.Centre, Wraps = false,
    };

    public LadderMark(string number = "", bool isReached = false)
    {
        // The ladder reads this height to centre its marks on one line.
        Size = new(100, 38);
        Children = [_number];
        Show(number, isReached);
    }

    /// <summary>
    /// Sets plate and text colour together, so that the number suits its background.
    /// </summary>
    public void Show(string number, bool isReached) =>
        (Style, _number.Text, _number.Color) = (isReached ? _reached : _open, number, isReached ? Look.OnAmber : Look.Muted);
}
