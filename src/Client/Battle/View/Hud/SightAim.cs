using System.Collections;
using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Physics;
using Duskroll.Engine.Text;

namespace Duskroll.Battle.View.Hud;

/// <summary>Sight on the gun's target. Its colour shows the damage of a shot, its shape whether the target is a friend.</summary>
public sealed class SightAim : WorldToScreenHudItem
{
    private static readonly TextStyle _letters = Look.Strong with { Outline = 2, OutlineColor = Look.Night };

    /// <summary>Damage modifiers and the colours of the sight; values between them are interpolated.</summary>
    private static readonly ColorEntry _lowestDamage = new(-0.35f, Look.Muted);
    private static readonly ColorEntry _neutralDamage = new(0, Look.Ink);
    private static readonly ColorEntry _highestDamage = new(0.35f, Look.Bad);

    private Reticle _friendlyImage = null!;
    private Reticle _highlightImage = null!;
    private NumberLabel _distanceText = null!;
    private HitMark _hitMark = null!;
    private GameTeam _team = GameTeam.None;
    private TankController? _tank;

    /// <summary>Result of the latest aim ray.</summary>
    public RayHit Hit { get; set; }

    /// <summary>Reload progress of the gun; below it that of the next shell in a magazine.</summary>
    public RingGauge Reload { get; private set; } = null!;

    public RingGauge NextReload { get; private set; } = null!;

    public RingGauge NextBehind { get; private set; } = null!;

    [ForTests]
    public bool IsOnFriend => _friendlyImage.Active;

    [ForTests]
    public string? DistanceText => _distanceText.Active ? _distanceText.Text : null;

    /// <summary>Effect of the player's last hit.</summary>
    [ForTests]
    public HitMark.Kind LastHit => _hitMark.Shown;

    public void SetUp(TankController tank) => (_tank, _team) = (tank, tank.Team);

    public void MarkHit(HitMark.Kind kind) => _hitMark.Show(kind);

    /// <summary>Moves to the target at once instead of smoothly.</summary>
    public void SetAimToTarget()
    {
        if (ActiveInScene)
            StartRoutine(Jump());

        IEnumerator Jump()
        {
            Interpolate = false;
            yield return null;
            Interpolate = true;
        }
    }

    /// <summary>Colour of the sight for a damage modifier; half transparent while the gun can't fire.</summary>
    public static Color InterpolateSightColor(float bonus, bool canFire)
    {
        var color = bonus == _neutralDamage.Modifier ? _neutralDamage.Color
            : bonus < _neutralDamage.Modifier ? Color.Lerp(_neutralDamage.Color, _lowestDamage.Color, bonus / _lowestDamage.Modifier)
            : Color.Lerp(_neutralDamage.Color, _highestDamage.Color, bonus / _highestDamage.Modifier);
        return color.Fade(canFire ? 1 : 0.5f);
    }

    protected override Widget MakeVisual() => new()
    {
        Children =
        [
            _highlightImage = new Reticle(Reticle.Shape.Aim),
            Reload = new RingGauge(Reticle.Radius + 2, 6) { HidesWhenFull = true },
            NextBehind = new RingGauge(Reticle.Radius - 7, 3) { Color = Look.Groove.Fade(0.8f), Active = false },
            NextReload = new RingGauge(Reticle.Radius - 7, 3) { Active = false },
            _friendlyImage = new Reticle(Reticle.Shape.Friend) { Color = Look.Ally, Active = false },
            _distanceText = new NumberLabel(_letters, "{0}m") { Position = new(0, -80), Active = false },
            _hitMark = new HitMark(),
        ],
    };

    protected override void OnFrame()
    {
        var target = Hit.Collider is { Destroyed: false } && Hit.Object.Layer == Layers.Tank ? Hit.Object.GetAbove<TankController>() : null;
        _friendlyImage.Active = target != null && _team != GameTeam.None && target.Team == _team && target != _tank;
        _highlightImage.Active = !_friendlyImage.Active;
        UpdateSight(target);
    }

    private void UpdateSight(TankController? target)
    {
        var canFire = _tank is { CanFire: true };
        var isEnemy = target is { IsAlive: true } && _tank != null && target != _tank && (target.Team != _team || _team == GameTeam.None);
        _distanceText.Active = isEnemy && _tank!.ScopeActive;
        if (!isEnemy)
        {
            _highlightImage.Color = InterpolateSightColor(0, canFire);
            return;
        }
        var distance = _tank!.DistanceTo(target!);
        _distanceText.Number = distance;
        _highlightImage.Color = InterpolateSightColor(_tank.CalculateDamageMultiplier(target!, Hit, distance), canFire);
    }

    private readonly record struct ColorEntry(float Modifier, Color Color);
}
