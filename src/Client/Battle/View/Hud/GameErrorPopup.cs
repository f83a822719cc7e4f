using Duskroll.Battle.Net;
using Duskroll.Ui;

namespace Duskroll.Battle.View.Hud;

/// <summary>Tells why the battle's connection is down, and offers to bring it back.</summary>
public sealed partial class GameErrorPopup : Window
{
    private const int MatchOverCode = 3;
    private const int TimedOutCode = 6;

    public Action? Reconnect { get; set; }

    public Action? Leave { get; set; }

    /// <summary>When the battle's time is up, as it was last known: then there is nothing to come back to.</summary>
    public double BattleEnd { get; set; } = double.PositiveInfinity;

    public void Setup(ClientState state)
    {
        var reconnecting = state.Status == ClientState.StatusType.Reconnecting;
        var isOver = state.Error.Code == MatchOverCode || Clock.Time >= BattleEnd;
        _reconnectButton.Active = state.CanReconnect && !isOver;
        _reconnectButton.Interactable = state.Status == ClientState.StatusType.Disconnected;
        _reconnectLoading.Active = reconnecting;
        _text.Active = !reconnecting;
        // Only who can come back has anything to lose by leaving.
        _price.Active = state.CanReconnect && !isOver;
        _text.Text = state.Error.Code switch
        {
            TimedOutCode => Texts.ReconnectionTimedOut,
            _ => isOver ? Texts.MatchOver : Texts.Disconnected,
        };
    }

    /// <summary>Who is on his way back hears from the room whether he is in time.</summary>
    protected override void OnFrame()
    {
        if (_reconnectButton.Active && Clock.Time >= BattleEnd
            && App.NetworkManager.ClientState is { Status: ClientState.StatusType.Disconnected } state)
            Setup(state);
    }
}
