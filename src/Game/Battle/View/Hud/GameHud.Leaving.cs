/*
 * Handles leaving a battle and the loss of its connection. The question put by the close button or
 * the escape key leads to GiveUp, then LeaveGame, Exit and GoToMenus, which drops the connection
 * before it changes the screen. The exits from the result windows start at Exit or GoToMenus and
 * so don't raise PlayerWithdrewBattle. OnCreated subscribes the two status handlers, and OnFrame
 * runs the idle check. The flag _playing ties it together: once it is false, a lost connection is
 * no longer treated as an error.
 */
using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Tracking;
using Duskroll.Ui;

namespace Duskroll.Battle.View.Hud;

// The ways out of a battle: by the player's wish, for standing still, or because the connection is gone.
public sealed partial class GameHud
{
    /// Nobody can tell the exact second: it is drawn for each battle.
    private const int ShortestIdleTime = 40;
    private const int LongestIdleTime = 60;

    /// <summary>
    /// Built at the first question and used again afterwards; OnDestroyed destroys it.
    /// </summary>
    private IPopUpBuilder? _giveUp;
    private string _giveUpSource = "";
    /// <summary>
    /// Drawn once in OnCreated and used twice: with 50, the warning comes after 50 idle seconds and
    /// the exit after 50 more.
    /// </summary>
    private float _onHookTime;
    private float _lastLimitTime;
    /// <summary>
    /// Cleared when the idle exit is carried out, so that it happens once.
    /// </summary>
    private bool _canForceExit = true;
    private int _warningLevel;

    /// The local player left the battle.
    public event Action? PlayerWithdrewBattle;

    /// <summary>
    /// Idle seconds so far. CheckIdlePlayer adds to it, and a lower value set from outside means
    /// that the player did something.
    /// </summary>
    public float LimitTime { get; set; }

    public void ShowEscapeGiveUp() => AskToGiveUp("Escape");

    public void ShowGiveUp() => AskToGiveUp("GiveUpButton");

    public void GiveUp()
    {
        // Reported before LeaveGame, because the context records _playing, which LeaveGame clears.
        // Without rules there is no context to build.
        if (_gameRules != null)
            Analytics.MatchGivenUp(_giveUpSource, GetMatchContext());
        LeaveGame();
    }

    public void LeaveGame()
    {
        // Cleared before the connection is dropped, otherwise the change of status would open the
        // error popup and be reported as a lost connection.
        _playing = false;
        PlayerWithdrewBattle?.Invoke();
        Exit();
    }

    public void Exit() => GoToMenus(_networkManager.Tournament == null ? App.MenusScreen.Garage : App.MenusScreen.TournamentScreen);

    /// Goes on with the next battle; the garage is only on the way.
    public void FightAgain()
    {
        App.GoesOnFighting = true;
        Exit();
    }

    public void ExitToSubscriptionStore() => GoToMenus(App.MenusScreen.SubscriptionStore);

    public void ExitToHardCurrencyStore() => GoToMenus(App.MenusScreen.HardCurrencyStore);

    public void ExitTochestStore() => GoToMenus(App.MenusScreen.ChestStore);

    public void ExitToPremiumStore() => GoToMenus(App.MenusScreen.PremiumStore);

    public void ExitToPiggyBankPopUp() => GoToMenus(App.MenusScreen.PiggyBank);

    public void ReconnectGame() => _networkManager.Reconnect();

    /// Closes what is open, or asks whether to leave.
    public void HandleEscapeButton()
    {
        if (App.UserProfile is not { TutorialDone: true } || !_playing)
            return;
        // One press closes one thing, the first that is found open. The scores between two lives
        // are passed over, as they can't be closed this way.
        if (_powerUpPlacement.Active)
            _powerUpPlacement.Active = false;
        else if (_chatPanelWindow.IsOpen)
            ChatButtonPressed();
        else if (_giveUp is { PopUp.ActiveInScene: true })
            _giveUp.Hide();
        else if (_scoresWindow is { IsOpen: true, IsBetweenLives: false })
            ToggleBattleStatus();
        else if (_input.ScopeActive)
            _input.DeactivateScope();
        else
            ShowEscapeGiveUp();
    }

    /// An interrupted battle is remembered in case the game never comes back.
    protected override void OnPaused()
    {
        if (_gameRules != null)
            Analytics.MatchInterrupted("ApplicationPause", GetMatchContext());
    }

    protected override void OnResumed() => Analytics.ClearMatchInterrupted();

    protected override void OnFocus(bool focused)
    {
        if (focused)
            Analytics.ClearMatchInterrupted();
    }

    private void AskToGiveUp(string source)
    {
        _giveUpSource = source;
        // What it costs changes in the course of a battle.
        var message = HandleLeaveGameMessage.GetMessage(_networkManager);
        _giveUp ??= PopUp.Build().WithChoice(Texts.Attention, message, Ui.Texts.Stay, Ui.Texts.Leave, GiveUp);
        // Set again on each call, since a popup that is reused would still show the first message.
        _giveUp.WithContent(message);
        _giveUp.Show();
    }

    private void GoToMenus(App.MenusScreen screen)
    {
        _networkManager.Leave();
        // A profile with an empty id can't go to the requested screen; no profile at all takes the
        // ordinary way.
        if (App.UserProfile is { } player && player.Id == UniqueId.Empty)
            App.GoToConnectionRequired();
        else
            App.GoToMenus(screen, false);
    }

    private void CheckErrorPopup(ClientState.StatusType previous, ClientState.StatusType current, bool canShowError)
    {
        if (current == ClientState.StatusType.Connected)
        {
            _errorPopup.Dismiss();
        }
        else if (previous == ClientState.StatusType.Connected && canShowError)
        {
            if (!_errorPopup.Active)
                _battleAudio.PlayPopUpOpen();
            _giveUp?.Hide();
            _errorPopup.Show();
        }
        // Runs in every case, so an open popup follows a change such as Disconnected to
        // Reconnecting, which doesn't open it by itself.
        _errorPopup.Setup(_clientState);
    }

    private void ClientStatusChanged(ClientState.StatusType previous, ClientState.StatusType current) => CheckErrorPopup(previous, current, _playing);

    private void ClientStatusAnalytics(ClientState.StatusType previous, ClientState.StatusType current)
    {
        if (_gameRules == null)
            return;
        if (previous == ClientState.StatusType.Connected && current == ClientState.StatusType.Disconnected && _playing)
            Analytics.MatchDisconnected(_clientState.Error, App.UserKicked ? "Kicked" : "ConnectionLost", GetMatchContext());
        else if (previous == ClientState.StatusType.Reconnecting && current == ClientState.StatusType.Connected)
            Analytics.MatchReconnected("ConnectionRestored", GetMatchContext());
    }

    /// <summary>
    /// Callers have to check _gameRules first; it is dereferenced here without a test.
    /// </summary>
    private MatchContext GetMatchContext() => new(
        _playing, LocalPlayerTank, _networkManager.MatchInfo, _gameRules!.Mode, CurrentTime, _networkManager.PartyMembers, _networkManager.Tournament);

    /// Warns who stands still for too long, and then takes them out of a team's battle.
    private void CheckIdlePlayer()
    {
        if (LocalPlayerTank is { IsAlive: true } && _clientState.Status == ClientState.StatusType.Connected)
            LimitTime += Clock.Delta;
        // Whoever does something begins anew.
        if (LimitTime < _lastLimitTime)
            _idleWarning.Active = false;
        _lastLimitTime = LimitTime;
        if (LimitTime < _onHookTime || !_canForceExit || !_playing)
            return;
        // In other modes, or without rules, the player is neither warned on screen nor removed;
        // only the analytics are sent.
        var inTeam = _gameRules?.Mode is GameMode.DeathMatch or GameMode.Conquest;
        if (_warningLevel == 0)
        {
            _idleWarning.Active = inTeam;
            // Both times go back to 0 together. If _lastLimitTime kept its 50, the next frame
            // would see a smaller LimitTime, take it for activity and hide the warning at once.
            Analytics.OnHookWarnAndExit(inTeam ? "Group_Warn" : "Single_Warn");
            (LimitTime, _lastLimitTime, _warningLevel) = (0, 0, 1);
            return;
        }
        _canForceExit = false;
        if (inTeam)
        {
            GiveUp();
            if (App.UserProfile is LocalProfile player)
                player.IsOnHook = true;
        }
        Analytics.OnHookWarnAndExit(inTeam ? "Group_Exit" : "Single_Exit");
    }
}
