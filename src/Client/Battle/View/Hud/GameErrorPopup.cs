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

    public void Setup(ClientState state)
    {
        var reconnecting = state.Status == ClientState.StatusType.Reconnecting;
        _reconnectButton.Active = state.CanReconnect;
        _reconnectButton.Interactable = state.Status == ClientState.StatusType.Disconnected;
        _reconnectLoading.Active = reconnecting;
        _text.Active = !reconnecting;
        _text.Text = state.Error.Code switch
        {
            TimedOutCode => Texts.ReconnectionTimedOut,
            MatchOverCode => Texts.MatchOver,
            _ => Texts.Disconnected,
        };
    }
}
