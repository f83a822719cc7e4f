using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Ui.Widgets;

/// <summary>Shows the ratio of two scores in one bar.</summary>
public sealed class VersusBar : Widget
{
    private const float MoveTime = 1.5f;
    private const float FlashTime = 0.25f;

    /// <summary>Shares at which the own side reaches a reward.</summary>
    private static readonly float[] _marks = [1 / 3f, 0.5f, 2 / 3f];

    private static readonly PanelStyle _own = new(Color.White) { Cut = 6 };
    private static readonly PanelStyle _other = _own with { CutsBelow = false };

    private float _shown = 0.5f;
    private float _border = 0.5f;
    private bool _isKnown;
    private float _flash = 1;

    public VersusBar() => Size = new(900, 22);

    /// <summary>Both sides have half before the first score. The own side flashes when it passes a mark while the bar is visible.</summary>
    public void Show(long own, long other)
    {
        var border = own + other > 0 ? (float)((double)own / (own + other)) : 0.5f;
        if (_isKnown && _marks.Any(mark => _border < mark && mark <= border))
            _flash = 0;
        (_border, _isKnown) = (border, true);
        Repaint();
    }

    protected override void OnEnabled() => (_shown, _isKnown) = (0.5f, false);

    protected override void OnFrame()
    {
        if (_shown == _border && _flash >= 1)
            return;
        _flash = MathF.Min(1, _flash + (Clock.UnscaledDelta / FlashTime));
        _shown = Maths.MoveTowards(_shown, _border, Clock.UnscaledDelta * 0.5f / MoveTime);
        Repaint();
    }

    protected override void Paint(Painter painter)
    {
        var middle = Rect.Width * _shown;
        painter.Panel(Rect with { Width = middle - 1 }, _own, Color.Lerp(Look.Ally, Color.White, 1 - MathF.Abs((2 * _flash) - 1)));
        painter.Panel(Rect with { X = Rect.X + middle + 1, Width = Rect.Width - middle - 1 }, _other, Look.Enemy);
    }
}
