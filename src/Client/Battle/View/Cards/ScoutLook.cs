using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.PowerUps;
using Duskroll.Engine.Models;

namespace Duskroll.Battle.View.Cards;

/// <summary>A scout plane that arrives, circles above the tank while its card is active, and leaves.</summary>
public sealed class ScoutLook : CardLook<UavPowerUpController>
{
    private const float Height = 11;
    private const float Radius = 24;
    private const float Speed = 17;
    private const float Bank = 28;

    /// <summary>Distance from which the plane arrives in metres, and the time of its way in or out in seconds.</summary>
    private const float Distance = 90;
    private const float TravelTime = 2.5f;

    private SceneObject _plane = null!;
    private TankController? _tank;
    private Vector3 _middle;
    private float _angle;
    private float _timer;
    private bool _leaves;

    protected override void Begin(TankController caster)
    {
        (_tank, _middle) = (caster, caster.Object.Position);
        // The plane arrives in front of the player, and is detached because it outlives the card.
        var ahead = caster.Object.Forward;
        _angle = MathF.Atan2(ahead.X, ahead.Z) - (TravelTime * Speed / Radius);
        Object.SetParent(null);
        _plane = Host.Get<ModelKit>().MakeSupport(Support.Scout);
        Object.AddChild(_plane);
        Fly();
        MakeSound(_plane, "drone", 0.7f).Play();
    }

    protected override void End()
    {
        if (!Destroyed)
            (_leaves, _timer) = (true, 0);
    }

    protected override void OnFrame()
    {
        if (_tank == null)
            return;
        _timer += Clock.Delta;
        _angle += Speed / Radius * Clock.Delta;
        if (_tank.Exists())
            _middle = Vector3.Lerp(_middle, _tank.Object.Position, Maths.Clamp01(2 * Clock.Delta));
        Fly();
        _plane.Find("Propeller")!.LocalRotation *= Maths.Euler(0, 0, 1300 * Clock.Delta);
        if (_leaves && _timer >= TravelTime)
            Object.Destroy();
    }

    private void Fly()
    {
        var away = MathF.Max(0, _leaves ? _timer / TravelTime : 1 - (_timer / TravelTime));
        away *= away;
        var (sin, cos) = MathF.SinCos(_angle);
        var (outwards, along) = (new Vector3(sin, 0, cos), new Vector3(cos, 0, -sin));
        var place = _middle + (Radius * outwards) + new Vector3(0, Height + (20 * away), 0) + ((_leaves ? away : -away) * Distance * along);
        _plane.SetPose(place, Maths.LookRotation(along) * Maths.Euler(0, 0, -Bank * (1 - away)));
    }
}
