using System.Collections;
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Tracking;

namespace Duskroll.Battle.View.Hud;

/// <summary>Heads-up display of a battle. The match and the player's tank call its methods, which pass everything on to widgets.</summary>
public sealed partial class GameHud : Component, IGameHud
{
    /// <summary>Remaining seconds at which the final music starts, and those of the countdown.</summary>
    private const int EndSongTime = 12;
    private const int AlertTime = 10;
    private const float AutoOpenTime = 3;

    private TankNetworkManager _networkManager = null!;
    private GameRulesInfo? _gameRules;
    private bool _playing = true;
    private GameTeam _localPlayerTeam;
    private short _localPlayerId = -1;
    private int _alliesScore;
    private int _enemiesScore;
    private bool _playedEndSong;
    private int _currentMatchTime;

    /// <summary>Game time at which the match ends, as last reported by the room.</summary>
    private double _matchEnd = double.PositiveInfinity;
    private LocalProfile? _player;
    private (UniqueId Tournament, bool IsWon)? _cupBattle;

    /// <summary>True after the deciding shot, from the kill camera to the results.</summary>
    private bool _isDecided;

    [Unused]
    public GameRulesInfo? GameRules => _gameRules;

    /// <summary>Seconds since the start of the match.</summary>
    public int CurrentTime => (_gameRules?.TimeSeconds ?? 0) - _currentMatchTime;

    [Unused]
    public short LocalPlayerId => _localPlayerId;

    [Unused]
    public BattleAudio Audio => _battleAudio;

    public TankController? LocalPlayerTank => _networkManager.TankControllerFromId(_localPlayerId);

    public void SetGameRules(GameRulesInfo rules)
    {
        _gameRules = rules;
        _scoresWindow.Init();
        _clock.SetRules(rules);
        _accoladesManager.Position = _clock.Notes.Position - new Vector2(0, 186);
        _flagsPanel.Active = rules.Mode == GameMode.CaptureTheFlag;
        _flagsPanel.Reset();
    }

    public void SetUpWaitingPanel(ModeData mode) => _waitingOnPlayersPanel.Setup(mode);

    /// <summary>The allies' score is shown first, whichever team they are.</summary>
    public void UpdateTeamsScore(int teamA, int teamB)
    {
        (_alliesScore, _enemiesScore) = _localPlayerTeam == GameTeam.B ? (teamB, teamA) : (teamA, teamB);
        _clock.SetScores(_alliesScore, _enemiesScore);
        _scoresWindow.UpdateTeamsScore($"{_alliesScore}", $"{_enemiesScore}");
    }

    public void ShowGameTime() => SetGameTime(true, true);

    [Unused]
    public void ShowGameTimeOnly() => SetGameTime(true, false);

    public void HideGameTime() => SetGameTime(false, false);

    public void UpdateGameTime(int time)
    {
        var waiting = time - (_gameRules?.TimeSeconds ?? int.MaxValue);
        (_hudPanel.Active, _waitingOnPlayersPanel.Active) = (waiting <= 0, waiting > 0);
        if (waiting > 0)
            _waitingOnPlayersPanel.StartsIn = waiting;
        (_currentMatchTime, _matchEnd) = (time, Clock.Time + time);
        _clock.SetTime(time);
        if (time % 3600 is >= 1 and <= AlertTime && !_isDecided)
            _hitEffect.Warn();
        if (!_playedEndSong && time <= EndSongTime)
        {
            _playedEndSong = true;
            App.PlayBattleOutroMusic();
        }
        if (time <= AlertTime && !_isDecided)
            _clock.Alert(time);
        _reports.ReportTime(time);
        // The result may take some seconds, in which the player can't do anything.
        if (time <= 0)
            _idle.LimitTime = 0;
    }

    public void SetPing(int milliseconds) => _ping.Show(milliseconds);

    public void ShowTimeOut()
    {
        _input.DeactivateScope();
        _input.Enabled = false;
        // Stops the low-energy alarm.
        _battleAudio.Player = null;
        foreach (var item in _disableOnEndGame)
            item.Active = false;
        _scoresWindow.Active = false;
        _scoresWindow.TimedOut = true;
        _giveUp.Hide();
        if (LocalPlayerTank is { UserProfile: { } player })
        {
            _battleRewardWindow.Init(player.Stats);
            var play = _networkManager.MatchInfo is { } match ? _networkManager.GetPlayData(match.PlayDataId) : null;
            _battleRewardWindow.SetOutcome(
                _alliesScore, _enemiesScore,
                _gameRules is { IsTeams: true },
                play?.Mode.Title ?? "", (_networkManager.Map ?? play?.MapSceneData)?.Name ?? "");
            _battleRewardWindow.SaveWeekendReward();
        }
        UpdateGameTime(0);
        StopPlaying();
        _spectator.End();
        // In modes without teams, a place that wins a crate counts as a victory.
        if (_gameRules is not { IsTeams: true })
            App.PlayResultMusic(_battleRewardWindow.RankIndex < TankNetworkManager.PlacesWithChest);
        else if (_alliesScore != _enemiesScore)
            App.PlayResultMusic(_alliesScore > _enemiesScore);
        else
            App.PlayMenusMusic();
        _timeoutScreen.Show(_alliesScore, _enemiesScore, _gameRules is { IsTeams: true }, _networkManager.OfflineMode, _scoresWindow.Board);
    }

    public void SetScoreWindowLoot(int soft, int hard, int score, int gas)
    {
        if (App.UserProfile is not { League: { } league } player)
            return;
        var silver = soft * league.RewardDropSoft;
        _scoresWindow.SetLootValues(
            player.HasVip ? WithVip(silver) : silver, hard * league.RewardDropHard, score * league.RewardDropScore,
            gas * league.RewardDropGas);
    }

    public void SetEndGameReward(EndGameReward reward)
    {
        var league = App.UserProfile?.League;
        var silver = reward.SoftPacks * (league?.RewardDropSoft ?? 0);
        _battleRewardWindow.SetReward(reward with
        {
            SoftPacks = silver,
            SoftPacksPremium = WithVip(silver),
            HardPacks = reward.HardPacks * (league?.RewardDropHard ?? 0),
            GasPacks = reward.GasPacks * (league?.RewardDropGas ?? 0),
            ScorePacks = reward.ScorePacks * (league?.RewardDropScore ?? 0),
        });
        Analytics.TrackHideOrShowLeftShootButton(_gun.HasLeftButton);
    }

    /// <summary>Continues from the scores to the rewards; after a cup battle its run is shown first.</summary>
    public void ShowRewardWindow()
    {
        _timeoutScreen.Active = false;
        if (_cupBattle is { } battle)
        {
            _cupBattle = null;
            _tournamentFeedBack.Setup(battle.Tournament, battle.IsWon);
            return;
        }
        _battleAudio.PlayRewardSound();
        _battleRewardWindow.Show();
    }

    /// <summary>Sets the cup progress that is shown before the rewards.</summary>
    public void ShowTournamentFeedback(UniqueId tournamentId, bool victory) => _cupBattle = (tournamentId, victory);

    public void DisableCanvas()
    {
        _isDecided = true;
        _canvas.Enabled = _inputCanvas.Enabled = _energyCanvas.Enabled = false;
        _spectator.End();
        _powerUpPlacement.Active = false;
        HideBattleStatus();
    }

    /// <summary>Shows the interface again after the kill camera, without the controls.</summary>
    public void EnableCanvas()
    {
        _canvas.Enabled = _inputCanvas.Enabled = _energyCanvas.Enabled = true;
        HideGameTime();
        _clock.HideLives();
        _lifeBar.Active = _ammoSelector.Active = false;
        HideSightAim();
        HideShotButton();
        HideScopeButton();
        HideAmmoSelector();
    }

    [Unused]
    public void Hide()
    {
        HideBattleStatus();
        HideGameTime();
        HideSightAim();
        HideRespawnWindow();
        HideAllEnergyBars();
    }

    protected override void OnCreated()
    {
        _networkManager = App.NetworkManager;
        _networkManager.ClientState.StatusChanged += ClientStatusChanged;
        HideGameTime();
        UpdateTeamsScore(0, 0);
        App.PrepareBattleMusic();
        Host.Get<Display>().Used += SoundUsed;
        var player = _player = App.UserProfile;
        if (player != null)
        {
            player.PlayerLevelChanged += _battleRewardWindow.LeveledUp;
            player.RankChanged += _battleRewardWindow.RankedUp;
            StartRoutine(ShowLoadout());
        }
        var isTrained = player is { TutorialDone: true };
        _gun.TellsReload = player is { Stats.Battles: 0 };
        _ammoSelector.Active = isTrained && player!.UnlockedAmmo;
        _lifeBar.Active = isTrained;
        if (isTrained && player!.Stats.Battles == 0)
            _scope.ShowHintLater();
        if (_networkManager.Tournament is { } tournament)
            _waitingOnPlayersPanel.Show(tournament.Title, tournament.Thumbnail);
    }

    /// <summary>Shows the error at once when the battle starts without a connection.</summary>
    protected override void OnStart() => CheckErrorPopup(ClientState.StatusType.Connected, _networkManager.ClientState.Status, true);

    protected override void OnFrame()
    {
        ReadKeys();
        // These would be visible below the scoreboard and behind the buttons of the map.
        var isBehindScores = _scoresWindow is { IsOpen: true, IsClosing: false };
        _ammoSelector.Alpha = isBehindScores ? 0 : 1;
        _inputCanvas.Alpha = _lifeBar.Alpha = isBehindScores && _scoresWindow.IsBetweenLives ? 0 : 1;
        _battleDeck.Alpha = _powerUpPlacement.Active ? 0 : 1;
        _chat.Phrases.Floor = _scoresWindow.CoveredHeight;
    }

    protected override void OnDisabled() => LetGoOfMouse();

    protected override void OnDestroyed()
    {
        _networkManager.ClientState.StatusChanged -= ClientStatusChanged;
        // Otherwise the whole battle would stay in memory until the next one.
        if (_networkManager.GameHud == this)
            _networkManager.ForgetScene();
        Host.Get<Display>().Used -= SoundUsed;
        if (_player != null)
        {
            _player.PlayerLevelChanged -= _battleRewardWindow.LeveledUp;
            _player.RankChanged -= _battleRewardWindow.RankedUp;
        }
        PlayerWithdrewBattle = null;
    }

    private static int WithVip(int amount) => (int)MathF.Round(amount * App.UserProfileData.BattleRewardMultiplier);

    private void SetGameTime(bool time, bool buttons) =>
        (_clock.IsShown, _gameTimeScoreButton.Active, _chat.Button.Active) = (time, buttons, buttons && _chat.IsThere);

    /// <summary>Ends the reactions to keys and inactivity.</summary>
    private void StopPlaying() => _playing = _idle.Enabled = false;

    /// <summary>Opens cards and ammunition for a moment after the loading screen has disappeared.</summary>
    private IEnumerator ShowLoadout()
    {
        yield return null;
        yield return Wait.While(() => App.Instance.ShowLoadingIndicator);
        if (App.UserProfile is { ChestsTutorialDone: true })
            _battleDeck.AutoOpen(AutoOpenTime);
        if (_ammoSelector.ActiveInScene && _ammoSelector.Enabled && App.UserProfile is { AmmoTutorialDone: true })
            _ammoSelector.AutoOpen(AutoOpenTime);
    }

    /// <summary>Plays the click of each control except the fire button, whose sound is the shot.</summary>
    private void SoundUsed(Control control)
    {
        if (control is not FireButton)
            _battleAudio.PlayButtonPressed();
    }
}
