using System.Collections;
using Duskroll.Battle.Sim;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Physics;

namespace Duskroll.Battle.View.Hud;

/// <summary>Something on the overlay that stays at a point of the world, as long as that can be seen.</summary>
public abstract class WorldToScreenHudItem : Widget
{
    /// <summary>All layers but tanks, controls, bumps and low walls hide what is behind them.</summary>
    public const int IconIgnoreMask = -527653;

    private const float TimeToShow = 2;

    private SceneObject? _target;
    private TankController? _targetTank;
    private SceneObject? _observer;
    private Camera? _camera;
    private Vector3 _offset;
    private Vector2 _prevPos;
    private bool _cancelShowDelay;

    /// <summary>The size far away and near.</summary>
    public float MinScale { get; init; } = 0.1f;

    public float MaxScale { get; init; } = 1;

    /// <summary>Metres along the camera's view from which on, and up to which, the size stays the same.</summary>
    public float MaxDistance { get; init; } = 1000;

    public float MinDistance { get; init; } = 10;

    /// <summary>Moves smoothly from frame to frame.</summary>
    public bool Interpolate { get; set; }

    /// <summary>Shows behind walls too.</summary>
    public bool VisibleThroughWalls { get; set; } = true;

    /// <summary>What is switched on and off; the item itself stays on.</summary>
    public Widget Visual { get; private set; } = null!;

    /// <summary>What the last frame decided.</summary>
    public bool InView => Visual.ActiveInScene;

    /// <summary>From the observer to the target, when last measured.</summary>
    public float Distance { get; private set; }

    public override AfterFramePlace AfterFramePlace => AfterFramePlace.Screen;

    /// <summary>It is wanted on the screen.</summary>
    protected bool IsWanted { get; private set; }

    private Camera? Camera => _camera is { Destroyed: false } ? _camera : _camera = Camera.Main;

    public void SetTarget(SceneObject target, bool delay)
    {
        (_target, _targetTank) = (target, target.Get<TankController>());
        _prevPos = new(target.Position.X, target.Position.Y);
        if (delay)
            StartRoutine(ShowDelay());
        else
            IsWanted = true;
    }

    /// <summary>Added to the target's place in the world.</summary>
    public void SetOffset(Vector3 offset) => _offset = offset;

    /// <summary>Distances and walls count from there.</summary>
    public void SetObserver(SceneObject observer) => _observer = observer;

    public void Show() => IsWanted = true;

    public void Hide()
    {
        IsWanted = false;
        _cancelShowDelay = true;
        Visual.Active = false;
    }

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
        var place = camera.WorldToScreen(_target.Position + _offset);
        var point = new Vector2(place.X, place.Y);
        for (var step = Clock.MotionSteps; Interpolate && step > 0; step--)
            _prevPos = Maths.Lerp(_prevPos, point, 0.2f);
        _prevPos = Interpolate ? _prevPos : point;
        Visual.Active = place.Z > 0 && !IsHidden();
        if (!Visual.Active)
            return;
        // On whole pixels, so that its parts don't tremble against one another.
        Object.Position = new(MathF.Round(_prevPos.X), MathF.Round(_prevPos.Y), 0);
        Resize(place.Z);
    }

    private IEnumerator ShowDelay()
    {
        yield return Wait.Seconds(TimeToShow);
        if (!_cancelShowDelay)
            Show();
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
        if (!Interpolate)
        {
            Scale = scale;
            return;
        }
        for (var step = Clock.MotionSteps; step > 0; step--)
            Scale = Maths.Lerp(Scale, scale, 0.05f);
    }
}
