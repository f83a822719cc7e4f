using System.Collections;
using System.Text.Json.Nodes;
using Duskroll.Battle.Net;
using Duskroll.Battle.View.Hud;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Tracking;
using Duskroll.Ui;

namespace Duskroll.Shell;

// Handles lost connections, outdated profiles and kicks.
public sealed partial class ConnectionKeeper
{
    private const float ProcessingTime = 1;

    private DateTime StartByCalendar => Clock.UtcNow - Clock.SinceStart;

    /// <summary>Connects again for a fresh profile. During a battle it only disconnects from the account server; the return to the menus
    /// calls it again.</summary>
    public void Resync()
    {
        if (App.State == App.AppState.Battle)
            Client.Disconnect();
        // A running loop fetches the profile anyway, and repeats that when it is outdated.
        else if (_isConnecting)
            _isOutdated = true;
        // A kicked player only reconnects on request.
        else if (!IsKicked && Screens.Connecting == 0)
        {
            // Requests that were pending may never complete and hide their indicator.
            Processing.Current.Hide(App.CommonLocalizedTexts.ProccessingKeys.Processing, ProcessingTime);
            this.StartTask(ClientConnectTask()).OnFinished(static task => task.Dispose());
        }
    }

    /// <summary>Called by the button of the kick screen.</summary>
    public void TryReconnectAfterKick() => StartRoutine(ReconnectAfterKick());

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
        // The system clock was set, or the machine slept: the offset to the server's time is wrong.
        if ((StartByCalendar - _start).Duration() <= _clockTolerance || App.State == App.AppState.Battle)
            return;
        _start = StartByCalendar;
        _isTimeOutdated = _isConnecting;
        if (IsConnected)
            Resync();
    }

    private IEnumerator ReconnectAfterKick()
    {
        GameHud? hud = null;
        // A battle can't be left while it loads.
        yield return Wait.Until(
            () => App.State != App.AppState.Battle || (!App.Instance.ChangingScene && (hud = Host.Scenes.Find<GameHud>()) != null));
        // The button may have been pressed again meanwhile.
        if (!Screens.Kicked)
            yield break;
        Screens.Kicked = false;
        if (hud != null)
            hud.Exit();
        else
            Resync();
    }

    private void OnProfileUpdateFailed()
    {
        Log.Warning("The server refused a profile change: fetching the profile again");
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
            Log.Warning("The server kicked the player without a reason");
            reason = "";
        }
        Screens.ShowKick(reason == "account share" ? App.KickReason.MultipleConnection : App.KickReason.Kick);
    }
}
