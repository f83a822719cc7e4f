using System.Collections;
using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.PowerUps;
using Duskroll.Core.Audio;
using Duskroll.Engine.Animation;
using Duskroll.Engine.Sound;

namespace Duskroll.Battle.View.Cards;

/// <summary>A tank's shield, which lights up when it is hit. The bubble is a child of the tank, so that it can play its closing animation
/// after this object is destroyed.</summary>
public sealed class ShieldTankController(ShieldAnimatorController shield) : Component
{
    /// <summary>Brightness of the bubble over the seconds since the last hit.</summary>
    private static readonly Curve _hitCurve = Curve.Linear((0, 0.2f), (0.05f, 0.6f), (0.5f, 0));

    private TankController? _tank;
    private AudioSource? _audioSource;
    private float _hitTimer;
    private bool _wasHit;

    public void SetUp(TankController tank)
    {
        if (_tank != null)
            _tank.EventShotReceived -= ReceivedShot;
        _tank = tank;
        _tank.EventShotReceived += ReceivedShot;
        // Objects with this name are not thrown off when the tank explodes.
        shield.Object.Name = "VFX";
        shield.Object.SetParent(tank.TankBody, keepPlace: false);
        shield.Object.LocalPosition = tank.Tank?.Data.ShieldOffset ?? default;
        var sounds = BattleSounds.Current;
        _audioSource ??= shield.Object.CreateAudioSource(sounds.Get("shield", sounds.World));
    }

    public void Open()
    {
        if (shield.Exists() && _tank?.Tank is { } item)
            shield.Open(item.Data.ShieldSize);
    }

    /// <summary>Opens the shield for a number of seconds.</summary>
    public void OpenScheduled(float time)
    {
        StopRoutines();
        Open();
        StartRoutine(HideLater(time));
    }

    public void Close()
    {
        if (shield.Exists())
            shield.Close();
    }

    public void Hide()
    {
        if (shield.Exists())
            shield.Hide();
    }

    protected override void Build() => Object.AddChild(shield.Object);

    protected override void OnCreated()
    {
        if (GetAbove<PowerUpControllerBase>(inactive: true) is { } card)
        {
            card.Shown += tank =>
            {
                SetUp(tank);
                Open();
            };
        }
    }

    protected override void OnFrame()
    {
        if (!_tank.Exists() || !shield.Exists())
            return;
        // Hidden on invisible tanks, which it would reveal, and in the scope, where it would block the view.
        shield.Bubble.Enabled = !_tank.IsInvisible && !_tank.ScopeActive;
        if (!_wasHit)
            return;
        _hitTimer += Clock.Delta;
        _wasHit = _hitTimer < _hitCurve.Length;
        shield.Bubble.Material!.SetFloat("_AlphaMin", _wasHit ? _hitCurve.At(_hitTimer) : 0);
    }

    protected override void OnDestroyed()
    {
        if (_tank != null)
            _tank.EventShotReceived -= ReceivedShot;
        Close();
    }

    private void ReceivedShot(TankController who, TankController.TankArea area)
    {
        if (!_wasHit && _audioSource.Exists())
            _audioSource.Play();
        (_wasHit, _hitTimer) = (true, 0);
    }

    private IEnumerator HideLater(float time)
    {
        yield return Wait.Seconds(time);
        Hide();
    }
}
