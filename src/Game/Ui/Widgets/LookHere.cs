using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Widgets;

/// Points at something for a moment: an arrow that bounces above it, over everything, and stops nobody.
public sealed class LookHere : Widget
{
    private const int CanvasOrder = 140;
    private const float Time = 4;
    private const float BouncesASecond = 1.4f;
    private const float Jump = 26;

    private readonly Widget _target;
    private readonly Image _arrow = new(Icons.Get("arrow-down")) { Size = new(84), Color = Look.Amber, StopsPointer = false };
    private float _passed;

    private LookHere(Widget target)
    {
        (_target, Anchor) = (target, Anchor.Fill);
        Children = [_arrow];
    }

    public static void Show(Widget target) => target.Host.Scenes.Current.Add(new Canvas { Order = CanvasOrder, TakesKeys = false }).Children = [new LookHere(target)];

    /// It goes when its time is over, or with what it points at.
    protected override void OnFrame()
    {
        _passed += Clock.UnscaledDelta;
        if (_passed > Time || !_target.Exists() || !_target.ActiveInScene)
        {
            Object.Parent!.Destroy();
            return;
        }
        var place = _target.Placement.GetBounds();
        var bounce = MathF.Abs(MathF.Sin(_passed * BouncesASecond * MathF.PI)) * Jump;
        _arrow.Position = Placement.ToLocal(new(place.Centre.X, place.Top)) - Rect.Centre + new Vector2(0, 50 + bounce);
        _arrow.Alpha = MathF.Min(1, (Time - _passed) * 3);
    }
}
