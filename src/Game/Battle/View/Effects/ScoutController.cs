/*
 * Flies a plane in a circle round a point that trails the tank. The card above it drives the
 * stages: Shown calls Come, which frees the object from the card and starts plane and sound, and
 * EventDestroyed calls Leave, which restarts the timer for the way out. OnFrame idles until Come
 * has set the tank, and destroys the object once the way out is over.
 */
using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.PowerUps;
using Duskroll.Core.Audio;
using Duskroll.Engine.Sound;

namespace Duskroll.Battle.View.Effects;

/// A small plane that circles over the tank for which it looks around. It comes from afar and flies away again.
public sealed class ScoutController(SceneObject plane) : Component
{
    private const float Height = 11;
    private const float Radius = 24;
    private const float Speed = 17;
    private const float Bank = 28;

    /// How far out it comes from, and the seconds of its way in or out.
    private const float Distance = 90;
    private const float TravelTime = 2.5f;

    private TankController? _tank;
    private Vector3 _middle;
    private AudioSource? _audioSource;
    private float _angle;
    private float _timer;
    private bool _leaves;

    protected override void Build()
    {
        Object.AddChild(plane);
        plane.Active = false;
    }

    protected override void OnCreated()
    {
        // Must be looked up before Come detaches this object from its parent.
        var card = GetAbove<PowerUpControllerBase>(inactive: true) ?? throw new InvalidOperationException($"{this} belongs to no card");
        card.Shown += Come;
        card.EventDestroyed += Leave;
    }

    protected override void OnFrame()
    {
        if (_tank == null)
            return;
        _timer += Clock.Delta;
        // Once the tank is gone, the circle stays round its last middle.
        if (_tank.Exists())
            _middle = Vector3.Lerp(_middle, _tank.Object.Position, Maths.Clamp01(2 * Clock.Delta));
        _angle += Speed / Radius * Clock.Delta;
        // 0 is on the circle, 1 is far out. It falls from 1 to 0 on the way in and rises again on
        // the way out. Squared below, a half gives 0.25: 22.5 metres out and 5 metres higher.
        var away = _leaves ? _timer / TravelTime : 1 - (_timer / TravelTime);
        away = MathF.Max(0, away);
        var (sin, cos) = MathF.SinCos(_angle);
        // The last vector is the direction of flight along the circle. Arriving, the plane is set
        // back against it; leaving, it is pushed forward, so both ways join the circle smoothly.
        var place = _middle + new Vector3(sin * Radius, Height + (away * away * 20), cos * Radius) + (away * away * Distance * new Vector3(cos, 0, -sin) * (_leaves ? 1 : -1));
        var way = place - plane.Position;
        // Too short a step has no usable direction, so the rotation is kept. The bank fades to
        // level far out.
        if (way.LengthSquared() > 0.0001f)
            plane.Rotation = Maths.LookRotation(way with { Y = way.Y * 0.4f }) * Maths.Euler(0, 0, -Bank * (1 - MathF.Min(away, 1)));
        plane.Position = place;
        if (_leaves && _timer >= TravelTime)
            Object.Destroy();
    }

    private void Come(TankController tank)
    {
        (_tank, _middle) = (tank, tank.Object.Position);
        // It arrives before the eyes of who called it.
        var ahead = tank.Object.Forward;
        // Turned back by the angle flown during the arrival, 2.5 * 17 / 24 or about 1.77 radians,
        // so that the plane joins the circle ahead of the tank.
        _angle = MathF.Atan2(ahead.X, ahead.Z) - (TravelTime * Speed / Radius);
        // Detached, so that it can still fly away after the card is destroyed.
        Object.SetParent(null);
        plane.Active = true;
        var sounds = BattleSounds.Current;
        _audioSource = plane.CreateAudioSource(sounds.Get("drone", sounds.World, 0.7f), loop: true);
        _audioSource.Play();
    }

    private void Leave()
    {
        if (!Destroyed)
            (_leaves, _timer) = (true, 0);
    }
}
