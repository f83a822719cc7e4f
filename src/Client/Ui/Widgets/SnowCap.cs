using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;
using Duskroll.Events;

namespace Duskroll.Ui.Widgets;

/// <summary>Snow on the upper edge of a widget, or hanging from its lower edge, in winter.</summary>
public sealed class SnowCap : Widget
{
    private const float Depth = 9;

    private static readonly PanelStyle _heap = new(new(0xF4F8FF), new(0xC9D4E6)) { Radius = 7 };

    private readonly bool _hangs;
    private bool _isWinter;

    public SnowCap(bool hangs = false)
    {
        (_hangs, IgnoresLayout, StopsPointer) = (hangs, true, false);
        (Anchor, Height) = (hangs ? Anchor.BottomEdge : Anchor.TopEdge, Depth);
        Position = new(0, hangs ? -Depth * 0.6f : Depth * 0.6f);
    }

    protected override void OnEnabled()
    {
        _isWinter = App.ActivityData.IsChristmasSnowActivity;
        Repaint();
    }

    /// <summary>The random seed is the width, so the snow doesn't change between frames.</summary>
    protected override void Paint(Painter painter)
    {
        if (!_isWinter)
            return;
        var random = new RandomSource((ulong)Rect.Width);
        for (var x = Rect.X + 4; x < Rect.Right - 12;)
        {
            var width = MathF.Min(random.Range(18f, 64f), Rect.Right - 4 - x);
            var height = Depth * random.Range(0.55f, 1f);
            painter.Panel(new(x, _hangs ? Rect.Top - height : Rect.Y, width, height), _heap);
            x += width - 6;
        }
    }
}
