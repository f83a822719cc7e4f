namespace Duskroll.Battle.View.Tanks;

/// <summary>Damped spring.</summary>
internal struct Spring(float stiffness, float damping)
{
    /// <summary>Maximum step of the simulation in seconds. Longer ones would make the spring overshoot.</summary>
    private const float MaxStep = 1 / 60f;

    private float _speed;

    public float Value { get; private set; }

    public float Follow(float goal, float seconds)
    {
        for (var left = seconds; left > 0; left -= MaxStep)
        {
            var step = MathF.Min(left, MaxStep);
            _speed += (((goal - Value) * stiffness) - (_speed * damping)) * step;
            Value += _speed * step;
        }
        return Value;
    }
}
