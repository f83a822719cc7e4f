using Duskroll.Battle.Net.Messages;
using Duskroll.Engine.Physics;

namespace Duskroll.Battle.Sim;

// Driving is computed here rather than by the physics engine, which only reports overlaps. It must be deterministic for prediction to work,
// so all calculations use single precision.
public sealed partial class TankController
{
    /// <summary>Values below this count as 0.</summary>
    private const float Epsilon = 8 * float.Epsilon;

    /// <summary>Height in metres up to which a tank counts as grounded.</summary>
    private const float StandingHeight = 0.005f;

    /// <summary>Maximum distance in metres that a tank moves into a wall before it is pushed out.</summary>
    private const float LongestPush = 0.2f;

    private static readonly int _obstacles = Layers.Mask(Layers.Tank, Layers.ShortWall, Layers.Wall);

    /// <summary>Ticks without contact after which an obstacle counts as left: along a wall, contact is briefly lost now and then.</summary>
    private const int ContactTimeoutTicks = 10;

    /// <summary>Distance in metres within which an obstacle is beside the tank.</summary>
    private const float ContactGap = 0.03f;

    /// <summary>Ticks for which left obstacles are remembered, so that a <see cref="Replay"/> begins with those of its time.</summary>
    private const int RememberedTicks = 60;

    /// <summary>Inputs that are still applied after freezing: the player's game learns of it late, and his inputs arrive with a delay.
    /// Equals half a second.</summary>
    private const int InputsUntilFrozen = 15;

    private readonly TurretDrag _turretDrag = new();
    private readonly List<Collider> _overlapping = [];
    private readonly List<Contact> _touched = [];
    private int _ticksDriven;
    private int _inputsInIce;
    private float _collisionRadius;
    private UserInput _userInput;
    private float _rotation;
    private float _velocity;
    private float _turnVelocity;
    private float _verticalVelocity;
    private float _turretRotation;
    private float _turretTargetRotation;
    private float _turretVelocity;
    private float _lastTurretAngle;

    /// <summary>Forward speed in metres per second, negative in reverse.</summary>
    public float Velocity => _velocity;

    /// <summary>The speed that full forward input approaches, in metres per second.</summary>
    public float MaxSpeed => CurrentAttributes.Force / (CurrentAttributes.ForwardFriction * (_tank?.Mass ?? 1));

    public void MoveDirection(Vector2 direction)
    {
        direction = Limited(direction, 1) * (1 + Effects.MovementModifier.Current);
        if (ScopeActive)
            direction *= 0.2f;
        if (Effects.IsFrozen)
            direction = Vector2.Zero;
        _userInput.Direction = direction;
        _tankBody.SetEngineState(direction.Length() > 0 ? EngineState.Accelerating : EngineState.Idle);
    }

    public void TurretAngle(float angle)
    {
        _userInput.TurretAngle = _turretDrag.ToWorld(angle, _rotation);
        // Bots use this method, too; only the local player's input resets the idle time.
        if (_activity.RecordTurretTurn(angle != _lastTurretAngle) && IsLocalPlayer)
            _gameHud.LimitTime = 0;
        _lastTurretAngle = angle;
    }

    public void TouchedScreen(bool touched) => _turretDrag.Touch(touched, _rotation);

    /// <summary>Simulates one tick: driving, turning the turret and firing.</summary>
    private void ApplyInput(in UserInput input)
    {
        if (IsDead)
            return;
        _ticksDriven++;
        const float dt = Clock.PhysicsDelta;
        var mass = _rigidbody.Mass;
        var stick = _inputsInIce > InputsUntilFrozen
            ? Vector2.Zero
            : DriveVector(Limited(input.Direction, 1 + Effects.MovementModifier.Current));

        _turnVelocity += dt * ((stick.X * CurrentAttributes.TurnForce / mass) - (CurrentAttributes.RotationFriction * _turnVelocity));
        var before = _rotation;
        if (IsZero(stick.X))
            _turnVelocity = 0;
        else
            _rotation += _turnVelocity * dt;
        if (_rotation != before)
            _activity.RecordTurn();
        var hull = Maths.Euler(0, _rotation, 0);
        Object.Rotation = hull;

        _velocity += dt * ((stick.Y * CurrentAttributes.Force / mass) - (CurrentAttributes.ForwardFriction * _velocity));
        var position = Object.Position + Slide(hull, Ahead(_rotation) * _velocity * dt);
        if (!IsZero(stick.Y))
            _idle.Set(0, input.Tick);
        if (DepenetrateFromGround(position.Y, out var rise))
            position.Y += rise;
        Object.Position = position;

        TurnTurret(input.TurretAngle);
        FireIfAsked(input);
    }

    /// <summary>Converts movement input from the turret's to the hull's frame: x turns right, y drives forwards.</summary>
    private Vector2 DriveVector(Vector2 stick)
    {
        var length = stick.Length();
        var stickAngle = length == 0 ? 0 : Angle(Vector2.UnitY, stick) * Sign(-stick.X);
        var turret = Ahead(_turretTargetRotation);
        var hull = Ahead(_rotation);
        var turretAngle = Angle(new Vector2(turret.X, turret.Z), new Vector2(hull.X, hull.Z)) * Sign(Vector3.Cross(turret, hull).Y);
        var angle = (stickAngle + turretAngle) * 0.017453292f;
        return new Vector2(-length * MathF.Sin(angle), length * MathF.Cos(angle));
    }

    /// <summary>The tank's movement with its push out of obstacles. A tank that keeps pushing a wall gains speed, and a long step would
    /// end inside or behind the wall: there it moves in short ones.</summary>
    private Vector3 Slide(Quaternion rotation, Vector3 way)
    {
        var moved = way + Depenetration(rotation, way, out var isAtWall);
        var steps = isAtWall ? (int)MathF.Ceiling(way.Length() / LongestPush) : 1;
        if (steps <= 1)
            return moved;
        moved = Vector3.Zero;
        for (var i = 0; i < steps; i++)
        {
            moved += way / steps;
            moved += Depenetration(rotation, moved, out _);
        }
        return moved;
    }

    /// <summary>Horizontal vector that moves the tank out of the walls and tanks that it overlaps; two tanks share the distance. Each
    /// obstacle is resolved from the position after the ones before it, so that the tank doesn't oscillate between two.</summary>
    private Vector3 Depenetration(Quaternion rotation, Vector3 way, out bool isAtWall)
    {
        var sum = Vector3.Zero;
        var position = _boxCollider.Object.Position + way;
        isAtWall = false;
        _physics.OverlapSphere(position, _collisionRadius, _overlapping, _obstacles);
        foreach (var other in _overlapping)
        {
            if (other == _boxCollider || !_physics.FindWayOut(
                _boxCollider, position + sum, rotation, other, out var direction, out var distance))
                continue;
            StopAt(other);
            if (other.Object.Tag == ChassisTag)
                distance /= 2;
            else
                isAtWall = true;
            sum += new Vector3(direction.X, 0, direction.Z) * distance;
        }
        return sum;
    }

    /// <summary>Stops the tank on new contact with an obstacle, once, so that it can drive away. Computed per input and not by physics
    /// events, which occur at other ticks on the authority than on the client.</summary>
    private void StopAt(Collider thing)
    {
        for (var i = _touched.Count - 1; i >= 0; i--)
        {
            var since = _ticksDriven - _touched[i].Last;
            if (since > RememberedTicks)
            {
                _touched.RemoveAt(i);
            }
            else if (since <= ContactTimeoutTicks && _touched[i].Thing == thing)
            {
                _touched[i] = _touched[i] with { Last = _ticksDriven };
                return;
            }
        }
        _touched.Add(new Contact(thing, _ticksDriven, _ticksDriven));
        _velocity = _turnVelocity = 0;
    }

    /// <summary>Restores the contacts from before the last ticks, which are about to be replayed. Obstacles beside the corrected position
    /// count as touched, since the authority's tank has already stopped there.</summary>
    private void RewindContacts(int ticks)
    {
        _ticksDriven -= ticks;
        _touched.RemoveAll(contact => contact.First > _ticksDriven);
        for (var i = 0; i < _touched.Count; i++)
            _touched[i] = _touched[i] with { Last = Math.Min(_touched[i].Last, _ticksDriven) };
        var (velocity, turnVelocity) = (_velocity, _turnVelocity);
        foreach (var way in (ReadOnlySpan<Vector3>)[Vector3.UnitX, -Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitZ])
            Depenetration(Object.Rotation, way * ContactGap, out _);
        (_velocity, _turnVelocity) = (velocity, turnVelocity);
    }

    /// <summary>Simulates gravity on flat ground at height 0. Returns whether the height changes in this step, and by how much.</summary>
    private bool DepenetrateFromGround(float height, out float rise)
    {
        rise = 0;
        if (height is > 0 and < StandingHeight)
            return false;
        var y = height;
        if (y > StandingHeight)
        {
            _verticalVelocity += _physics.Gravity.Y * Clock.PhysicsDelta;
            rise = _verticalVelocity * Clock.PhysicsDelta;
            y += rise;
        }
        if (y < StandingHeight)
        {
            _verticalVelocity = 0;
            rise = (StandingHeight / 2) - height;
        }
        return true;
    }

    private void TurnTurret(float target)
    {
        _turretTargetRotation = target;
        var goal = _turretRotation + Maths.DeltaAngle(_turretRotation, target);
        _turretRotation = Maths.SmoothDamp(
            _turretRotation, goal, ref _turretVelocity, 0.1f, Clock.PhysicsDelta, CurrentAttributes.TurretSpeed);
        _turretPivot.Rotation = Maths.Euler(0, _turretRotation, 0);
    }

    private void ResetTurretDrag()
    {
        _turretDrag.Reset();
        TurretAngle(0);
    }

    private static Vector3 Ahead(float yaw)
    {
        var (sin, cos) = MathF.SinCos(yaw * Maths.ToRadians);
        return new Vector3(sin, 0, cos);
    }

    private static Vector2 Limited(Vector2 vector, float most)
    {
        var length = vector.Length();
        return length > most ? vector / length * most : vector;
    }

    private static float Angle(Vector2 a, Vector2 b)
    {
        var lengths = MathF.Sqrt(a.LengthSquared() * b.LengthSquared());
        return lengths < 1e-15f ? 0 : MathF.Acos(Math.Clamp(Vector2.Dot(a, b) / lengths, -1, 1)) * Maths.ToDegrees;
    }

    private static float Sign(float x) => x >= 0 ? 1 : -1;

    private static bool IsZero(float x) => MathF.Abs(x) < Epsilon;

    /// <summary>An obstacle with the first and last tick of the contact.</summary>
    private readonly record struct Contact(Collider Thing, int First, int Last);
}
