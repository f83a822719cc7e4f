namespace Duskroll.Engine.Drawing;

/// <summary>A particle system (smoke, dust, fire, sparks) of pictures that face the camera. The object's scale applies to sizes and speeds,
/// too.</summary>
public sealed class ParticleEffect : Renderer
{
    private const int MaxParticles = 4000;

    private readonly RandomSource _random = new(0x5EED);
    private Particle[] _particles = new Particle[16];
    private int _count;
    private float _time;
    private float _due;
    private float _scale = 1;
    private Vector3 _lastPosition;

    public ParticleEffect() => CastsShadow = false;

    public override AfterFramePlace AfterFramePlace => AfterFramePlace.Meshes;

    /// <summary>Length of an emission cycle in seconds.</summary>
    public float Duration { get; set; } = 1;

    /// <summary>Whether a new cycle starts after each one.</summary>
    public bool Loops { get; set; }

    /// <summary>Whether it starts to play each time it is enabled.</summary>
    public bool PlaysWhenEnabled { get; set; }

    /// <summary>Particles emitted per second.</summary>
    public float Rate { get; set; }

    /// <summary>Particles emitted for each metre that the object moves.</summary>
    public float RatePerMetre { get; set; }

    public List<ParticleBurst> Bursts { get; } = [];

    public ParticleShape Shape { get; set; } = ParticleShape.Cone(15);

    /// <summary>Lifetime of a particle in seconds.</summary>
    public FloatRange Lifetime { get; set; } = 1;

    /// <summary>Initial speed in metres per second.</summary>
    public FloatRange Speed { get; set; } = 1;

    /// <summary>Initial width in metres.</summary>
    public FloatRange Size { get; set; } = 0.2f;

    /// <summary>Initial rotation in degrees.</summary>
    public FloatRange Turn { get; set; } = new(0, 360);

    /// <summary>Rotation speed in degrees per second.</summary>
    public FloatRange Spin { get; set; }

    /// <summary>Colours over a particle's lifetime, evenly spaced.</summary>
    public Color[] Colors { get; set; } = [Color.White, Color.White.Fade(0)];

    /// <summary>Factors of the size over a particle's lifetime, evenly spaced.</summary>
    public float[] Growth { get; set; } = [1];

    /// <summary>Downward acceleration in m/s²; negative for smoke.</summary>
    public float Gravity { get; set; }

    /// <summary>Share of its speed that a particle loses each second.</summary>
    public float Drag { get; set; }

    /// <summary>Length of a particle along its path, in seconds of its speed; 0 draws it as a square.</summary>
    public float Stretch { get; set; }

    /// <summary>True when particles stay where they were emitted; false when they move with the object.</summary>
    public bool StaysInWorld { get; set; } = true;

    public float PlaybackSpeed { get; set; } = 1;

    /// <summary>True while it emits particles or still has a burst to come.</summary>
    public bool IsPlaying { get; private set; }

    /// <summary>True while it plays or has particles left.</summary>
    public bool IsAlive => IsPlaying || _count > 0;

    public ReadOnlySpan<Particle> Particles => _particles.AsSpan(0, _count);

    public override Bounds Bounds
    {
        get
        {
            if (_count == 0)
                return new Bounds(Object.Position, default);
            var (min, max) = (_particles[0].Position, _particles[0].Position);
            var size = 0f;
            foreach (ref readonly var particle in Particles)
            {
                min = Vector3.Min(min, particle.Position);
                max = Vector3.Max(max, particle.Position);
                size = MathF.Max(size, particle.Size);
            }
            var largest = 1f;
            foreach (var factor in Growth)
                largest = MathF.Max(largest, factor);
            var around = Bounds.FromMinMax(min - new Vector3(size * largest), max + new Vector3(size * largest));
            return StaysInWorld ? around : around.Transformed(Object.World);
        }
    }

    /// <summary>Restarts the emission cycle, by default with all effects below the object.</summary>
    public void Play(bool withChildren = true)
    {
        IsPlaying = true;
        _time = _due = 0;
        _lastPosition = Object.Position;
        if (withChildren)
            ForEachBelow(Object, effect => effect.Play(false));
    }

    /// <summary>Stops emitting; existing particles live on.</summary>
    public void Stop(bool withChildren = true)
    {
        IsPlaying = false;
        if (withChildren)
            ForEachBelow(Object, effect => effect.Stop(false));
    }

    /// <summary>Removes all particles.</summary>
    public void Clear(bool withChildren = true)
    {
        _count = 0;
        if (withChildren)
            ForEachBelow(Object, effect => effect.Clear(false));
    }

    /// <summary>Emits particles at once, whether it plays or not.</summary>
    public void Emit(int count)
    {
        _scale = StaysInWorld ? GetScale() : 1;
        count = Thin(count);
        if (_count + count > _particles.Length)
            Array.Resize(ref _particles, Math.Min(MaxParticles, Math.Max(_count + count, _particles.Length * 2)));
        for (; count > 0 && _count < _particles.Length; count--)
            _particles[_count++] = Make();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        if (PlaysWhenEnabled)
            Play(false);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        IsPlaying = false;
        _count = 0;
    }

    protected override void OnAfterFrame()
    {
        var delta = Clock.Delta * PlaybackSpeed;
        if (delta <= 0 || !IsAlive)
            return;
        _scale = StaysInWorld ? GetScale() : 1;
        Move(delta);
        if (IsPlaying)
            Produce(delta);
    }

    private void Move(float delta)
    {
        var slower = MathF.Max(0, 1 - (Drag * delta));
        for (var i = _count - 1; i >= 0; i--)
        {
            ref var particle = ref _particles[i];
            particle.Age += delta;
            if (particle.Age >= particle.Lifetime)
            {
                particle = _particles[--_count];
                continue;
            }
            particle.Velocity = (particle.Velocity * slower) - new Vector3(0, Gravity * _scale * delta, 0);
            particle.Position += particle.Velocity * delta;
            particle.Turn += particle.Spin * delta;
        }
    }

    private void Produce(float delta)
    {
        var position = Object.Position;
        _due += (Rate * delta) + (RatePerMetre * Vector3.Distance(position, _lastPosition));
        _lastPosition = position;
        var until = MathF.Min(_time + delta, Duration);
        foreach (var burst in Bursts)
        {
            if (burst.Time >= _time && (burst.Time < until || (burst.Time == until && until == Duration)))
                Emit(burst.Count);
        }
        _time += delta;
        if (_due >= 1)
        {
            Emit((int)_due);
            _due -= (int)_due;
        }
        if (_time < Duration)
            return;
        _time = 0;
        IsPlaying = Loops;
    }

    private Particle Make()
    {
        var (position, direction) = Shape.Pick(_random, Object);
        var velocity = direction * Speed.RandomValue(_random) * _scale;
        return new Particle
        {
            Position = StaysInWorld ? Object.ToWorld(position) : position,
            Velocity = StaysInWorld ? Object.DirectionToWorld(velocity) : velocity,
            Lifetime = Lifetime.RandomValue(_random),
            Size = Size.RandomValue(_random) * _scale,
            Turn = Turn.RandomValue(_random),
            Spin = Spin.RandomValue(_random),
        };
    }

    private float GetScale()
    {
        var world = Object.World;
        return new Vector3(world.M11, world.M12, world.M13).Length();
    }

    /// <summary>Emits fewer particles on low quality levels, but never drops effects of a few.</summary>
    private int Thin(int count) =>
        count < 4 ? count : Math.Max(3, (int)MathF.Ceiling(count * Host.Get<Graphics>().Settings.Particles));

    private static void ForEachBelow(SceneObject item, Action<ParticleEffect> act)
    {
        foreach (var child in item.Children)
        {
            foreach (var component in child.Components)
            {
                if (component is ParticleEffect effect)
                    act(effect);
            }
            ForEachBelow(child, act);
        }
    }
}
