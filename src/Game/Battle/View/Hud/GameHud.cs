/*
 * Runs the battle overlay: the match sets rules, clock, scores and rewards through the public
 * methods, and OnFrame refreshes what changes constantly. OnCreated subscribes to connection,
 * profile and control events, and OnDestroyed takes them back. Until SetGameRules has been called
 * _gameRules is null, and much of the code tests for that. At the end DisableCanvas and
 * EnableCanvas frame the replay of the last shot, ShowTimeOut freezes the result, and
 * ShowRewardWindow leads on to the rewards.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Social.Legions;
using Duskroll.Tracking;

namespace Duskroll.Battle.View.Hud;

/// What lies over a battle: the clock, the scores, the player's own state, what happens around, and the controls. The
/// match and the player's tank drive it through its operations.
public sealed partial class GameHud : Component, IGameHud
{
    /// Seconds before the end at which the last music begins, and the clock warns.
    private const int EndSongTime = 12;
    private const int AlertTime = 10;

    private const int HistoryStep = 30;
    private const int GoodPing = 200;
    private const int FairPing = 400;

    /// <summary>
    /// Created once and handed to the minimap and other widgets in Build, so change its contents
    /// and keep the object.
    /// </summary>
    private readonly Dictionary<short, EnergyBar> _energyBars = [];
    private readonly List<PowerUpMinimapIcon.PowerUpMinimapIconData> _minimapIcons = [];
    private TankNetworkManager _networkManager = null!;
    private GameRulesInfo? _gameRules;
    private bool _playing = true;
    private GameTeam _localPlayerTeam;
    /// <summary>
    /// Stays -1 until the local player is known; LocalPlayerTank looks the tank up by this id.
    /// </summary>
    private short _localPlayerId = -1;
    private int _alliesScore;
    private int _enemiesScore;
    private bool _playedEndSong;
    private int _lastHistoryTimeSent;
    /// <summary>
    /// Seconds left on the clock, not seconds played. Before the start it is larger than the length
    /// of the match.
    /// </summary>
    private int _currentMatchTime;
    private ClientState _clientState = null!;
    /// <summary>
    /// The profile subscribed to in OnCreated. It is kept so that OnDestroyed unsubscribes from the
    /// same object even if App.UserProfile has changed since.
    /// </summary>
    private LocalProfile? _player;
    /// <summary>
    /// A cup result waiting to be shown; ShowRewardWindow takes it out.
    /// </summary>
    private (UniqueId Tournament, bool IsWon)? _cupBattle;

    public GameRulesInfo? GameRules => _gameRules;

    /// Seconds played.
    public int CurrentTime => (_gameRules?.TimeSeconds ?? 0) - _currentMatchTime;

    public short LocalPlayerId => _localPlayerId;

    public IReadOnlyDictionary<short, EnergyBar> EnergyBars => _energyBars;

    public IReadOnlyList<PowerUpMinimapIcon.PowerUpMinimapIconData> MinimapIcons => _minimapIcons;

    public BattleAudio Audio => _battleAudio;

    /// After the bars over the tanks have found their places.
    public override AfterFramePlace AfterFramePlace => AfterFramePlace.Meshes;

    public TankController? LocalPlayerTank => _networkManager.TankControllerFromId(_localPlayerId);

    public void SetGameRules(GameRulesInfo rules)
    {
        _teamScorePanel.Active = rules.IsTeams;
        _scoresWindow.Init();
        _gameRules = rules;
        _flagsPanel.Active = rules.Mode == GameMode.CaptureTheFlag;
        _alivePanel.Active = rules.Mode == GameMode.LastManStanding;
        _teamAliveText.Active = rules.Mode == GameMode.HardcoreDeathMatch;
        // Some modes have something of their own right below the clock.
        _clockNotes.Position = new(0, _flagsPanel.Active || _alivePanel.Active || _teamAliveText.Active ? -66 : -20);
        // Keeps the accolades 160 below the notes: at -226 if the mode shows something under the
        // clock, otherwise at -180.
        _accoladesManager.Position = _clockNotes.Position - new Vector2(0, 160);
        if (rules.Mode != GameMode.CaptureTheFlag)
            return;
        // Both flags start at home, so the carried pictures that share their places are hidden.
        _localTeamFlag.Active = _enemyTeamFlag.Active = true;
        _localTeamEnemyFlag.Active = _enemyTeamLocalFlag.Active = false;
    }

    public void SetUpWaitingPanel(ModeData mode)
    {
        // A tournament wins over the clan war flag, so exactly one of the two panels is shown.
        var isWar = mode is { Tournament: null, ClanWarSyncBattle: true };
        (_tournamentWaitingPanel.Active, _clanWarSyncBattleWaitingPanel.Active) = (!isWar, isWar);
        if (isWar)
        {
            if (App.ClanWar is { } war)
                (_clanName.Text, _opponentName.Text) = (war.clanName ?? "", war.opponentName ?? "");
            return;
        }
        _tournamentTitle.Text = mode.Tournament?.Title ?? mode.Title;
        // Without a thumbnail the player's rank stands in, and if there is none either, the icon
        // is hidden.
        _tournamentIcon.Picture = mode.Tournament?.Thumbnail ?? App.UserProfile?.Rank.Sprite;
        _tournamentIcon.Active = _tournamentIcon.Picture != null;
        _tournamentTip.Text = mode.Tournament == null ? mode.Goal : Texts.TournamentTip;
    }

    /// The allies' score stands first, whatever their team is called.
    public void UpdateTeamsScore(int teamA, int teamB)
    {
        (_alliesScore, _enemiesScore) = _localPlayerTeam == GameTeam.B ? (teamB, teamA) : (teamA, teamB);
        (_teamAScore.Number, _teamBScore.Number) = (_alliesScore, _enemiesScore);
        // Passes on the texts of the two labels, so they have to be given their new numbers first.
        // For a player of team B, a score of 3 to 5 arrives here as 5 and 3.
        _scoresWindow.UpdateTeamsScore(_teamAScore.Text, _teamBScore.Text);
    }

    public void ShowGameTime() => SetGameTime(true, true);

    public void ShowGameTimeOnly() => SetGameTime(true, false);

    public void HideGameTime() => SetGameTime(false, false);

    public void UpdateGameTime(int time)
    {
        // Without rules the length counts as endless, so the match never seems to be waiting.
        var length = _gameRules?.TimeSeconds ?? int.MaxValue;
        // The clock runs down through the waiting time into the match: with a length of 300, a
        // time of 305 means that it starts in 5 seconds.
        var waiting = time > length;
        (_hudPanel.Active, _waitingOnPlayersPanel.Active) = (!waiting, waiting);
        if (waiting)
            _startsIn.Text = Texts.StartsIn.GetLocalized($"{time - length}");
        _currentMatchTime = time;
        // Hours are dropped: 3725 seconds appear as 02:05.
        _gameTime.Text = $"{time / 60 % 60:d2}:{time % 60:d2}";
        // The flash comes from 10 down to 1. Zero is left out, so the final tick doesn't flash.
        if (time % 3600 is >= 1 and <= AlertTime && !_isDecided)
            _hitEffect.Warn();
        // The condition holds on each later tick as well, so the flag keeps the music from
        // starting again.
        if (!_playedEndSong && time <= EndSongTime)
        {
            _playedEndSong = true;
            App.PlayBattleOutroMusic();
        }
        if (time <= AlertTime && !_isDecided)
        {
            _gameTimeAlertLabel.Active = true;
            _gameTimeAlert.Number = time;
            _gameTimeAnimator.Play(_gameTimeAnimation);
        }
        // With a length of 300, reports go out at 270, 240 and so on down to 0. The start itself
        // is left out, and the remembered time keeps a repeated tick from reporting twice.
        if (_gameRules != null && time % HistoryStep == 0 && time != length && time != _lastHistoryTimeSent)
        {
            _lastHistoryTimeSent = time;
            ReportHistory(length, time);
        }
    }

    public void SetPing(int milliseconds)
    {
        // The icon is hidden until the first measurement arrives.
        _networkStatus.Active = true;
        _pingText.Number = milliseconds;
        // Both limits are inclusive: 200 is still green, 201 to 400 yellow, and 401 red.
        _networkStatus.Color = _pingText.Color = milliseconds <= GoodPing ? new(0, 1, 0) : milliseconds <= FairPing ? new(1, 0.92f, 0.016f) : new(1, 0, 0);
    }

    public void ShowTimeOut()
    {
        _input.DeactivateScope();
        _input.Enabled = false;
        // However little energy is left, nobody is in danger any more.
        _battleAudio.Player = null;
        foreach (var item in _disableOnEndGame)
            item.Active = false;
        _scoresWindow.Active = false;
        _scoresWindow.TimedOut = true;
        _giveUp?.Hide();
        if (LocalPlayerTank is { UserProfile: { } player })
        {
            _battleRewardWindow.Init(player.Stats);
            var play = _networkManager.MatchInfo is { } match ? _networkManager.GetPlayData(match.PlayDataId) : null;
            // The map's name comes from the network manager if it has a map, otherwise from the
            // play data, and is empty if neither knows it.
            _battleRewardWindow.SetOutcome(_alliesScore, _enemiesScore, _gameRules is { IsTeams: true }, play?.Mode.Title ?? "", (_networkManager.Map ?? play?.MapSceneData)?.Name ?? "");
        }
        // Sets the clock to zero, so that CurrentTime gives the full length of the match.
        UpdateGameTime(0);
        // From here on the escape key, the idle check and the error popup for a lost connection do
        // nothing.
        _playing = false;
        StopSpectating();
        // A draw, or a battle without teams, gets no result music.
        if (_gameRules is { IsTeams: true } && _alliesScore != _enemiesScore)
            App.PlayResultMusic(_alliesScore > _enemiesScore);
        _timeoutScreen.Show(_alliesScore, _enemiesScore, _gameRules is { IsTeams: true }, _networkManager.OfflineMode, _scoresWindow.Board);
    }

    public void SetScoreWindowLoot(int soft, int hard, int score, int gas)
    {
        if (App.UserProfile is not { League: { } league } player)
            return;
        // Loot is counted in packs, and the league says what a pack is worth: 3 packs at 50 make
        // 150. The VIP bonus applies to silver only.
        var silver = soft * league.RewardDropSoft;
        _scoresWindow.SetLootValues(
            player.HasVip ? WithVip(silver) : silver, hard * league.RewardDropHard, score * league.RewardDropScore, gas * league.RewardDropGas);
    }

    public void SetEndGameReward(EndGameReward reward)
    {
        // Without a league the factors are 0, so the results show zeros instead of failing.
        var league = App.UserProfile?.League;
        var silver = reward.SoftPacks * (league?.RewardDropSoft ?? 0);
        // Both silver amounts are passed on, the plain one and the one with the VIP bonus, whether
        // or not the player has VIP.
        _battleRewardWindow.SetReward(reward with
        {
            SoftPacks = silver,
            SoftPacksPremium = WithVip(silver),
            HardPacks = reward.HardPacks * (league?.RewardDropHard ?? 0),
            GasPacks = reward.GasPacks * (league?.RewardDropGas ?? 0),
            ScorePacks = reward.ScorePacks * (league?.RewardDropScore ?? 0),
        });
        Analytics.TrackHideOrShowLeftShootButton(_shotButtonLeft.Active);
    }

    /// On from the result to what it brought.
    public void ShowRewardWindow()
    {
        _timeoutScreen.Active = false;
        if (_cupBattle is { } battle)
        {
            // Cleared before the feedback opens. Closing it calls this method again, and the
            // feedback would otherwise come back each time.
            _cupBattle = null;
            _tournamentFeedBack.Setup(battle.Tournament, battle.IsWon);
            return;
        }
        _battleAudio.PlayRewardSound();
        _battleRewardWindow.Show();
    }

    /// Comes before the results.
    public void ShowTournamentFeedback(UniqueId tournamentId, bool victory) => _cupBattle = (tournamentId, victory);

    public void DisableCanvas()
    {
        // Stays set for the rest of the battle. It keeps the spectate window shut and the clock
        // from warning, even after EnableCanvas.
        _isDecided = true;
        // Switches the canvases off as a whole, so the widgets in them keep their own Active state
        // for EnableCanvas.
        _canvas.Enabled = _inputCanvas.Enabled = _energyCanvas.Enabled = false;
        StopSpectating();
        HideBattleStatus();
    }

    /// After the last shot was shown once more, only the result is left to come.
    public void EnableCanvas()
    {
        _canvas.Enabled = _inputCanvas.Enabled = _energyCanvas.Enabled = true;
        // Turning the canvases on would bring back whatever was active before the replay, so the
        // clock and the controls are hidden one by one.
        HideGameTime();
        (_alivePanel.Active, _lifeBar.Active, _ammoSelector.Active) = (false, false, false);
        HideSightAim();
        HideShotButton();
        HideScopeButton();
        HideAmmoSelector();
    }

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
        _clientState = _networkManager.ClientState;
        _clientState.StatusChanged += ClientStatusChanged;
        _clientState.StatusChanged += ClientStatusAnalytics;
        _onHookTime = Host.Random.Range(ShortestIdleTime, LongestIdleTime);
        HideGameTime();
        // The player's team isn't needed for this first call, as 0 to 0 reads the same from both
        // sides.
        UpdateTeamsScore(0, 0);
        App.PrepareBattleMusic();
        Host.Get<Display>().Used += SoundUsed;
        var player = _player = App.UserProfile;
        if (player != null)
        {
            player.PlayerLevelChanged += _battleRewardWindow.LeveledUp;
            player.RankChanged += _battleRewardWindow.RankedUp;
            _shouldShowReloadWarning = player.Stats.Battles == 0;
            StartRoutine(CheckLoadingCompleted());
        }
        // The pattern also fails without a profile, so the selector and the life bar are then
        // hidden.
        _ammoSelector.Active = player is { TutorialDone: true, UnlockedAmmo: true };
        _lifeBar.Active = player is { TutorialDone: true };
        // Meant for the first battle after the tutorial, hence both conditions.
        if (player is { TutorialDone: true, Stats.Battles: 0 })
            StartRoutine(StartScopeTutorial());
        if (_networkManager.Tournament is { } tournament)
            (_tournamentTitle.Text, _tournamentIcon.Picture, _tournamentIcon.Active) = (tournament.Title, tournament.Thumbnail, true);
    }

    /// A battle that opens without its connection says so at once.
    protected override void OnStart() => CheckErrorPopup(ClientState.StatusType.Connected, _clientState.Status, true);

    protected override void OnFrame()
    {
        ReadKeys();
        UpdateEnergyTrail();
        CheckIdlePlayer();
        SortEnergyBars();
        CoolChatDown();
        // They would look out below the scores and behind the buttons of the map.
        _ammoSelector.Alpha = _scoresWindow is { IsOpen: true, IsClosing: false } ? 0 : 1;
        // Only the alpha changes, because Active is set by other methods, such as SpectateGame,
        // and would be overwritten here in each frame.
        _battleDeck.Alpha = _powerUpPlacement.Active ? 0 : 1;
        if (_gameRules == null)
            return;
        UpdateRecoverTip();
        if (_gameRules.Mode == GameMode.LastManStanding)
            _aliveText.Number = CountAlive();
    }

    protected override void OnAfterFrame() => KeepBarsApart();

    protected override void OnDisabled() => LetGoOfMouse();

    protected override void OnDestroyed()
    {
        StopSpectating();
        // The popup isn't part of the tree made in Build, so it has to be destroyed separately.
        _giveUp?.PopUp.Destroy();
        _networkManager.ReceivedMessageEvent -= NewInGameMessage;
        _clientState.StatusChanged -= ClientStatusChanged;
        _clientState.StatusChanged -= ClientStatusAnalytics;
        Host.Get<Display>().Used -= SoundUsed;
        if (_player != null)
        {
            _player.PlayerLevelChanged -= _battleRewardWindow.LeveledUp;
            _player.RankChanged -= _battleRewardWindow.RankedUp;
        }
        PlayerWithdrewBattle = null;
    }

    /// <summary>
    /// Halves are rounded to the even neighbour: with a factor of 1.5, 3 becomes 4 and 5 becomes 8.
    /// </summary>
    private static int WithVip(int amount) => (int)MathF.Round(amount * App.UserProfileData.BattleRewardMultiplier);

    /// <summary>
    /// The chat button needs a chat as well, so it can stay hidden while the scores button shows.
    /// </summary>
    private void SetGameTime(bool time, bool buttons) =>
        (_gameTimePanel.Active, _gameTimeScoreButton.Active, _gameTimeChatButton.Active) = (time, buttons, buttons && _inGameChat != null);

    private int CountAlive()
    {
        var alive = 0;
        // A tank may be destroyed while it is still listed, so its existence is tested before its
        // state.
        foreach (var tank in _networkManager.SpawnedOnClient)
            alive += tank.Exists() && tank.IsAlive ? 1 : 0;
        return alive;
    }

    private void ReportHistory(int length, int time)
    {
        // Without a tank this step is left out for good, as the caller has already noted its time.
        if (LocalPlayerTank is not { } tank)
            return;
        var (teamA, others) = (0, 0);
        foreach (var each in _networkManager.SpawnedOnClient)
        {
            // Whoever isn't in team A is counted among the others, which includes tanks without a
            // team.
            if (each.Team == GameTeam.A)
                teamA++;
            else
                others++;
        }
        // The step counts from the start of the match: with a length of 300 and 240 left, it is 2.
        Analytics.MatchHistory(
            _gameRules is { IsTeams: true }, teamA, others, tank, _networkManager.MatchInfo, (length - time) / HistoryStep,
            _networkManager.PartyMembers, _networkManager.AccountlessBots, _networkManager.Tournament);
    }

    /// Every control of the overlay is heard, but for the trigger: that is the gun's.
    private void SoundUsed(Control control)
    {
        if (control is not FireButton)
            _battleAudio.PlayButtonPressed();
    }
}
