using Duskroll.Core.Audio;
using Duskroll.Engine.Assets;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Sound;
using Duskroll.Players;
using Duskroll.Ui.Widgets;

namespace Duskroll.Ui;

/// <summary>Sounds of the menus. Button presses, windows, coins and refusals are played automatically; windows only trigger special
/// sounds.</summary>
public sealed class GarageAudio : Component
{
    /// <summary>Minimum seconds between two plays of the same sound.</summary>
    private const double MinPause = 0.04;

    /// <summary>Seconds for which the music is quieter after a reward.</summary>
    private const float Applause = 1.6f;

    private readonly Dictionary<string, AudioClip> _clips = [];
    private readonly Dictionary<string, double> _played = [];
    private readonly AudioSource _buttonPressAudioSource = new() { Volume = 0.8f };
    private long? _money;

    /// <summary>Sound of the latest window that opened or closed, and when; played one frame later.</summary>
    private string? _windowSound;
    private double _windowChangedAt;

    public void PlayTabsAndJoinButtons() => Play("click");

    [Unused]
    public void PlayBackButton() => Play("close");

    /// <summary>Plays when the search for a battle begins, in place of the sound of its window, and when the battle is found.</summary>
    public void PlayBattleButtonSound() => ChangeWindow("start");

    [Unused]
    public void PlayBottomBarButtons() => Play("click");

    public void PlayCoinsBuySpendButton() => Play("coins");

    public void PlayDiamondsBuySpendButton() => Play("coins");

    public void PlaySideBarButtons() => Play("click");

    [Unused]
    public void PlayOpenSideBar() => Play("open");

    public void PlayPopUpOpen() => ChangeWindow("open");

    public void PlayPopUpClose() => ChangeWindow("close");

    public void PlayBackWithoutAnimation() => ChangeWindow("close");

    public void PlayScrollLists() => Play("tick");

    [Unused]
    public void PlayOpenStore() => Play("open");

    public void PlaySelectTank() => Play("click");

    [Unused]
    public void PlaySelectUpgrade() => Play("click");

    public void PlayClaimUpgrade() => Play("upgrade");

    /// <summary>Sound of a refused request.</summary>
    public void PlayRefused() => Play("refused");

    /// <summary>Plays the sound of a star; each star in a row has a higher pitch.</summary>
    public void PlayStar(int number) => PlayAtPitch("tick", MathF.Pow(2, number / 6f));

    /// <summary>Notification that somebody has mentioned the player in a chat, or waits for him.</summary>
    public void PlayCall() => Play("pickup");

    public void PlayRewardSound() => PlayWon("reward");

    public void PlayPiggyGrunt() => Play("grunt");

    public void PlayPiggyReward() => PlayWon("reward");

    public void PlayeMedalRewardSound() => PlayWon("flag-won");

    public void PlayBattlePackFillingSound() => Play("pickup");

    public void PlayBattlePackFullSound() => PlayWon("reward");

    public void PlayBattlePackRetreatingSound() => Play("close");

    public void PlayChestOpeningSimpleCard() => Play("card");

    public void PlayChestOpeningSpecialCard() => PlayWon("reward");

    public void PlayChestOpeningSpecialCardAnimation() => Play("upgrade");

    public void PlayCrateLanding() => Play("crate-lands");

    public void PlayCrateRattle() => Play("crate-rattles");

    public void PlayCrateOpening() => PlayWon("crate-opens");

    public void PlayLuckDrawClick() => Play("click");

    public void PlayLuckDrawAnimation() => Play("tick");

    /// <summary>Played when the running light of the lucky draw stops at the prize.</summary>
    public void PlayLuckDrawStop() => PlayAtPitch("tick", 0.5f);

    public void PlayLuckDrawGetReward() => PlayWon("reward");

    /// <summary>The pitch rises with the floor.</summary>
    public void PlayMineCleanGoAhead(int floor = 1) => PlayAtPitch("pickup", MathF.Pow(2, (floor - 1) / 12f));

    public void PlayMineCleanCardShow() => Play("card");

    public void PlayMineCleanCardTurn() => Play("card");

    public void PlayMineCleanCompleteAll() => PlayWon("flag-won");

    public void PlayMineCleanExplode() => Play("blast");

    /// <summary>Stops all sounds, for example when the scene changes.</summary>
    public void Stop() => _buttonPressAudioSource.Stop();

    /// <summary>Ignores the minimum pause between equal sounds.</summary>
    private void PlayAtPitch(string name, float pitch)
    {
        _buttonPressAudioSource.Pitch = pitch;
        _played.Remove(name);
        Play(name);
        _buttonPressAudioSource.Pitch = 1;
    }

    protected override void OnCreated() => Object.Add(_buttonPressAudioSource);

    protected override void OnEnabled()
    {
        Host.Get<Display>().Used += SoundUsed;
        Host.Get<Display>().RowPassed += PlayScrollLists;
    }

    protected override void OnDisabled()
    {
        Host.Get<Display>().Used -= SoundUsed;
        Host.Get<Display>().RowPassed -= PlayScrollLists;
    }

    protected override void OnFrame()
    {
        if (_windowSound is { } change && Clock.UnscaledTime > _windowChangedAt)
        {
            _windowSound = null;
            Play(change);
        }
        var money = App.UserProfile is { } profile ? (long)profile.SoftCurrency + profile.HardCurrency : default(long?);
        if (money != _money && money != null && _money != null)
            Play("coins");
        _money = money;
    }

    /// <summary>When a screen replaces another, both change in the same frame. Only the last change is heard: the new screen that opens,
    /// or the way back.</summary>
    private void ChangeWindow(string sound) => (_windowSound, _windowChangedAt) = (sound, Clock.UnscaledTime);

    private void SoundUsed(Control control)
    {
        switch (control)
        {
            // Closing the window has a sound of its own.
            case CloseButton:
                break;
            case RewardTile { State: RewardTile.Stage.Ready }:
                PlayRewardSound();
                break;
            case RewardTile { State: RewardTile.Stage.Locked } or PriceButton { Missing: > 0 }:
                PlayRefused();
                break;
            default:
                Play("click");
                break;
        }
    }

    private void PlayWon(string name)
    {
        Music.Duck(Applause);
        Play(name);
    }

    private void Play(string name)
    {
        var now = Clock.UnscaledTime;
        if (now - _played.GetValueOrDefault(name, double.NegativeInfinity) < MinPause)
            return;
        _played[name] = now;
        if (!_clips.TryGetValue(name, out var clip))
        {
            clip = Host.Get<AssetStore>().Find<AudioClip>($"sounds/{name}");
            if (clip == null)
                return;
            _clips[name] = clip;
        }
        _buttonPressAudioSource.PlayOneShot(clip);
    }
}
