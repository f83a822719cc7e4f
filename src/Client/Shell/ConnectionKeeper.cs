using System.Collections;
using Duskroll.Engine.Web;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Services;
using Duskroll.Services.Ads;
using Duskroll.Tracking;

namespace Duskroll.Shell;

/// <summary>Keeps the run signed in. One loop at a time connects and signs in, as often as it takes, and begins anew whenever the
/// connection, or the trust in the profile, is lost.</summary>
public sealed partial class ConnectionKeeper : Component, IConnectionKeeper
{
    private const float LongestRetryWait = 10;
    private const float RetrySpread = 4;

    /// <summary>A host that takes longer for its notice has none.</summary>
    private const float LongestNoticeWait = 3;

    /// <summary>Seconds for the answers that signing in takes. What is downloaded meanwhile may take longer.</summary>
    private const float LongestSignIn = 30;

    /// <summary>So long the way home waits for the account.</summary>
    private const float LongestFetch = 5;

    private static readonly TimeSpan _toTheMinute = TimeSpan.FromMinutes(1);

    private float _lastRetryWait;

    /// <summary>When the run began, by the machine's calendar.</summary>
    private DateTime _start;
    private bool _isConnecting;

    /// <summary>A fresh profile was wished for since the server was asked for the last one, which may be older than the wish.</summary>
    private bool _isOutdated;

    /// <summary>The clock was set while a connection was being made, whose server may have told its time before.</summary>
    private bool _isTimeOutdated;
    private Routine? _banWatch;

    public required StatusScreens Screens { get; init; }

    public bool IsConnected => Client.IsConnected;

    public bool IsSignedIn => Client is { IsConnected: true, User: not null };

    public bool IsKicked => Screens.Kicked;

    private static MetagameHandlerClient Client => App.GetMetagameHandlerClient();

    /// <summary>The line broke at the loop's end, or the profile was overtaken, which nobody else took care of.</summary>
    private bool WasLostMeanwhile => Screens is { Kicked: false, ForceUpdate: false, Maintenance: false, Banned: false }
        && App.State != App.AppState.Battle && (!IsConnected || _isOutdated || _isTimeOutdated);

    /// <summary>Has this run keep its player signed in.</summary>
    public static ConnectionKeeper Make(StatusScreens screens)
    {
        var keeper = new ConnectionKeeper { Screens = screens };
        (screens.Retry, screens.ComeBack) = (keeper.Resync, keeper.TryReconnectAfterKick);
        Client.BuiltInHash ??= MetagameHandlerClient.InstalledHash;
        App.Instance.Object.Add(keeper);
        Host.Current.Put<IConnectionKeeper>(keeper);
        Host.Current.Put<IProfileServer>(new ProfileServer());
        Client.Greeted = TakeAddresses;
        return keeper;
    }

    /// <summary>The server tells where players are sent from here.</summary>
    public static void TakeAddresses(ConnectorConnectionResult greeting)
    {
        (AppRater.AppleStoreUrl, AppRater.GooglePlayUrl) = (greeting.AppleStoreUrl, greeting.GooglePlayUrl);
        App.PellixManager.Address = greeting.OtherGamesUrl;
    }

    /// <summary>The longer the server doesn't answer, the longer it is left in peace; and not all players ask at the same time.</summary>
    public float NextRetryDelay()
    {
        _lastRetryWait++;
        return MathF.Min(_lastRetryWait, LongestRetryWait) + (RetrySpread * Host.Random.Range(0f, 1f));
    }

    /// <summary>Connects and signs in until there is an outcome that waiting doesn't change, and shows it.</summary>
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
                // The last news is seen before it goes.
                yield return null;
                yield return null;
            }
            finally
            {
                _isConnecting = false;
                // Nobody sees it when the run ends meanwhile.
                if (!Host.IsQuitting)
                    Screens.Connecting = 0;
            }
        }
        while (WasLostMeanwhile);
    }

    /// <summary>Over the line that stands, so that nothing on its way is lost. If there is none, or if the server wants a new one, that is
    /// made here, too.</summary>
    public IEnumerator FetchResults()
    {
        var (end, isFetching) = (Clock.UnscaledTime + LongestFetch, false);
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
            yield return this.StartTask(FetchAgain(profile));
            // What the server says beside its answer is heard in the next frame.
            yield return null;
            if (App.UserProfile != profile && !_isConnecting)
                App.NotifyServerSyncDone();
        }
    }

    private IEnumerator Connect()
    {
        var progress = new OfflineProgress(App.UserProfile);
        var outcome = App.ConnectionState.InternetUnreachable;
        while (true)
        {
            var notice = this.StartTask(GetServerMaintenanceTask());
            yield return notice;
            if (notice.IsFaulted)
                Fail("The notice can't be had", notice);
            if (!Screens.IsNoticeShown)
            {
                Analytics.ClientStartupStarted();
                var attempt = this.StartTask<App.ConnectionState>(ClientStartupTask());
                yield return attempt;
                outcome = attempt.IsFaulted ? Fail("The player can't be signed in", attempt) : attempt.Result;
                Analytics.OnConnectionResult(outcome);
                if (outcome != App.ConnectionState.InternetUnreachable)
                    break;
                // Who was put out on the way in comes back by his own wish, too.
                if (Screens.Kicked)
                    yield break;
                Screens.ConnectionError = true;
                Screens.Connecting = 1;
            }
            var wait = NextRetryDelay();
            Screens.TellNextTry(wait);
            yield return Wait.Seconds(wait);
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
                // The player is signed in, whatever becomes of it.
                var carrying = this.StartTask(progress.CarryInto(profile, App.OfflineWatchedAds));
                yield return carrying;
                if (carrying.IsFaulted)
                    Log.Warning($"What was done offline can't be carried over: {carrying.Exception?.Message}");
                if (progress.IsAccountNewer)
                    yield return this.StartTask(FetchAgain(profile));
                Analytics.Init(profile.Id, profile.PublicId, profile.Nickname);
                App.NotifyServerSyncDone();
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

    /// <summary>Asks whether the servers are being worked on. No answer, or one that is no notice, is as good as none.</summary>
    private IEnumerator GetServerMaintenanceTask()
    {
        if (App.Env.OriginalAssetsUrl == "")
            yield break;
        using var request = new WebRequest(App.Env.OriginalAssetsUrl + "Maintenance.json").Send();
        var end = Clock.UnscaledTime + LongestNoticeWait;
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
