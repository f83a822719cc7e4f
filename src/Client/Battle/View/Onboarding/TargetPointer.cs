using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;
using Duskroll.Ui;

namespace Duskroll.Battle.View.Onboarding;

/// <summary>Arrow to the target of the current step: at the left or right edge of the screen while the player looks elsewhere, and above
/// the target if it is hard to see.</summary>
public sealed class TargetPointer : Widget
{
    private const float PlateSize = 72;

    /// <summary>Distance in canvas units to the left and right edge, and the part of the screen where a target counts as seen.</summary>
    private const float Margin = 90;
    private const float SeenMargin = 60;

    /// <summary>Movement in canvas units and its frequency in radians per second.</summary>
    private const float Sway = 9;
    private const float Pace = 5;

    private Widget _plate = null!;
    private Image _arrow = null!;
    private SceneObject? _target;
    private float? _height;

    public override AfterFramePlace AfterFramePlace => AfterFramePlace.Screen;

    protected override Anchor FirstAnchor => Anchor.Fill;

    /// <summary>Points to a target. With a height, in metres, the arrow also floats above it while it is in view.</summary>
    public void PointTo(SceneObject? target, float? height = null) => (_target, _height) = (target, height);

    protected override void Build()
    {
        StopsPointer = false;
        Children =
        [
            _plate = new Panel(new(Look.Night.Fade(0.85f)) { Radius = PlateSize / 2, Border = 4, BorderColor = Look.Amber })
            {
                Size = new(PlateSize), StopsPointer = false, Active = false,
                Children = [_arrow = new Image(Icons.Get("next")) { Size = new(44), Color = Look.AmberLight, StopsPointer = false }],
            },
        ];
    }

    protected override void OnAfterFrame() =>
        _plate.Active = _target.Exists() && Camera.Main is { } camera && Place(camera, _target.Position);

    /// <summary>Places the arrow; returns false when none is needed.</summary>
    private bool Place(Camera camera, Vector3 target)
    {
        var sway = Sway * (float)Math.Sin(Clock.UnscaledTime * Pace);
        var seen = camera.WorldToScreen(target + new Vector3(0, _height ?? 0, 0));
        var place = Placement.ToLocal(new(seen.X, seen.Y));
        if (seen.Z > 0 && place.X > Rect.X + SeenMargin && place.X < Rect.Right - SeenMargin)
        {
            (_plate.Position, _arrow.Angle) = (place + new Vector2(0, (PlateSize / 2) + sway), -90);
            return _height != null;
        }
        var isRight = Vector3.Dot(target - camera.Object.Position, camera.Object.Right) > 0;
        (_plate.Position, _arrow.Angle) = (new((isRight ? 1 : -1) * ((Rect.Width / 2) - Margin + sway), 0), isRight ? 0 : 180);
        return true;
    }
}
