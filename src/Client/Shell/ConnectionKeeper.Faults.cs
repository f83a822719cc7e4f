using System.Text.Json.Nodes;
using Duskroll.Battle.Net;
using Duskroll.Battle.View.Hud;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Tracking;
using Duskroll.Ui;

namespace Duskroll.Shell;

// What happens when the line breaks, the profile is no longer the server's, or the server puts the player out.
public sealed partial class ConnectionKeeper
{
    private const float ProcessingTime = 1;

    private DateTime StartByCalendar => Clock.UtcNow - Clock.SinceStart;

    /// <summary>The one way to a fresh profile. In a battle it only lets go of the account server: the battle goes on, and the way back
    /// to the menus leads here again.</summary>
    public void Resync()
    {
        if (App.State == App.AppState.Battle)
            Client.Disconnect();
        // A loop that runs fetches everything anyway, if need be once more.
        else if (_isConnecting)
            _isOutdated = true;
        // Who was put out comes back by his own wish.
        else if (!IsKicked && Screens.Connecting == 0)
        {
            // What ran meanwhile may never tell its end.
            Processing.Current.Hide(App.CommonLocalizedTexts.ProccessingKeys.Processing, ProcessingTime);
            this.StartTask(ClientConnectTask()).OnFinished(static task => task.Dispose());
        }
    }

    /// <summary>What the player asks for on the screen that told him he was put out.</summary>
    public void TryReconnectAfterKick()
    {
        if (App.State != App.AppState.Battle)
        {
            Screens.Kicked = false;
            Resync();
        }
        else if (Host.Scenes.Find<GameHud>() is { } hud)
        {
            Screens.Kicked = false;
            hud.Exit();
        }
    }

    protected override void OnCreated()
    {
        _start = StartByCalendar;
        Client.EventServerDisconnected += OnServerDisconnectedEvent;
        Client.ProfileUpdateFailed += OnProfileUpdateFailed;
        Client.EventPushReceived += OnServerPushReceived;
        App.MenusLoaded += static _ =>
        {
            if (App.UserProfile is { EditUserTutorialDone: false })
                Analytics.EnterMainMenuFirstTime();
        };
    }

    protected override void OnFrame()
    {
        // Somebody set the machine's clock, or it slept: what the server told goes by another one.
        if ((StartByCalendar - _start).Duration() <= _toTheMinute || App.State == App.AppState.Battle)
            return;
        _start = StartByCalendar;
        _isTimeOutdated = _isConnecting;
        if (IsConnected)
            Resync();
    }

    private void OnProfileUpdateFailed()
    {
        Log.Warning("The server refused a change: its profile counts");
        Resync();
    }

    private void OnServerDisconnectedEvent(DisconnectReason reason, JsonObject? data)
    {
        if (reason == DisconnectReason.Kicked)
        {
            if (App.State == App.AppState.Battle)
                App.NetworkManager.StopClient();
            Client.Disconnect();
            KickPlayer(data);
        }
        else
        {
            Resync();
        }
    }

    private void KickPlayer(JsonObject? data)
    {
        if (data?["reason"] is not JsonValue value || !value.TryGetValue<string>(out var reason))
        {
            Log.Warning("The server didn't tell why it put the player out");
            reason = "";
        }
        Screens.ShowKick(reason == "account share" ? App.KickReason.MultipleConnection : App.KickReason.Kick);
    }
}
