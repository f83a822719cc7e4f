/*
 * Turns the object tree below a canvas into painter calls. PaintAll first lets widgets react to
 * changed sizes, then sets the alpha inherited from above the canvas and walks the tree depth
 * first with Paint. Alpha, grey, clip and squeeze are kept in the painter: Enter changes them for
 * a subtree, and Paint restores them afterwards. Nested canvases that paint themselves are only
 * marked for repainting.
 */
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Engine.Interface;

// Paints the widgets from back to front.
public sealed partial class Canvas
{
    /// <summary>Paints until a changed size counts as final: two for each frame, below and above the children.</summary>
    private const int PaintsToSettle = 10;

    private int _paintings;

    internal void PaintAll(Painter painter, PixelRect window)
    {
        // Cleared first, so that a request made during this painting, as in SetTransform, stays
        // set and leads to another one.
        NeedsPaint = false;
        _paintings++;
        // Handlers of a size change may change other sizes; this repeats until the layout is stable, at most three times.
        for (var round = 0; round < 3 && NotifyResized(Object); round++)
        {
        }
        painter.Begin(_painting, window);
        painter.Alpha = GetAlphaAbove();
        Paint(Object, painter);
        painter.End();
    }

    private float GetAlphaAbove()
    {
        // Starts at the parent, because Paint applies the canvas's own alpha. Two ancestors at 0.5
        // give 0.25.
        var alpha = 1f;
        for (var item = Object.Parent; item != null; item = item.Parent)
            alpha *= item.Placement?.Alpha ?? 1;
        return alpha;
    }

    /// <summary>Notifies widgets whose size has changed. Returns whether there were any.</summary>
    internal static bool NotifyResized(SceneObject item)
    {
        // An inactive subtree keeps its old notified sizes, so a change is still reported once it
        // is active again.
        if (!item.Active)
            return false;
        var notified = false;
        if (item.Placement is { } placement && placement.NotifiedSize != placement.Rect.Size)
        {
            // Stored before the handlers run. If one of them resizes this object again, the sizes
            // differ and the next round notices.
            placement.NotifiedSize = placement.Rect.Size;
            for (var i = 0; i < item.Components.Count; i++)
            {
                if (item.Components[i] is Widget { ListensToSize: true } widget)
                {
                    notified = true;
                    try
                    {
                        widget.OnResized();
                    }
                    catch (Exception e)
                    {
                        Log.Error($"Error in the new size of {widget}", e);
                    }
                }
            }
        }
        // The operator doesn't short-circuit, so children are visited even when a notification was
        // already made.
        for (var i = 0; i < item.Children.Count; i++)
            notified |= NotifyResized(item.Children[i]);
        return notified;
    }

    private void Paint(SceneObject item, Painter painter)
    {
        if (!item.Active)
            return;
        // The canvas being painted must pass this test itself, hence the comparison with its own
        // object. Other nested canvases are painted inline.
        if (item != Object && item.Placement?.Canvas is { } canvas && (canvas.PaintsItself || !canvas.Enabled))
        {
            // A canvas with its own order is repainted when something above it in the tree changes.
            if (canvas.PaintsItself)
                canvas.NeedsPaint = true;
            return;
        }
        if (item.Placement is not { } placement)
        {
            PaintGuests(item, painter);
            PaintChildren(item, painter);
            return;
        }
        // Skips the whole subtree, so its buttons get no OnPainted call either.
        if (placement.Covers > 0)
            return;
        var (alpha, grey, clip, squeeze) = (painter.Alpha, painter.Grey, painter.Clip, painter.Squeeze);
        painter.Alpha *= placement.Alpha;
        if (painter.Alpha > 0.001f)
        {
            Enter(item, placement, painter);
            if (!painter.Clip.IsEmpty)
            {
                PaintWidgets(item, placement, painter, over: false);
                PaintGuests(item, painter);
                PaintChildren(item, painter);
                PaintWidgets(item, placement, painter, over: true);
            }
        }
        (painter.Alpha, painter.Grey, painter.Clip, painter.Squeeze) = (alpha, grey, clip, squeeze);
    }

    /// <summary>Applies what an object changes for its whole subtree: clipping, zoom, the grey of disabled controls, and the dimming of
    /// buttons.</summary>
    private static void Enter(SceneObject item, Placement placement, Painter painter)
    {
        // The zoom stands on the left, so it applies before the zooms of the ancestors.
        if (placement.Zoom != 1)
            painter.Squeeze = Matrix3x2.CreateScale(placement.Zoom, placement.GetBounds().Centre) * painter.Squeeze;
        for (var i = 0; i < item.Components.Count; i++)
        {
            // Intersecting means that a nested mask can only narrow the visible area.
            if (item.Components[i] is Widget { Masks: true })
                painter.Clip = ToPixels(placement.GetBounds()).Intersect(painter.Clip);
            // Grey is applied once per branch: a disabled control inside another stays at half
            // alpha instead of a quarter.
            if (item.Components[i] is Control { Enabled: true, LooksDisabled: true } && !painter.Grey)
            {
                painter.Grey = true;
                painter.Alpha *= 0.5f;
            }
            else if (item.Components[i] is Button { Dimness: > 0 } button && !painter.Grey)
            {
                // Fully dimmed gives half alpha, a dimness of 0.5 gives 0.75.
                painter.Alpha *= 1 - (button.Dimness / 2);
            }
        }
    }

    private void PaintWidgets(SceneObject item, Placement placement, Painter painter, bool over)
    {
        // Needed in both passes, since the children have moved the painter in between. This is why
        // an object counts two paints per frame.
        SetTransform(item, placement, painter);
        for (var i = 0; i < item.Components.Count; i++)
        {
            if (item.Components[i] is not Widget { Enabled: true } widget)
                continue;
            // Only in the first pass, so that a button hears of each painting once.
            if (!over && widget is Button button)
                button.OnPainted(_paintings);
            var start = painter.Progress;
            try
            {
                if (over)
                    widget.PaintOver(painter);
                else
                    widget.Paint(painter);
            }
            catch (Exception e)
            {
                Log.Error($"Error while painting {widget}", e);
            }
            painter.DiscardIfUnseen(start);
        }
    }

    private void PaintChildren(SceneObject item, Painter painter)
    {
        for (var i = 0; i < item.Children.Count; i++)
            Paint(item.Children[i], painter);
    }

    private static void PaintGuests(SceneObject item, Painter painter)
    {
        for (var i = 0; i < item.Components.Count; i++)
        {
            if (item.Components[i] is ICanvasGuest and Component { Enabled: true })
                painter.AddGuest((ICanvasGuest)item.Components[i]);
        }
    }

    /// <summary>Stretches cached glyphs while a widget changes its size, and renders sharp ones soon after. Widgets that follow a tank only
    /// change size every other frame, so a single unchanged paint isn't enough.</summary>
    private void SetTransform(SceneObject item, Placement placement, Painter painter)
    {
        painter.Move(item.World, placement.IsMirrored);
        var scale = painter.PixelsPerUnit;
        // The tolerance is relative: at a scale of 2, a difference above 0.0002 restarts the
        // countdown. NaN never counts as a change.
        if (!float.IsNaN(placement.PaintedScale) && MathF.Abs(scale - placement.PaintedScale) > scale * 1e-4f)
            placement.UnsettledPaints = PaintsToSettle;
        else if (placement.UnsettledPaints > 0)
            placement.UnsettledPaints--;
        var moving = placement.UnsettledPaints > 0;
        painter.GlyphScale = moving || !painter.Squeeze.IsIdentity ? PixelsPerUnit : scale;
        placement.PaintedScale = scale;
        // Keeps the paintings coming until the countdown reaches zero; otherwise glyphs could stay
        // stretched after the last change.
        if (moving)
            NeedsPaint = true;
    }

    private static PixelRect ToPixels(Rect rect)
    {
        // Rounds the edges instead of the size, so that areas sharing an edge meet exactly. From
        // 0.4 to 10.6 becomes 0 to 11, a width of 11, although 10.2 alone would round to 10.
        var (left, bottom) = ((int)MathF.Round(rect.X), (int)MathF.Round(rect.Y));
        return new(left, bottom, (int)MathF.Round(rect.Right) - left, (int)MathF.Round(rect.Top) - bottom);
    }
}
