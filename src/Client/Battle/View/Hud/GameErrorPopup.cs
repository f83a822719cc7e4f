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

    /// <summary>Minimum time in seconds between two attempts to fetch the result.</summary>
    private const float RetryTime = 1;

    private LastBattleStatus _battle = LastBattleStatus.Running;
    private double _nextQuestion;
    private double _nextAttempt;

    /// <summary>Game time until which the room has the result; null while the battle runs.</summary>
    private double? _roomClosing;

    public Action? Reconnect { get; set; }

    public Action? Leave { get; set; }

    /// <summary>Game time at which the battle ends, as last known.</summary>
    public double BattleEnd { get; set; } = double.PositiveInfinity;

    public override void Show()
    {
        (_battle, _nextQuestion, _nextAttempt, _roomClosing) = (LastBattleStatus.Running, 0, 0, null);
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

    /// <summary>Asks whether the battle still runs. After its end, the game reconnects by itself as long as the room has the
    /// result.</summary>
    protected override void OnFrame()
    {
        if (App.NetworkManager.ClientState is not { Status: ClientState.StatusType.Disconnected, CanReconnect: true } state)
            return;
        if (_roomClosing == null && (Clock.Time >= BattleEnd || _battle != LastBattleStatus.Running))
        {
            _roomClosing = Clock.Time + TankNetworkManager.SecondsForResult;
            Setup(state);
        }
        // Connecting would throw out who plays on another device now.
        if (App.UserKicked || _battle == LastBattleStatus.Refunded)
            return;
        if (_roomClosing is { } closing)
        {
            if (Clock.Time >= closing || Clock.Time < _nextAttempt)
                return;
            _nextAttempt = Clock.Time + RetryTime;
            App.NetworkManager.Reconnect();
        }
        else if (Clock.UnscaledTime >= _nextQuestion)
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
