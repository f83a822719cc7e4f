using System.Collections;
using Duskroll.Engine.Web;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Services;
using Duskroll.Services.Ads;
using Duskroll.Tracking;

namespace Duskroll.Shell;

/// <summary>Keeps the player signed in. A single loop connects with retries, and starts again when the connection is lost or the profile is
/// outdated.</summary>
public sealed partial class ConnectionKeeper : Component, IConnectionKeeper
{
    private const float MaxRetryWait = 10;
    private const float RetrySpread = 4;

    /// <summary>Timeout of the maintenance notice, in seconds.</summary>
    private const float NoticeTimeout = 3;

    /// <summary>Timeout of the requests of a sign-in, in seconds. Downloads don't count.</summary>
    private const float SignInTimeout = 30;

    /// <summary>How long the return from a battle waits for the profile, in seconds.</summary>
    private const float FetchTimeout = 5;

    private static readonly TimeSpan _clockTolerance = TimeSpan.FromMinutes(1);

    private float _lastRetryWait;

    /// <summary>Start of the run by the system clock.</summary>
    private DateTime _start;
    private bool _isConnecting;

    /// <summary>True when a fresh profile was requested after the last one was fetched.</summary>
    private bool _isOutdated;

    /// <summary>True when the system clock was set while connecting: the server may have sent its time before.</summary>
    private bool _isTimeOutdated;
    private Routine? _banWatch;

    public required StatusScreens Screens { get; init; }

    public bool IsConnected => Client.IsConnected;

    public bool IsSignedIn => Client is { IsConnected: true, User: not null };

    public bool IsConnecting => _isConnecting;

    public bool IsKicked => Screens.Kicked;

    private static MetagameHandlerClient Client => App.GetMetagameHandlerClient();

    /// <summary>True when the loop has to run again: the connection was lost or the profile outdated meanwhile, and no other screen handles
    /// that.</summary>
    private bool NeedsReconnect => Screens is { Kicked: false, ForceUpdate: false, Maintenance: false, Banned: false }
        && App.State != App.AppState.Battle && (!IsConnected || _isOutdated || _isTimeOutdated);

    /// <summary>Creates the component that keeps this run's player signed in.</summary>
    public static ConnectionKeeper Make(StatusScreens screens)
    {
        var keeper = new ConnectionKeeper { Screens = screens };
        (screens.Retry, screens.ReconnectAfterKick) = (keeper.Resync, keeper.TryReconnectAfterKick);
        Client.BuiltInHash ??= MetagameHandlerClient.InstalledHash;
        App.Instance.Object.Add(keeper);
        Host.Current.Put<IConnectionKeeper>(keeper);
        Host.Current.Put<IProfileServer>(new ProfileServer());
        Client.Greeted = SetAddresses;
        return keeper;
    }

    /// <summary>Stores the addresses of app stores and other games, which the server sends.</summary>
    public static void SetAddresses(ConnectorConnectionResult greeting)
    {
        (AppRater.AppleStoreUrl, AppRater.GooglePlayUrl) = (greeting.AppleStoreUrl, greeting.GooglePlayUrl);
        App.PellixManager.Address = greeting.OtherGamesUrl;
    }

    /// <summary>Seconds until the next retry: longer with each attempt, and random, so that clients don't all retry at once.</summary>
    public float NextRetryDelay()
    {
        _lastRetryWait++;
        return MathF.Min(_lastRetryWait, MaxRetryWait) + (RetrySpread * Host.Random.Range(0f, 1f));
    }

    /// <summary>Connects and signs in, with retries, until there is a final outcome, and shows it.</summary>
    public IEnumerator ClientConnectTask()
    {
        do
        {
            Screens.Kicked = false;
            Analytics.OnEnterConnectionScreen();
            Screens.Maintenance = false;
            Screens.Connecting = 1;
            (_isConnecting, _isTimeOutdated) = (true, false);
            try
            {
                yield return Connect();
                // Leaves the last step visible for two frames.
                yield return null;
                yield return null;
            }
            finally
            {
                _isConnecting = false;
                // The screens are gone when the game quits.
                if (!Host.IsQuitting)
                    Screens.Connecting = 0;
            }
        }
        while (NeedsReconnect);
    }

    /// <summary>Fetches the profile after a battle over the existing connection, so that no pending message is lost. Connects again when
    /// there is none or the server asks for it.</summary>
    public IEnumerator FetchResults()
    {
        var (end, isFetching) = (Clock.UnscaledTime + FetchTimeout, false);
        if (!IsConnected)
        {
            Resync();
        }
        else if (App.UserProfile is { } profile)
        {
            isFetching = true;
            StartRoutine(Fetch(profile), _ => isFetching = false);
        }
        yield return Wait.While(() => (isFetching || _isConnecting) && Clock.UnscaledTime < end);

        IEnumerator Fetch(LocalProfile profile)
        {
            yield return this.StartTask(RefreshProfile(profile));
            // Pushes that come with the answer are handled in the next frame.
            yield return null;
            if (App.UserProfile != profile && !_isConnecting)
                App.NotifyServerSyncDone();
        }
    }

    private IEnumerator Connect()
    {
        var former = App.UserProfile;
        var progress = new OfflineProgress(former);
        var outcome = App.ConnectionState.InternetUnreachable;
        while (true)
        {
            var notice = this.StartTask(GetServerMaintenanceTask());
            yield return notice;
            if (notice.IsFaulted)
                Fail("Downloading the maintenance notice failed", notice);
            if (!Screens.IsNoticeShown)
            {
                Analytics.ClientStartupStarted();
                var attempt = this.StartTask<App.ConnectionState>(ClientStartupTask());
                yield return attempt;
                outcome = attempt.IsFaulted ? Fail("Starting the session failed", attempt) : attempt.Result;
                Analytics.OnConnectionResult(outcome);
                if (outcome != App.ConnectionState.InternetUnreachable)
                    break;
                // A player who was kicked during the sign-in only reconnects on request.
                if (Screens.Kicked)
                    yield break;
                Screens.ConnectionError = true;
                Screens.Connecting = 1;
            }
            var wait = NextRetryDelay();
            Screens.ShowNextRetry(wait);
            var next = Clock.UnscaledTime + wait;
            yield return Wait.Until(() => Clock.UnscaledTime >= next || App.State == App.AppState.Battle);
            // A battle goes on without the account server. The return to the menus connects again.
            if (App.State == App.AppState.Battle)
                yield break;
        }
        _lastRetryWait = 0;
        _banWatch?.Stop();
        (Screens.ConnectionError, Screens.Banned) = (false, false);
        Screens.Connecting = 3;
        switch (outcome)
        {
            case App.ConnectionState.UpdateNeeded:
                Screens.ShowUpdate(Client.IsServerOld);
                Analytics.ForcedUpdate();
                break;
            case App.ConnectionState.Maintenance:
                Screens.Maintenance = true;
                Analytics.Maintenance();
                break;
            case App.ConnectionState.Banned:
                Screens.Banned = true;
                Analytics.Banned();
                _banWatch = StartRoutine(WaitForEndOfBan());
                break;
            default:
                Analytics.ClientStartupCompleted();
                Screens.ForceUpdate = false;
                var profile = App.UserProfile!;
                // A failure here doesn't undo the sign-in.
                var carrying = this.StartTask(progress.ApplyTo(profile, App.OfflineWatchedAds));
                yield return carrying;
                if (carrying.IsFaulted)
                    Log.Warning($"Transferring offline progress failed: {carrying.Exception?.Message}");
                if (progress.IsAccountNewer)
                    yield return this.StartTask(RefreshProfile(profile));
                Analytics.Init(profile.Id, profile.PublicId, profile.Nickname);
                App.NotifyServerSyncDone();
                // The open menus contain what the former player has selected and written.
                if (profile.IsOtherThan(former) && App.State == App.AppState.Menus)
                    App.GoToMenus(App.MenusScreen.Garage, forceResync: false);
                break;
        }
    }

    private IEnumerator WaitForEndOfBan()
    {
        while (App.UserProfile is { IsBanned: true } player)
        {
            Screens.BannedEndTime = player.BannedUntil!.Value - App.ServerTime;
            yield return Wait.Seconds(1);
        }
        Screens.Banned = false;
        Resync();
    }

    /// <summary>Downloads the maintenance notice. Timeouts and unreadable answers count as no notice.</summary>
    private IEnumerator GetServerMaintenanceTask()
    {
        if (App.Env.OriginalAssetsUrl == "")
            yield break;
        using var request = new WebRequest(App.Env.OriginalAssetsUrl + "Maintenance.json").Send();
        var end = Clock.UnscaledTime + NoticeTimeout;
        yield return Wait.While(() => !request.IsDone && Clock.UnscaledTime < end);
        if (!request.IsSuccess || MaintenanceInfo.Read(request.Text) is not { } notice)
            yield break;
        Screens.ConnectionError = false;
        Screens.ShowNotice(notice);
    }

    private static App.ConnectionState Fail(string what, Task task)
    {
        Log.Warning($"{what}: {task.Exception?.Message}");
        return App.ConnectionState.InternetUnreachable;
    }
}
