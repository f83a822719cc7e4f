using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Ui.Widgets;

/// <summary>Highlights a control with rings and an arrow. It can darken and block the rest of the screen; a press there makes the arrow
/// jump.</summary>
public sealed class Spotlight : Widget
{
    private const int CanvasOrder = 140;
    private const float FadeTime = 0.2f;
    private const float RingTime = 1.2f;

    /// <summary>Not fully dark, so that the surroundings of the control stay visible.</summary>
    private const float Darkness = 0.65f;
    private const float Bob = 12;
    private const float JumpTime = 0.5f;
    private const float ArrowLength = 72;
    private const float ArrowGap = 22;

    /// <summary>Seconds between checks of the surrounding widgets, which determine the arrow's position.</summary>
    private const float LookTime = 0.4f;

    /// <summary>Distance outside the screen from which a control counts as hidden.</summary>
    private const float Overhang = 20;

    private static readonly float[] _rings = [10, 24, 38];
    private static readonly Color _arrowEdge = new(0xFFF3DC);

    private readonly Shade _shade;
    private Widget? _control;
    private Manner _manner;
    private Rect _place;
    private Vector2 _way;
    private float _aside;
    private float _looked;
    private float _dark;
    private float _passed;
    private float _jumped = JumpTime;

    private Spotlight()
    {
        Anchor = Anchor.Fill;
        Children = [_shade = new Shade(this)];
    }

    public enum Manner
    {
        /// <summary>A pulse every few seconds.</summary>
        Nudge,

        /// <summary>Rings and arrow.</summary>
        Step,

        /// <summary>The rest of the screen is dark and blocked.</summary>
        Must,

        /// <summary>For dialogue: everything is blocked, including the control.</summary>
        Spoken,
    }

    /// <summary>The highlighted control, or null.</summary>
    [ForTests]
    public Widget? Control => _control.Exists() ? _control : null;

    /// <summary>Where the arrow is, in the coordinates of this widget.</summary>
    [ForTests]
    public Rect Arrow => GetArrow(_way, _aside);

    public static Spotlight Make(Scene scene)
    {
        var light = new Spotlight();
        scene.Add(new Canvas { Order = CanvasOrder, TakesKeys = false }).Children = [light];
        return light;
    }

    /// <summary>Highlights a control for some seconds without blocking anything.</summary>
    public static void PointAt(Widget control, float seconds = 4)
    {
        var light = Make(control.Host.Scenes.Current);
        light.Show(control, Manner.Step);
        light.After(seconds, light.Object.Parent!.Destroy);
    }

    /// <summary>Whether a control is visible: not collapsed, scrolled out of view or locked.</summary>
    public static bool CanSee(Widget? control)
    {
        if (!control.Exists() || !control.ActiveInScene || control.Canvas is not { } canvas)
            return false;
        var middle = control.Placement.GetBounds().Centre;
        for (var item = control.Object; item != null; item = item.Parent)
        {
            if (item.Placement is { Alpha: < 0.05f } || item.Get<ScrollView>()?.Placement.GetBounds().Contains(middle) == false)
                return false;
        }
        var (bounds, view) = (control.Placement.GetBounds(), GetOuter(canvas).Placement.GetBounds().Inset(-Overhang));
        return view.Contains(bounds.Min) && view.Contains(bounds.Max);
    }

    /// <summary>Highlights a control. With null nothing is highlighted, and only <see cref="Manner.Spoken"/> still blocks the
    /// screen.</summary>
    public void Show(Widget? control, Manner manner = Manner.Step)
    {
        if (control != _control)
            (_passed, _jumped, _looked) = (0, JumpTime, 0);
        (_control, _manner) = (control, manner);
        _shade.StopsPointer = manner == Manner.Spoken || (manner == Manner.Must && control != null);
        _shade.Active = _shade.StopsPointer;
    }

    protected override void OnFrame()
    {
        var (former, dark) = (_dark, !_shade.StopsPointer ? 0 : Darkness);
        _dark = Maths.MoveTowards(_dark, dark, Clock.UnscaledDelta / FadeTime);
        if (_control == null && _dark == 0)
        {
            if (_place != default || former > 0)
                Repaint();
            _place = default;
            return;
        }
        _passed += Clock.UnscaledDelta;
        _jumped += Clock.UnscaledDelta;
        _place = _control.Exists() ? LocateVisible(_control) : default;
        _looked -= Clock.UnscaledDelta;
        if (_looked <= 0 && _control.Exists())
            ((_way, _aside), _looked) = (ChooseWay(_control), LookTime);
        Repaint();
    }

    protected override void Paint(Painter painter)
    {
        var all = Rect.Inset(-400);
        var dark = Look.Dim.Fade(Look.Dim.A * _dark);
        var hole = _place.Inset(-6);
        if (_place == default)
            painter.Fill(all, dark);
        else
        {
            painter.Fill(new(all.X, hole.Top, all.Width, all.Top - hole.Top), dark);
            painter.Fill(new(all.X, all.Y, all.Width, hole.Y - all.Y), dark);
            painter.Fill(new(all.X, hole.Y, hole.X - all.X, hole.Height), dark);
            painter.Fill(new(hole.Right, hole.Y, all.Right - hole.Right, hole.Height), dark);
            PaintRings(painter);
            if (_manner != Manner.Nudge)
                PaintArrow(painter);
        }
    }

    private static Canvas GetOuter(Canvas canvas)
    {
        while (canvas.Object.Parent?.GetAbove<Canvas>() is { } outer)
            canvas = outer;
        return canvas;
    }

    private Rect Locate(Widget control) => Placement.Locate(control);

    /// <summary>The visible part of a control: lists cut off what is scrolled out.</summary>
    private Rect LocateVisible(Widget control)
    {
        var place = Locate(control);
        for (var item = control.Object.Parent; item != null; item = item.Parent)
        {
            if (item.Get<ScrollView>() is not { } list)
                continue;
            var view = Locate(list);
            var min = Vector2.Max(place.Min, view.Min);
            place = Rect.Between(min, Vector2.Max(min, Vector2.Min(place.Max, view.Max)));
        }
        return place;
    }

    /// <summary>The rings light up from the inside to the outside.</summary>
    private void PaintRings(Painter painter)
    {
        // A nudge pulses only once in three cycles.
        var time = _manner == Manner.Nudge ? _passed % (3 * RingTime) : _passed % RingTime;
        for (var i = 0; i < _rings.Length; i++)
        {
            var wave = Maths.Clamp01(1 - (MathF.Abs((time / RingTime * 4) - 0.5f - i) / 1.4f));
            var alpha = _manner == Manner.Nudge ? wave * 0.7f : 0.25f + (0.75f * wave);
            painter.Panel(_place.Inset(-_rings[i]), new(Color.Clear)
            {
                Cut = Look.Cut + (_rings[i] * 0.5f), CutsBelow = true, Border = 4 - i, BorderColor = Look.AmberLight.Fade(alpha),
            });
        }
    }

    /// <summary>Chooses the side and offset of the arrow with enough room that covers the fewest widgets, and above all none of the buttons
    /// beside the control.</summary>
    private (Vector2 Way, float Aside) ChooseWay(Widget control)
    {
        const float most = ArrowLength * 4;
        var others = GetOuter(control.Canvas!).GetAllBelow<Widget>()
            .Where(other => other is { ActiveInScene: true, Alpha: > 0, Object.Children.Count: 0 } && other.GetType() != typeof(Widget))
            .Select(Locate)
                .Where(place => !place.Contains(_place.Centre) && !_place.Contains(place.Centre)
                    && MathF.Min(place.Width, place.Height) is > 0 and < most).ToList();
        var besides = (control.Object.Parent?.Children ?? []).Select(static item => item.Get<Button>())
            .Where(other => other is { ActiveInScene: true } && other != control).Select(other => Locate(other!)).ToList();
        var ways = new[] { -Vector2.UnitY, Vector2.UnitY, Vector2.UnitX, -Vector2.UnitX };
        return new[] { 0, -0.34f, 0.34f }.SelectMany(aside => ways.Select(way => (way, aside))).MinBy(choice =>
        {
            var arrow = GetArrow(choice.way, choice.aside);
            return Rect.Contains(arrow.Min) && Rect.Contains(arrow.Max)
                ? (besides.Count(arrow.Overlaps), others.Count(arrow.Overlaps))
                : (int.MaxValue, 0);
        });
    }

    private Rect GetArrow(Vector2 way, float aside)
    {
        var half = new Vector2(MathF.Abs(way.Y), MathF.Abs(way.X)) * 44;
        var (near, far) = (GetTip(way, aside, 0), GetTip(way, aside, Bob + ArrowLength));
        return Rect.Between(Vector2.Min(near, far) - half, Vector2.Max(near, far) + half);
    }

    private Vector2 GetTip(Vector2 way, float aside, float away) =>
        _place.Centre + (new Vector2(MathF.Abs(way.Y), MathF.Abs(way.X)) * _place.Size * aside)
            - (way * (MathF.Abs(Vector2.Dot(_place.Size / 2, way)) + ArrowGap + away));

    private void PaintArrow(Painter painter)
    {
        var way = _way;
        var jump = _jumped < JumpTime ? 60 * MathF.Sin(_jumped / JumpTime * MathF.PI) : 0;
        var tip = GetTip(way, _aside, (Bob * (0.5f + (0.5f * MathF.Sin(_passed * 5)))) + jump);
        ReadOnlySpan<Vector2> outline =
        [
            At(0, 0), At(40, 44), At(40, 22), At(ArrowLength, 22), At(ArrowLength, -22), At(40, -22), At(40, -44),
        ];
        for (var i = 0; i < outline.Length; i++)
            painter.Line(outline[i], outline[(i + 1) % outline.Length], 7, _arrowEdge);
        painter.PictureIn([outline[0], outline[1], outline[6]], _place, null, Look.Amber);
        painter.PictureIn(outline[2..6], _place, null, Look.Amber);

        Vector2 At(float depth, float side) => tip - (way * depth) + (new Vector2(-way.Y, way.X) * side);
    }

    /// <summary>Covers everything except the highlighted control.</summary>
    private sealed class Shade : Button
    {
        private static readonly ButtonStyle _clear = new(new(Color.Clear), Look.Ink);
        private readonly Spotlight _light;

        public Shade(Spotlight light) : base(_clear)
        {
            _light = light;
            (Anchor, Margins, Shines, CanFocus, StopsPointer, Active) = (Anchor.Fill, new(-400), false, false, false, false);
            Clicked = () => light._jumped = 0;
        }

        protected override bool Yields => false;

        protected override bool IsHit(Vector2 point) =>
            StopsPointer
                && (_light._manner == Manner.Spoken || !_light._place.Inset(-6).Contains(point - Rect.Centre + _light.Rect.Centre));
    }
}
