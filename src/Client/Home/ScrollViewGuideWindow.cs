using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Home;

/// <summary>Carousel of event banners. Turns every few seconds or by a flick, and shows a page indicator below.</summary>
internal sealed class ScrollViewGuideWindow : Widget, IDragChoice, IDragBegin, IDrag, IDragEnd
{
    private const float CardWidth = 341;
    private const float CardHeight = 200;
    private const float StrokesHeight = 16;
    private const float StrokeGap = 6;
    private const float ShowTime = 3;
    private const float SlideTime = 0.25f;

    /// <summary>Speed in canvas units per second from which a drag turns the page regardless of its distance.</summary>
    private const float FlickSpeed = 500;

    private static readonly PanelStyle _stroke = new(Color.White) { Radius = 2 };

    private readonly HomeParts _cards = new(HomeEdge.Event);
    private readonly Widget _window;
    private float _goal;
    private float _rest;
    private float _speed;
    private bool _isDragged;

    public ScrollViewGuideWindow()
    {
        Size = new(CardWidth, CardHeight);
        Children = [_window = _cards.On(new Widget { Anchor = Anchor.TopEdge, Height = CardHeight })];
    }

    public int Count => _cards.Count;

    /// <summary>Position of the carousel, in pages; fractional while it slides.</summary>
    private float At { get; set => SetPainted(ref field, value); }

    /// <summary>Updates the banners and returns their number.</summary>
    public int Update()
    {
        var (before, count) = (_cards.Count, _cards.Update());
        if (count != before)
        {
            (At, _goal, _rest) = (0, 0, 0);
            Height = count > 1 ? CardHeight + StrokesHeight : CardHeight;
            Repaint();
        }
        // A banner may have been replaced while the number stayed the same.
        Place();
        return count;
    }

    public bool WantsDrag(Vector2 way) => _cards.Count > 1 && MathF.Abs(way.X) > MathF.Abs(way.Y);

    public void OnDragBegin(PointerEvent pointer) => (_isDragged, _speed) = (true, 0);

    public void OnDrag(PointerEvent pointer)
    {
        var way = Placement.ToLocal(pointer.Position).X - Placement.ToLocal(pointer.Position - pointer.Delta).X;
        _speed = Maths.Lerp(_speed, way / MathF.Max(Clock.UnscaledDelta, 0.001f), 0.5f);
        At -= way / CardWidth;
    }

    public void OnDragEnd(PointerEvent pointer)
    {
        _isDragged = false;
        _goal = MathF.Abs(_speed) > FlickSpeed ? _speed < 0 ? MathF.Ceiling(At) : MathF.Floor(At) : MathF.Round(At);
        _rest = 0;
    }

    protected override void OnFrame()
    {
        if (_isDragged || _cards.Count < 2)
            return;
        if (At != _goal)
        {
            At = Maths.MoveTowards(At, _goal, Clock.UnscaledDelta / SlideTime);
            return;
        }
        // Stops while a banner has the keyboard focus.
        if (Host.Get<Focus>().IsAt(_window))
            return;
        _rest += Clock.UnscaledDelta;
        if (_rest < ShowTime)
            return;
        _rest = 0;
        _goal = At + 1;
    }

    protected override void Paint(Painter painter)
    {
        if (_cards.Count < 2)
            return;
        var width = (Rect.Width + StrokeGap) / _cards.Count;
        var shown = Wrap(MathF.Round(At), _cards.Count);
        for (var i = 0; i < _cards.Count; i++)
            painter.Panel(
                new(Rect.X + (i * width), Rect.Y, width - StrokeGap, 6), _stroke, i == (int)shown ? Look.Amber : Look.Muted.Fade(0.5f));
    }

    private static float Wrap(float value, int count) => value - (MathF.Floor(value / count) * count);

    /// <summary>Positions the banners in a ring and activates only the visible ones. Clips only while sliding, since badges reach beyond
    /// the banner.</summary>
    private void Place()
    {
        var (index, count) = (0, _cards.Count);
        var isMoving = At != MathF.Round(At);
        for (var i = 0; i < _cards.Widgets.Count; i++)
        {
            var card = _cards.Widgets[i];
            if (!card.Active)
                continue;
            var way = Wrap(index++ - At + (count / 2f), count) - (count / 2f);
            if (card.Anchor != Anchor.TopLeft)
                card.Anchor = Anchor.TopLeft;
            card.Position = new(way * CardWidth, 0);
            card.Alpha = MathF.Abs(way) < 1 ? 1 : 0;
        }
        _window.Masks = isMoving;
    }
}
