/*
 * Draws the share of two scores as one bar with a sliding border. Show sets the target _border,
 * OnFrame moves _shown towards it and repaints until both are equal, and Paint reads only _shown.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Ui.Widgets;

/// Who leads: one bar for two sides, with the border between them where their scores put it.
public sealed class VersusBar : Widget
{
    private const float MoveTime = 1.5f;

    private static readonly PanelStyle _own = new(Color.White) { Cut = 6 };
    private static readonly PanelStyle _other = _own with { CutsBelow = false };

    private float _shown = 0.5f;
    private float _border = 0.5f;

    public VersusBar() => Size = new(900, 22);

    /// Before anybody scored both have half.
    public void Show(long own, long other)
    {
        // Divides as double, because whole numbers would give 0 or 1: scores of 30 and 10 put the
        // border at 0.75.
        _border = own + other > 0 ? (float)((double)own / (own + other)) : 0.5f;
        Repaint();
    }

    /// <summary>
    /// Each time the bar is enabled, the border slides out from the middle again.
    /// </summary>
    protected override void OnEnabled() => _shown = 0.5f;

    protected override void OnFrame()
    {
        if (_shown == _border)
            return;
        // MoveTime is the time for half the bar, so going from 0.5 to 0.75 takes 0.75 seconds.
        _shown = Maths.MoveTowards(_shown, _border, Clock.UnscaledDelta * 0.5f / MoveTime);
        Repaint();
    }

    protected override void Paint(Painter painter)
    {
        var middle = Rect.Width * _shown;
        painter.Panel(Rect with { Width = middle - 1 }, _own, Look.Ally);
        painter.Panel(Rect with { X = Rect.X + middle + 1, Width = Rect.Width - middle - 1 }, _other, Look.Enemy);
    }
}
