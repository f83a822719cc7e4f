using System.Collections;
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;

namespace Duskroll.Battle.View.Hud;

/// <summary>Energy bar above a tank with the player's name. Visible within radio range, and for a while after its energy has
/// changed.</summary>
public sealed partial class EnergyBar : WorldToScreenHudItem
{
    /// <summary>Seconds that a bar out of range stays visible after a change.</summary>
    private const float TimeToStay = 5;

    /// <summary>Maximum seconds between an energy update and the matching hit message, which arrive separately.</summary>
    private const double HitTime = 0.4;

    /// <summary>Speed in pixels per second at which a bar moves away from others, and the share of the way that it covers per second
    /// around panels.</summary>
    private const float RiseSpeed = 1500;
    private const float ShiftRate = 20;

    /// <summary>Seconds in which a bar fades in: a tank behind trees is in view for single frames.</summary>
    private const float FadeTime = 0.15f;

    /// <summary>Distance in pixels to a bar's own place from which a line leads to its tank, and the height in metres where that
    /// ends.</summary>
    private const float MinShift = 12;
    private const float RoofHeight = 2.6f;

    private static readonly Curve _curve = Curve.Ease(0, 1, 1);

    private TankController? _localTank;
    private Routine? _effect;
    private float _ignoreDistanceFor;
    private float _damageSize = 1;
    private double _ownHit = double.NegativeInfinity;
    private double _lastLoss = double.NegativeInfinity;
    private float _rise;
    private Vector2 _shift;

    /// <summary>0 until the first energy update.</summary>
    public int MaxEnergy { get; private set; }

    public int Energy { get; private set; }

    /// <summary>Current energy as a share of the maximum.</summary>
    public float EnergyPercentage => _slider.Value;

    public string UserNick => _userNick.Text;

    /// <summary>Whether the bar makes way to the left instead of to the right.</summary>
    public bool IsLeft { get; set; }

    /// <summary>Floating number of the last change.</summary>
    [ForTests]
    public string DamageText => _damageText.Text;

    public TankController? LocalPlayerTank =>
        _localTank.Exists() || !App.IsValid ? _localTank : _localTank = App.NetworkManager.LocalController;

    public void SetUserNick(string nick) => _userNick.Text = nick;

    public void SetUserFlag(FlagData? flag)
    {
        _flag.Picture = flag?.Sprite;
        _flag.Active = flag?.Sprite != null;
    }

    public void SetUserSkill(SkillData? skill)
    {
        _skill.Picture = skill?.Thumbnail;
        _skill.Active = skill != null;
    }

    public void SetUserClan(string? clanName)
    {
        _userClan.Text = string.IsNullOrEmpty(clanName) ? "" : $"[{clanName}]";
        _userClan.Active = _userClan.Text.Length > 0;
    }

    /// <summary>A is the player's own team and B the enemies; other values are ignored.</summary>
    public void SetTeam(GameTeam team)
    {
        if (team is not (GameTeam.A or GameTeam.B))
            return;
        _userNick.Color = team == GameTeam.A ? TeamsColor.Allies : TeamsColor.Enemys;
        _slider.Color = _userNick.Color;
    }

    public void SetRevengeIcon(bool revenge) => _revengeIcon.Active = revenge;

    /// <summary>Shows a card's icon while its effect exists.</summary>
    public void SetPowerUpCard(UniqueId cardId, SceneObject powerUp) =>
        Array.Find(_powerUps, static icon => !icon.IsNeeded)?.Activate(powerUp, App.NetworkManager.PowerUpCards.Get(cardId));

    [Unused]
    public void SetMaxEnergy(short value) => MaxEnergy = value;

    public void SetEnergy(int value)
    {
        if (value == Energy)
            return;
        if (Energy >= 1 && IsWanted && MaxEnergy >= 1)
            ShowChange(value - Energy);
        Energy = value;
        if (MaxEnergy == 0)
            MaxEnergy = value;
        var part = (float)value / MaxEnergy;
        _effect?.Stop();
        if (IsWanted && ActiveInScene)
            _effect = StartRoutine(EnergyEffect(_slider.Value, part));
        else
            _sliderEffect.Value = part;
        _slider.Value = part;
    }

    /// <summary>Emphasises the damage of a hit by the local player.</summary>
    public void EmphasiseOwnHit()
    {
        _ownHit = Clock.Time;
        if (Clock.Time - _lastLoss < HitTime)
            StyleLoss();
    }

    /// <summary>Screen bounds of the bar before it moves away from others.</summary>
    public Rect GetPlace() => Visual.Placement.GetBounds().Union(_namePlate.Placement.GetBounds());

    /// <summary>Shifts the bar by <paramref name="way"/> and raises it by <paramref name="rise"/> pixels, fast upwards and slowly back. A
    /// bar that comes into view is there at once.</summary>
    public void MoveAway(Vector2 way, float rise)
    {
        if (Visual.Alpha == 0)
            (_shift, _rise) = (way, rise);
        Visual.Alpha = Maths.MoveTowards(Visual.Alpha, 1, Clock.Delta / FadeTime);
        _shift = Maths.Lerp(_shift, way, Clock.Delta * ShiftRate);
        _rise = rise > _rise ? Maths.MoveTowards(_rise, rise, Clock.Delta * RiseSpeed) : Maths.Lerp(_rise, rise, Clock.Delta * 10);
        Object.Position += new Vector3(MathF.Round(_shift.X), MathF.Round(_shift.Y + _rise), 0);
    }

    /// <summary>Line from a bar that has moved away down to its tank, in pixels; null while the bar is at its own place.</summary>
    public PointerLine? FindPointer()
    {
        if (!InView || MathF.Max(MathF.Abs(_shift.X), _rise) < MinShift || Project(RoofHeight) is not { Z: > 0 } roof)
            return null;
        var bar = _slider.Placement.GetBounds();
        return new(new(bar.X + (bar.Width / 2), bar.Y), new(roof.X, roof.Y), _slider.Color);
    }

    public void PlayCriticalAnim() => Play(_criticalAnimator);

    public void StopAnimator()
    {
        _damageAnimator.Stop();
        _damageText.Scale = 0;
    }

    public void StopCriticalAnimator()
    {
        _criticalAnimator.Stop();
        _criticalText.Scale = 0;
    }

    public override bool CanShow(float distance)
    {
        if (_ignoreDistanceFor > 0)
            return true;
        _ignoreDistanceFor = 0;
        // Spectators see all bars.
        return LocalPlayerTank is { } tank
            ? tank.Spectating || tank.HasSignalToReach(distance, 0)
            : App.IsValid && App.NetworkManager.SpectatorMode;
    }

    protected override void OnAfterFrame()
    {
        if (_ignoreDistanceFor > 0)
            _ignoreDistanceFor -= Clock.Delta;
        base.OnAfterFrame();
        if (!InView)
            Visual.Alpha = 0;
    }

    private static void Play(AnimationPlayer player)
    {
        if (player is { ActiveInScene: true, Enabled: true })
            player.Play(player.Clips[0]);
    }

    private void ShowChange(int change)
    {
        _ignoreDistanceFor = TimeToStay;
        _damageText.Text = $"{change:+#;-#}";
        (_damageText.Color, _damageSize) = (_gain, 1);
        if (change < 0)
        {
            _lastLoss = Clock.Time;
            StyleLoss();
        }
        Play(_damageAnimator);
    }

    private void StyleLoss() =>
        (_damageText.Color, _damageSize) = Clock.Time - _ownHit < HitTime ? (Look.Amber, 1.25f) : (Look.Muted, 0.6f);

    /// <summary>Animates the trailing bar for a second; when the bar is disabled, it jumps to the end.</summary>
    private IEnumerator EnergyEffect(float oldValue, float newValue)
    {
        try
        {
            for (var timer = 0f; timer <= 1;)
            {
                timer += Clock.Delta;
                _sliderEffect.Value = Maths.Lerp(oldValue, newValue, _curve.At(timer));
                yield return Wait.EndOfFrame;
            }
        }
        finally
        {
            _sliderEffect.Value = newValue;
        }
    }

    public readonly record struct PointerLine(Vector2 From, Vector2 To, Color Color);
}
