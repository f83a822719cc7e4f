namespace Duskroll.Battle.View.Tanks;

/// <summary>Damped spring, simulated in fixed steps.</summary>
internal struct Spring(float stiffness, float damping)
{
    private const float Delta = 1 / 60f;

    private float _speed;

    public float Value { get; private set; }

    public float Follow(float goal, int steps)
    {
        for (; steps > 0; steps--)
        {
            _speed += (((goal - Value) * stiffness) - (_speed * damping)) * Delta;
            Value += _speed * Delta;
        }
        return Value;
    }
}
