/*
 * Takes the player out of the battle and reacts when the connection is lost. A confirmed question
 * or the idle watch leads to GiveUp, which reports the match and calls LeaveGame; that stops play,
 * raises the event and goes through Exit to GoToMenus, where the network connection is left before
 * the screen changes. Status changes of the client end in CheckErrorPopup, whose window can
 * reconnect or call LeaveGame.
 */
using Duskroll.Battle.Net;
using Duskroll.Players;
using Duskroll.Tracking;

namespace Duskroll.Battle.View.Hud;

// Ways to leave a battle.
public sealed partial class GameHud
{
    /// <summary>Raised when the local player leaves the battle.</summary>
    public event Action? PlayerWithdrewBattle;

    public float LimitTime
    {
        get => _idle.LimitTime;
        set => _idle.LimitTime = value;
    }

    public void ShowEscapeGiveUp() => _giveUp.Ask("Escape");

    public void ShowGiveUp() => _giveUp.Ask("GiveUpButton");

    public void GiveUp()
    {
        // Reported before LeaveGame, while the context still describes the running match. Without
        // game rules there is no context and nothing is reported.
        if (GetMatchContext() is { } battle)
            Analytics.MatchGivenUp(_giveUp.Source, battle);
        LeaveGame();
    }

    public void LeaveGame()
    {
        StopPlaying();
        // Raised before Exit, so subscribers run before the network manager leaves.
        PlayerWithdrewBattle?.Invoke();
        Exit();
    }

    public void Exit()
    {
        // The respawn panel can redirect the exit to the currency store; otherwise it leads home.
        if (_scoresWindow.Respawn.LeadsToStore)
            ExitToHardCurrencyStore();
        else
            GoHome();
    }

    /// <summary>Starts the next battle after a return to the menus.</summary>
    public void FightAgain()
    {
        // Set before GoHome, because that already starts the change to the menus.
        App.StartsNextBattle = true;
        // Offline battles have no room that would set this.
        if (_networkManager is { OfflineMode: true, MatchInfo: { } match })
            App.LastFight = (_networkManager.GetPlayData(match.PlayDataId).Mode.UniqueId, null);
        GoHome();
    }

    public void ExitToSubscriptionStore() => GoToMenus(App.MenusScreen.SubscriptionStore);

    public void ExitToHardCurrencyStore() => GoToMenus(App.MenusScreen.HardCurrencyStore);

    [Unused]
    public void ExitTochestStore() => GoToMenus(App.MenusScreen.ChestStore);

    [Unused]
    public void ExitToPremiumStore() => GoToMenus(App.MenusScreen.PremiumStore);

    public void ExitToPiggyBankPopUp() => GoToMenus(App.MenusScreen.PiggyBank);

    public void ReconnectGame() => _networkManager.Reconnect();

    /// <summary>Closes the topmost panel, or asks whether to leave the battle.</summary>
    public void HandleEscapeButton()
    {
        // A missing profile counts as an unfinished tutorial here, so Escape does nothing then
        // either.
        if (App.UserProfile is not { TutorialDone: true } || !_playing)
            return;
        // The battle is won, and leaving it costs nothing.
        if (TutorialReward is { ActiveInScene: true } reward)
            reward.Collect();
        else if (_powerUpPlacement.Active)
            _powerUpPlacement.Active = false;
        else if (_chat.Phrases.IsOpen)
            ChatButtonPressed();
        else if (_giveUp.IsOpen)
            _giveUp.Hide();
        else if (_scoresWindow is { IsOpen: true, IsBetweenLives: false })
            ToggleBattleStatus();
        else if (_input.ScopeActive)
            _input.DeactivateScope();
        else
            ShowEscapeGiveUp();
    }

    /// <summary>
    /// The tournament is read while the argument is evaluated, thus before GoToMenus calls Leave.
    /// </summary>
    private void GoHome() =>
        GoToMenus(_networkManager.Tournament == null ? App.MenusScreen.Garage : App.MenusScreen.TournamentScreen);

    private void GoToMenus(App.MenusScreen screen)
    {
        _networkManager.Leave();
        // A profile with an empty id can't enter the menus; a null profile doesn't match and goes
        // on to them.
        if (App.UserProfile is { } player && player.Id == UniqueId.Empty)
            App.GoToConnectionRequired();
        else
            App.GoToMenus(screen, false);
    }

    /// <summary>
    /// Opens the window only on the step away from Connected. A later change, such as from
    /// Reconnecting to Disconnected, just refreshes its content.
    /// </summary>
    private void CheckErrorPopup(ClientState.StatusType previous, ClientState.StatusType current, bool canShowError)
    {
        if (current == ClientState.StatusType.Connected)
        {
            _errorPopup.Dismiss();
        }
        else if (previous == ClientState.StatusType.Connected && canShowError)
        {
            // No second sound when the window is already open.
            if (!_errorPopup.Active)
                _battleAudio.PlayPopUpOpen();
            _giveUp.Hide();
            _errorPopup.BattleEnd = _matchEnd;
            _errorPopup.Show();
        }
        // Has to follow Show, which resets the battle status that Setup reads, and the new
        // BattleEnd, which it compares with the clock.
        _errorPopup.Setup(_networkManager.ClientState);
    }

    private void ClientStatusChanged(ClientState.StatusType previous, ClientState.StatusType current) =>
        CheckErrorPopup(previous, current, _playing);

    /// <summary>
    /// Null until the game rules are known; callers have to expect that.
    /// </summary>
    private MatchContext? GetMatchContext() => _gameRules == null ? null : new(
        _playing, LocalPlayerTank, _networkManager.MatchInfo, _gameRules.Mode, CurrentTime, _networkManager.PartyMembers,
        _networkManager.Tournament);
}
