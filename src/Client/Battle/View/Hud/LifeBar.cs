/*
 * Keeps two gauges in the same place: the front one jumps to the new energy and the rear one
 * follows later, so the gap between them shows what was lost. Setup sets both at once. ShowEnergy
 * compares the new ratio with the front gauge, starts the floating number and sets
 * _energyBarEffectDelay, which OnFrame counts down while it moves the rear gauge. The front gauge
 * thus also remembers the last energy, and must be written only after the comparison.
 */
using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.View.Hud;

/// <summary>Energy bar of the player's own tank, with a trailing bar that shows the last damage.</summary>
public sealed class LifeBar() : Panel(Look.BattlePlate with { Cut = 14 })
{
    // Covers the whole effect: the rear gauge waits for the first second and moves during the
    // other two.
    private const float DamageEffectDelay = 3;
    // Starts below 2, so the rear gauge moves from the first frame.
    private const float HealEffectDelay = 1;

    private static readonly TextStyle _numbers = Look.Value with { Size = 24, Weight = 800, Color = Color.White };

    private Gauge _localPlayerEnergyBar = null!;
    private Gauge _localPlayerEnergyBarEffect = null!;
    private Label _localPlayerName = null!;
    private NumberLabel _localPlayerMaxEnergy = null!;
    private Counter _localPlayerEnergy = null!;
    private Label _playerDamageText = null!;
    private AnimationPlayer _playerDamageAnimator = null!;
    private AnimationClip _playerDamageAnimation = null!;
    private AnimationClip _playerHealthPickUpAnimation = null!;
    private float _energyBarEffectDelay;

    /// <summary>Copies the current values without animation, since a rejoining player may have lost energy before.</summary>
    public void Setup(EnergyBar bar)
    {
        _localPlayerName.Text = bar.UserNick;
        ShowNumbers(bar.Energy, bar.MaxEnergy);
        _localPlayerEnergyBar.Value = _localPlayerEnergyBarEffect.Value = bar.EnergyPercentage;
    }

    /// <summary>Updates the energy and shows the difference as a floating number.</summary>
    public void ShowEnergy(EnergyBar bar, int energy)
    {
        // Positive for damage: going from 0.8 to 0.55 gives 0.25, which at a MaxEnergy of 1000 is
        // shown as -250.
        var difference = _localPlayerEnergyBar.Value - bar.EnergyPercentage;
        if (Maths.Approximately(difference, 0))
            return;
        // Has to be set before ShowChange, which shortens it to 1 for a repair.
        _energyBarEffectDelay = DamageEffectDelay;
        // When the bar was empty, filling it again is not announced as a repair.
        if (_localPlayerEnergyBar.Value > 0)
            ShowChange(difference, (int)MathF.Round(MathF.Abs(difference) * bar.MaxEnergy));
        ShowNumbers(energy, bar.MaxEnergy);
        _localPlayerEnergyBar.Value = bar.EnergyPercentage;
    }

    protected override void Build()
    {
        (Size, StopsPointer) = (new(600, 56), false);
        // The front gauge has a clear groove, so the rear one shows through where energy is
        // missing.
        Children =
        [
            _localPlayerEnergyBarEffect = new Gauge { Size = new(576, 32), Color = Look.Bad, Value = 1 },
            _localPlayerEnergyBar = new Gauge { Size = new(576, 32), Color = Look.Good, Groove = new PanelStyle(Color.Clear), Value = 1 },
            new HorizontalLayout
            {
                Spacing = 8,
                Children = [_localPlayerEnergy = new Counter(_numbers), _localPlayerMaxEnergy = new NumberLabel(_numbers, "/ {0:N0}")],
            },
            _localPlayerName = new Label(Look.Strong with { Size = 21, Outline = 2, OutlineColor = Look.Night.Fade(0.7f) })
            {
                Anchor = Anchor.TopLeft, Pivot = new(0, 0), Position = new(8, 4), HasMarkup = false,
            },
            _playerDamageText = new Label(Look.Heading with { Size = 38, Weight = 900, Outline = 3, OutlineColor = Look.Night })
            {
                // The shells are on the right of the bar.
                Anchor = Anchor.TopRight, Pivot = new(1, 0), Position = new(-8, 4), Alpha = 0,
            },
        ];
        Components.Add(_playerDamageAnimator = new AnimationPlayer());
        var fading = Curve.Linear((0, 1), (0.9f, 1), (1.3f, 0));
        // The shake writes the panel's own X and ends at 0, so the bar has to rest at X 0.
        _playerDamageAnimation = new("Damage")
        {
            { Curve.Smooth((0, 1.6f), (0.14f, 1)), zoom => _playerDamageText.Placement.Zoom = zoom },
            { Curve.Smooth((0, 0), (0.05f, 9), (0.1f, -7), (0.16f, 4), (0.22f, 0)), x => Position = Position with { X = x } },
            { fading, alpha => _playerDamageText.Alpha = alpha },
        };
        _playerHealthPickUpAnimation = new("Repair") { { fading, alpha => _playerDamageText.Alpha = alpha } };
    }

    /// <summary>Moves the trailing bar: after damage with a delay, after a repair at once.</summary>
    protected override void OnFrame()
    {
        if (_energyBarEffectDelay <= 0)
            return;
        _energyBarEffectDelay -= Clock.Delta;
        // Above 2 the rear gauge waits. From there the weight of its own value falls from 1
        // towards 0, for example 0.5 with 1 second left. The weight is applied in each frame to
        // the value already moved, so the gauge closes in faster than linearly and meets the front
        // one at the end.
        if (_energyBarEffectDelay % 3 <= 2)
            _localPlayerEnergyBarEffect.Value = Maths.Lerp(
                _localPlayerEnergyBar.Value, _localPlayerEnergyBarEffect.Value, _energyBarEffectDelay * 0.5f);
    }

    private void ShowChange(float difference, int amount)
    {
        var isDamage = difference > 0;
        _playerDamageText.Text = isDamage ? $"-{amount}" : $"+{amount}";
        _playerDamageText.Color = isDamage ? Look.Bad : Look.Good;
        _playerDamageAnimator.Play(isDamage ? _playerDamageAnimation : _playerHealthPickUpAnimation);
        if (!isDamage)
            _energyBarEffectDelay = HealEffectDelay;
    }

    private void ShowNumbers(int energy, int most)
    {
        _localPlayerEnergy.Value = energy;
        _localPlayerMaxEnergy.Number = most;
    }
}
