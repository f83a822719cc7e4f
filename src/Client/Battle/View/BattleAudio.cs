using System.Collections;
using Duskroll.Battle.Sim;
using Duskroll.Core.Audio;
using Duskroll.Engine.Sound;

namespace Duskroll.Battle.View;

/// <summary>Interface sounds of a battle, and the mixer snapshots for the player's own shots and the scope.</summary>
public sealed class BattleAudio : Component
{
    private const float FiringTime = 0.5f;

    private const double RefusedPause = 1.2;

    /// <summary>Share of the tank's energy below which the alarm sounds.</summary>
    private const float AlarmingEnergy = 0.25f;

    private AudioClipInfo? _reloadCompletedClip;
    private AudioClipInfo? _pickUpItemClip;
    private AudioClipInfo? _buttonPressedClip;
    private AudioClipInfo? _countdownClip;
    private AudioClipInfo? _respawnClip;
    private AudioClipInfo? _popUpOpen;
    private AudioClipInfo? _closePopUp;
    private AudioClipInfo? _rewardClip;
    private AudioClipInfo? _coinsClip;
    private AudioClipInfo? _refusedClip;
    private AudioClipInfo? _crateClip;
    private AudioClipInfo? _flagClip;
    private AudioClipInfo? _flagEnemyClip;
    private AudioMixer? _inGameMixer;
    private AudioSource? _buttonPressAudioSource;
    private AudioSource? _gameEventsAudioSource;
    private AudioSource? _flagSource;
    private AudioSource? _uavSource;
    private AudioSource? _empSource;
    private AudioSource? _alarmSource;
    private double _refusedAt = double.NegativeInfinity;
    private bool _scoped;
    private bool _firing;

    /// <summary>The tank whose energy triggers the alarm.</summary>
    public TankController? Player { get; set; }

    public void PlayReloadSound() => _gameEventsAudioSource.PlayOneShot(_reloadCompletedClip);

    /// <summary>Plays when the player fires before the gun is loaded; limited, since a held trigger repeats the request.</summary>
    public void PlayRefused()
    {
        if (Clock.Time - _refusedAt < RefusedPause)
            return;
        _refusedAt = Clock.Time;
        _gameEventsAudioSource.PlayOneShot(_refusedClip);
    }

    public void PlayCrateLanding() => _gameEventsAudioSource.PlayOneShot(_crateClip);

    public void PlayPickUpItem() => _gameEventsAudioSource.PlayOneShot(_pickUpItemClip);

    public void PlayCountdownTime() => _gameEventsAudioSource.PlayOneShot(_countdownClip);

    public void PlayRespawn() => _gameEventsAudioSource.PlayOneShot(_respawnClip);

    public void PlayRewardSound() => _gameEventsAudioSource.PlayOneShot(_rewardClip);

    /// <summary>Plays the fanfare for a new rank or level.</summary>
    public void PlayPromotion() => _gameEventsAudioSource.PlayOneShot(_flagClip);

    public void PlayCoinsSound() => _gameEventsAudioSource.PlayOneShot(_coinsClip);

    public void PlayButtonPressed() => _buttonPressAudioSource.PlayOneShot(_buttonPressedClip);

    public void PlayPopUpOpen() => _buttonPressAudioSource.PlayOneShot(_popUpOpen);

    public void PlayPopUpClose() => _buttonPressAudioSource.PlayOneShot(_closePopUp);

    /// <summary>Plays the sound of a flag event; <paramref name="team"/> is true when it is good for the player's team.</summary>
    public void PlayFlagSound(bool team) => _flagSource.PlayOneShot(team ? _flagClip : _flagEnemyClip);

    public void PlayUavSound() => _uavSource?.Play();

    public void PlayEmp(bool play)
    {
        if (play)
            _empSource?.Play();
        else
            _empSource?.Stop();
    }

    public void ToggleScope(bool scoped)
    {
        _scoped = scoped;
        SwitchSnapshot();
    }

    /// <summary>Switches to the mixer snapshot that emphasises the player's shot for a moment.</summary>
    public void TankFiredEffect()
    {
        _firing = true;
        StartRoutine(EndFiring());
    }

    protected override void OnCreated()
    {
        var sounds = BattleSounds.Current;
        _inGameMixer = sounds.Mixer;
        _reloadCompletedClip = Load("reload");
        _pickUpItemClip = Load("pickup");
        _buttonPressedClip = Load("click");
        _countdownClip = Load("countdown");
        _respawnClip = Load("respawn");
        _popUpOpen = Load("open");
        _closePopUp = Load("close");
        _rewardClip = Load("reward");
        _coinsClip = Load("coins");
        _refusedClip = Load("trigger");
        _crateClip = Load("crate-lands");
        _flagClip = Load("flag-won");
        _flagEnemyClip = Load("flag-lost");
        _buttonPressAudioSource = AddSource(_buttonPressedClip);
        _gameEventsAudioSource = AddSource(_pickUpItemClip);
        _flagSource = AddSource(_flagClip);
        _uavSource = AddSource(Load("uav"));
        _empSource = AddSource(Load("jamming", 0.6f), loop: true);
        _alarmSource = AddSource(Load("alarm", 0.3f), loop: true);
        // Wind, so that the battle isn't silent while the tank stands still.
        AddSource(sounds.Get("wind", sounds.World, 0.4f), loop: true).Play();

        AudioClipInfo Load(string name, float volume = 1) => sounds.Get(name, sounds.Interface, volume);
    }

    protected override void OnFrame()
    {
        var isNearlyDone = Player is { Destroyed: false, IsAlive: true, EnergyRatio: < AlarmingEnergy };
        if (_alarmSource == null || isNearlyDone == _alarmSource.IsPlaying)
            return;
        if (isNearlyDone)
            _alarmSource.Play();
        else
            _alarmSource.Stop();
    }

    /// <summary>Creates a source for sounds without a position in the world.</summary>
    private AudioSource AddSource(AudioClipInfo clip, bool loop = false)
    {
        var source = Object.CreateAudioSource(clip, loop);
        source.SpatialBlend = 0;
        return source;
    }

    private IEnumerator EndFiring()
    {
        SwitchSnapshot();
        try
        {
            yield return Wait.Seconds(FiringTime);
        }
        finally
        {
            _firing = false;
            SwitchSnapshot();
        }
    }

    private void SwitchSnapshot()
    {
        var name = (_scoped, _firing) switch
        {
            (false, false) => "Snapshot",
            (true, false) => "SnapshotScoped",
            (false, true) => "SnapshotFire",
            (true, true) => "SnapshotScopedFire",
        };
        if (_inGameMixer?.FindSnapshot(name) is { } snapshot)
            _inGameMixer.TransitionTo(snapshot);
    }
}
