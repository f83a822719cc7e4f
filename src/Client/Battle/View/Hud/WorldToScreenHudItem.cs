using Duskroll.Battle.Sim;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Physics;

namespace Duskroll.Battle.View.Hud;

/// <summary>Base of interface elements that follow a point in the world while it is visible.</summary>
public abstract class WorldToScreenHudItem : Widget
{
    /// <summary>Mask of the layers that hide what is behind them: all but tanks, controls, bumps, low walls and what blocks only
    /// cameras.</summary>
    public const int IconIgnoreMask = -527653 & ~(1 << Layers.Roof);

    private const float TimeToShow = 2;

    private SceneObject? _target;
    private TankController? _targetTank;
    private SceneObject? _observer;
    private Camera? _camera;
    private Vector3 _offset;
    private Vector2 _prevPos;
    private double _shownFrom = double.PositiveInfinity;

    /// <summary>Scale at <see cref="MaxDistance"/>, and below it at <see cref="MinDistance"/>.</summary>
    public float MinScale { get; init; } = 0.1f;

    public float MaxScale { get; init; } = 1;

    /// <summary>Range of distances in metres along the camera's view in which the scale changes.</summary>
    public float MaxDistance { get; init; } = 1000;

    public float MinDistance { get; init; } = 10;

    /// <summary>Whether movement is smoothed over frames.</summary>
    public bool Interpolate { get; set; }

    /// <summary>Whether it is visible behind walls.</summary>
    public bool VisibleThroughWalls { get; set; } = true;

    /// <summary>The part that is shown and hidden; the component itself stays active.</summary>
    public Widget Visual { get; private set; } = null!;

    /// <summary>Whether it was visible in the last frame.</summary>
    public bool InView => Visual.ActiveInScene;

    /// <summary>Last known distance from the observer to the target, in metres.</summary>
    public float Distance { get; private set; }

    public override AfterFramePlace AfterFramePlace => AfterFramePlace.Screen;

    /// <summary>True between <see cref="Show"/> and <see cref="Hide"/>.</summary>
    protected bool IsWanted => Clock.Time >= _shownFrom;

    /// <summary>Position of the target as the player sees it: a tank's model moves more smoothly than the tank.</summary>
    private Vector3 Place => (_targetTank?.TankBody ?? _target!).Position;

    private Camera? Camera => _camera is { Destroyed: false } ? _camera : _camera = Camera.Main;

    /// <summary>The delay also runs while the item is inactive: the player may be blinded.</summary>
    public void SetTarget(SceneObject target, bool delay)
    {
        (_target, _targetTank) = (target, target.Get<TankController>());
        _prevPos = new(target.Position.X, target.Position.Y);
        _shownFrom = Clock.Time + (delay ? TimeToShow : 0);
    }

    /// <summary>Sets an offset from the target in world space.</summary>
    public void SetOffset(Vector3 offset) => _offset = offset;

    /// <summary>Sets the object from which distance and visibility are measured.</summary>
    public void SetObserver(SceneObject observer) => _observer = observer;

    public void Show() => _shownFrom = Clock.Time;

    public void Hide()
    {
        _shownFrom = double.PositiveInfinity;
        Visual.Active = false;
    }

    /// <summary>Position on the screen of a point above the target, with its depth; null without a target or camera.</summary>
    protected Vector3? Project(float height) =>
        _target is { Destroyed: false } && Camera is { } camera ? camera.WorldToScreen(Place + new Vector3(0, height, 0)) : null;

    public virtual bool CanShow(float distance) => distance <= 1000;

    protected override void Build()
    {
        Size = new(0);
        Visual = MakeVisual();
        Visual.Active = false;
        Children = [Visual];
    }

    protected abstract Widget MakeVisual();

    protected override void OnAfterFrame()
    {
        if (!IsWanted || _target is not { Destroyed: false } || Camera is not { } camera)
            return;
        if (_observer is { Destroyed: false })
            Distance = Vector3.Distance(_target.Position, _observer.Position);
        if (!CanShow(Distance))
        {
            Visual.Active = false;
            return;
        }
        var place = camera.WorldToScreen(Place + _offset);
        var point = new Vector2(place.X, place.Y);
        _prevPos = Interpolate ? Maths.Lerp(_prevPos, point, GetShare(0.2f)) : point;
        Visual.Active = place.Z > 0 && !IsHidden();
        if (!Visual.Active)
            return;
        // Whole pixels prevent its parts from jittering.
        Object.Position = new(MathF.Round(_prevPos.X), MathF.Round(_prevPos.Y), 0);
        Resize(place.Z);
    }

    private bool IsHidden()
    {
        if (_targetTank is { TankVisual.VisualMode: VisualMode.Cloak })
            return true;
        if (VisibleThroughWalls || _observer is not { Destroyed: false })
            return false;
        var way = _target!.Position - _observer.Position;
        return Host.Get<PhysicsWorld>().RayCast(_observer.Position + Vector3.UnitY, way, out _, way.Length(), IconIgnoreMask);
    }

    private void Resize(float depth)
    {
        var near = Maths.Clamp01(1 - ((Math.Clamp(depth, MinDistance, MaxDistance) - MinDistance) / MaxDistance));
        var scale = Maths.Lerp(MinScale, MaxScale, near);
        Scale = Interpolate ? Maths.Lerp(Scale, scale, GetShare(0.05f)) : scale;
    }

    /// <summary>Share of the remaining way that is covered in this frame, from that at <see cref="Clock.MotionRate"/> frames a
    /// second.</summary>
    private float GetShare(float usual) => 1 - MathF.Pow(1 - usual, Clock.Delta * Clock.MotionRate);
}
