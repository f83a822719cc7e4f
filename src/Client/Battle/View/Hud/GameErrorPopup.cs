using Duskroll.Battle.Net;
using Duskroll.Ui;

namespace Duskroll.Battle.View.Hud;

/// <summary>Shows why the connection to the battle was lost, with a button to reconnect.</summary>
public sealed partial class GameErrorPopup : Window
{
    private const int MatchOverCode = 3;
    private const int TimedOutCode = 6;

    public Action? Reconnect { get; set; }

    public Action? Leave { get; set; }

    /// <summary>Game time at which the battle ends, as last known; reconnecting is pointless after it.</summary>
    public double BattleEnd { get; set; } = double.PositiveInfinity;

    public void Setup(ClientState state)
    {
        var reconnecting = state.Status == ClientState.StatusType.Reconnecting;
        var isOver = state.Error.Code == MatchOverCode || Clock.Time >= BattleEnd;
        _reconnectButton.Active = state.CanReconnect && !isOver;
        _reconnectButton.Interactable = state.Status == ClientState.StatusType.Disconnected;
        _reconnectLoading.Active = reconnecting;
        _text.Active = !reconnecting;
        // Leaving only costs something while reconnecting is possible.
        _price.Active = state.CanReconnect && !isOver;
        _text.Text = state.Error.Code switch
        {
            TimedOutCode => Texts.ReconnectionTimedOut,
            _ => isOver ? Texts.MatchOver : Texts.Disconnected,
        };
    }

    /// <summary>Hides the reconnect button when the battle's time is up. An attempt that is already running gets its answer from the
    /// server.</summary>
    protected override void OnFrame()
    {
        if (_reconnectButton.Active && Clock.Time >= BattleEnd
            && App.NetworkManager.ClientState is { Status: ClientState.StatusType.Disconnected } state)
            Setup(state);
    }
}
