using System.Collections;
using Duskroll.Battle.Net;
using Duskroll.Players.Records;
using Duskroll.Ui;

namespace Duskroll.Battle.View.Hud;

/// <summary>Shows why the connection to the battle was lost, with a button to reconnect.</summary>
public sealed partial class GameErrorPopup : Window
{
    private const int MatchOverCode = 3;
    private const int TimedOutCode = 6;

    /// <summary>Seconds between questions to the account server whether the battle still runs.</summary>
    private const float AskTime = 5;

    private LastBattleStatus _battle = LastBattleStatus.Running;
    private double _nextQuestion;
    private bool _hasEnded;

    public Action? Reconnect { get; set; }

    public Action? Leave { get; set; }

    /// <summary>Game time at which the battle ends, as last known; reconnecting is pointless after it.</summary>
    public double BattleEnd { get; set; } = double.PositiveInfinity;

    public override void Show()
    {
        (_battle, _nextQuestion, _hasEnded) = (LastBattleStatus.Running, 0, false);
        base.Show();
    }

    public void Setup(ClientState state)
    {
        var isOver = state.Error.Code == MatchOverCode || _battle != LastBattleStatus.Running || Clock.Time >= BattleEnd;
        var reconnecting = state.Status == ClientState.StatusType.Reconnecting && !isOver;
        _reconnectButton.Active = state.CanReconnect && !isOver;
        _reconnectButton.Interactable = state.Status == ClientState.StatusType.Disconnected;
        _reconnectLoading.Active = reconnecting;
        _text.Active = !reconnecting;
        // Leaving only costs something while reconnecting is possible.
        _price.Active = state.CanReconnect && !isOver;
        _text.Text = state.Error.Code switch
        {
            _ when _battle == LastBattleStatus.Refunded => Texts.MatchOverFuelBack,
            TimedOutCode => Texts.ReconnectionTimedOut,
            _ => isOver ? Texts.MatchOver : Texts.Disconnected,
        };
    }

    /// <summary>Hides the reconnect button when the battle is over. For some seconds the room still has the result, so the game then
    /// reconnects once by itself.</summary>
    protected override void OnFrame()
    {
        if (_hasEnded
            || App.NetworkManager.ClientState is not { Status: ClientState.StatusType.Disconnected, CanReconnect: true } state)
            return;
        // Connecting would throw out who plays on another device now.
        if (Clock.Time >= BattleEnd || _battle != LastBattleStatus.Running)
        {
            _hasEnded = true;
            Setup(state);
            if (_battle != LastBattleStatus.Refunded && !App.UserKicked)
                App.NetworkManager.Reconnect();
        }
        else if (!App.UserKicked && Clock.UnscaledTime >= _nextQuestion)
        {
            _nextQuestion = double.PositiveInfinity;
            StartRoutine(AskForBattle());
        }
    }

    /// <summary>A room server that was restarted has lost the battle, and no room says so.</summary>
    private IEnumerator AskForBattle()
    {
        var battle = App.GetStatusOfThisBattle();
        yield return battle;
        _nextQuestion = Clock.UnscaledTime + AskTime;
        if (battle.IsFaulted || App.NetworkManager.ClientState is not { Status: not ClientState.StatusType.Connected } state)
            yield break;
        _battle = battle.Outcome;
        Setup(state);
    }
}
