using Duskroll.Engine.Animation;
using Duskroll.Engine.Sound;

namespace Duskroll.Battle.Maps.Motion;

/// <summary>Flies once across the battlefield in a random direction.</summary>
public sealed class Plane : Component
{
    private const float Reach = 420;
    private const float Height = 58;
    private const float Seconds = 15;

    private readonly RandomSource _random;
    private readonly AnimationPlayer _player = new();
    private readonly AnimationClip _clip;

    /// <summary>The model must point along its z axis.</summary>
    public Plane(SceneObject model, ulong seed)
    {
        _random = new(seed);
        Object.AddChild(model);
        Components.Add(_player);
        _clip = new("Fly over")
        {
            { Curve.Linear((0, -Reach), (Seconds, Reach)), way => model.LocalPosition = new(0, Height + (way * way * 0.00012f), way) },
            { Curve.Smooth((0, 0), (Seconds * 0.4f, 4), (Seconds * 0.7f, -5), (Seconds, 0)), roll => model.LocalAngles = new(0, 0, roll) },
            { Seconds * 0.4f, () => model.Get<AudioSource>()?.Play() },
            { Seconds, FinishedAnimation },
        };
    }

    /// <summary>Maximum distance from the map's centre at which the plane passes, in metres.</summary>
    public float XOffset { get; init; } = 70;

    public bool Alive { get; private set; }

    public event Action<Plane>? EventFinished;

    public void Spawn()
    {
        var way = Maths.Euler(0, _random.Range(0f, 360f), 0);
        Object.SetPose(new(_random.Range(-XOffset, XOffset), 0, 0), way);
        Alive = true;
        _player.Play(_clip);
    }

    private void FinishedAnimation()
    {
        // Without a subscriber, the plane stays active.
        if (EventFinished is not { } finished)
            return;
        Alive = false;
        finished(this);
    }
}
