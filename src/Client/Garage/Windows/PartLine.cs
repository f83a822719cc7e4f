/*
 * Draws a bent line from the highlighted part to the details panel. After each frame the part's
 * place is projected to the screen, and a change of the result is stored and triggers a repaint;
 * painting reads only the stored point.
 */
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Garage.Windows;

/// <summary>Line from the highlighted part to the panel with its details.</summary>
public sealed class PartLine : Widget
{
    private const float PanelEdge = 550;
    private const float Height0 = 192;

    private static readonly PanelStyle _dot = new(Look.AmberLight) { Radius = 8 };

    private Vector2? _from;

    protected override Anchor FirstAnchor => Anchor.Fill;

    protected override void OnAfterFrame()
    {
        // Null, which draws nothing, also covers a place that is not in front of the camera.
        var from = GarageTankSelectController.Current?.LitPlace is { } place && Camera.Main is { } camera
            && camera.WorldToScreen(place) is { Z: > 0 } seen
            ? Placement.ToLocal(new(seen.X, seen.Y))
            : (Vector2?)null;
        if (from == _from)
            return;
        _from = from;
        Repaint();
    }

    protected override void Paint(Painter painter)
    {
        if (_from is not { } from)
            return;
        var to = new Vector2(Rect.Right - PanelEdge, Rect.Top - Height0);
        // The first stretch runs at 45 degrees: from (100, -400) to a height of -192 it bends at X
        // = 308, or earlier at the line's end.
        var bend = new Vector2(MathF.Min(from.X + MathF.Abs(to.Y - from.Y), to.X), to.Y);
        painter.Line(from, bend, 2.5f, Look.Amber.Fade(0.8f));
        painter.Line(bend, to, 2.5f, Look.Amber.Fade(0.8f));
        painter.Panel(new(from.X - 8, from.Y - 8, 16, 16), _dot);
    }
}
