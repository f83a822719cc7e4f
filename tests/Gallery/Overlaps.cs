/*
 * Replays the painting of the interface to find texts that can't be read in full. Find starts at
 * each canvas that is painted on its own, lowest order first, and Visit goes from parents to
 * children, handing down clip, opacity and masking in a View. Labels are compared with the texts
 * already in _texts, and filled widgets remove those they cover, so the result depends on the
 * order of visits. Messages collect in _found.
 */
using Duskroll.Engine.Interface;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Gallery;

/// <summary>Finds texts that are covered: by another text, by a panel or by the window's edge. Visits the widgets in painting
/// order.</summary>
internal sealed class Overlaps
{
    /// <summary>Tolerance in pixels.</summary>
    private const float Slack = 2;

    /// <summary>
    /// Opacity, multiplied down from the canvas, below which an item is skipped with its children:
    /// 0.5 over 0.2 gives 0.1 and is skipped.
    /// </summary>
    private const float Faint = 0.15f;

    private readonly Rect _window;
    private readonly List<Text> _texts = [];
    private readonly List<string> _found = [];

    private Overlaps(Rect window) => _window = window;

    public static IReadOnlyList<string> Find(Host host)
    {
        var display = host.Get<Display>();
        var overlaps = new Overlaps(new(0, 0, display.Width, display.Height));
        foreach (var canvas in host.Scenes.FindAll<Canvas>().Where(IsPaintedAlone).OrderBy(static canvas => canvas.Order ?? 0))
            overlaps.Visit(canvas.Object, canvas, new(overlaps._window, 1, false));
        return overlaps._found;
    }

    private static bool IsPaintedAlone(Canvas canvas) => canvas.Order != null || canvas.Object.Parent?.GetAbove<Canvas>() == null;

    private void Visit(SceneObject item, Canvas canvas, View view)
    {
        // The walk's own root is exempt, or it would end where it starts. Nested canvases that are
        // painted alone get their own walk from Find.
        if (!item.Active || (item != canvas.Object && item.Get<Canvas>() is { } other && (IsPaintedAlone(other) || !other.Enabled)))
            return;
        if (item.Placement is { } placement)
        {
            view = view with { Alpha = view.Alpha * placement.Alpha };
            if (placement.Covers > 0 || view.Alpha < Faint)
                return;
            foreach (var widget in item.Components.OfType<Widget>())
            {
                // Narrows the clip for the item's later widgets and its children. The view is a
                // copy, so siblings keep theirs.
                if (widget.Masks)
                    view = view with { Clip = Cross(view.Clip, placement.GetBounds()), IsMasked = true };
                if (widget.Enabled)
                    Add(widget, placement.GetBounds(), view);
            }
        }
        foreach (var child in item.Children)
            Visit(child, canvas, view);
    }

    private void Add(Widget widget, Rect bounds, View view)
    {
        // Widgets that count as covering the whole screen drop the texts so far without a message.
        // Others cover only if more than half opaque: 0.8 at an inherited 0.6 gives 0.48 and
        // covers nothing.
        if (widget is Label { Text.Length: > 0 } label)
            Add(label, view);
        else if (widget is Window { CoversGround: true } or ScreenFrame { HasGround: true } or Spotlight)
            _texts.Clear();
        else if (GetFill(widget) is { } alpha && alpha * view.Alpha > 0.5f)
            Cover(Cross(bounds, view.Clip), widget);
    }

    private static float? GetFill(Widget widget) => widget switch
    {
        Panel panel => panel.Style.Top.A * panel.Tint.A,
        Button button => button.Style.Panel.Top.A,
        _ => null,
    };

    private void Add(Label label, View view)
    {
        var letters = ToPixels(label);
        var seen = Cross(letters, view.Clip);
        if (seen.Width <= Slack || seen.Height <= Slack)
            return;
        // Without a mask the clip is still the window, so this finds only texts cut by its edge.
        if (!view.IsMasked && (seen.Width < letters.Width - Slack || seen.Height < letters.Height - Slack))
            _found.Add($"cut off: {label.ShownText}");
        foreach (var below in _texts)
        {
            if (Meet(below.Letters, seen))
                _found.Add($"\"{label.ShownText}\" lies over \"{below.Label.ShownText}\"");
        }
        _texts.Add(new(label, seen));
    }

    /// <summary>Texts that are completely covered belong to something in the background.</summary>
    private void Cover(Rect panel, Widget widget)
    {
        // A text that is met is removed in either case, but reported only if a part stays visible:
        // of 100 pixels, 97 covered give a message, 98 don't.
        _texts.RemoveAll(text =>
        {
            if (!Meet(text.Letters, panel))
                return false;
            var covered = Cross(text.Letters, panel);
            if (covered.Width < text.Letters.Width - Slack || covered.Height < text.Letters.Height - Slack)
                _found.Add($"{widget} covers a part of \"{text.Label.ShownText}\"");
            return true;
        });
    }

    private static Rect ToPixels(Label label)
    {
        var (letters, world) = (label.Letters, label.Object.World);
        // A transform that flips an axis swaps the corners, hence the minimum and maximum below.
        var (a, b) = (Vector3.Transform(new(letters.Min, 0), world), Vector3.Transform(new(letters.Max, 0), world));
        return Rect.Between(new(MathF.Min(a.X, b.X), MathF.Min(a.Y, b.Y)), new(MathF.Max(a.X, b.X), MathF.Max(a.Y, b.Y)));
    }

    private static bool Meet(Rect a, Rect b) => Cross(a, b) is { Width: > Slack, Height: > Slack };

    private static Rect Cross(Rect a, Rect b) => Rect.Between(Vector2.Max(a.Min, b.Min), Vector2.Min(a.Max, b.Max));

    private readonly record struct View(Rect Clip, float Alpha, bool IsMasked);

    private readonly record struct Text(Label Label, Rect Letters);
}
