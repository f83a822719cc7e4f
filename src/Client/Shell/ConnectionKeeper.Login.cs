using System.Collections;
using Duskroll.Battle.Net;
using Duskroll.Battle.View.Onboarding;
using Duskroll.Data;
using Duskroll.Engine.Platform;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Server.Configuration;
using Duskroll.Services.Modules;
using Duskroll.Shop;
using Duskroll.Social;
using Duskroll.Social.Legions;
using Duskroll.Tracking;

namespace Duskroll.Shell;

// One sign-in attempt. The first result that a coroutine yields here is final.
public sealed partial class ConnectionKeeper
{
    private Routine? _regionChoice;

    /// <summary>Signs in and initialises what belongs to the profile. At the start of the game it then opens the menus or the first
    /// battle.</summary>
    private IEnumerator ClientStartupTask()
    {
        var connection = this.StartTask<App.ConnectionState>(ConnectToMetagameServerTask());
        for (var silence = 0f; !connection.IsFinished; silence += Client.IsWaiting ? Clock.UnscaledDelta : 0)
        {
            // Pending requests then complete without an answer.
            if (silence > SignInTimeout)
                Client.Disconnect();
            yield return null;
        }
        if (connection.IsFaulted)
            yield return Fail("Signing in failed", connection);
        if (connection.Result == App.ConnectionState.Connected)
        {
            SetUp(App.UserProfile!);
            if (App.State == App.AppState.Main)
            {
                // The game was closed after the account had been created, but before that had recorded the first battle.
                if (!App.UserProfile!.TutorialDone && OnboardingProgress.IsWon)
                    (App.UserProfile!.TutorialDone, App.UserProfile!.BattleTutorialDone) = (true, true);
                if (App.UserProfile!.TutorialDone)
                    yield return App.Instance.GoToMenusInternal(fadeOut: false, App.MenusScreen.Garage, forceResync: false);
                else
                    yield return StartOnboarding();
            }
        }
        yield return connection.Result;
    }

    private static Wait StartOnboarding()
    {
        App.GoToOnboardingBattle();
        return Wait.Until(() => App.Instance.ShowLoadingIndicator);
    }

    private IEnumerator ConnectToMetagameServerTask()
    {
        var connection = Client.Connect(App.Env);
        yield return connection;
        if (connection.IsFaulted)
            yield return Fail("Connecting to the account server failed", connection);
        switch (connection.Result)
        {
            case ConnectionResult.Maintenance:
                yield return App.ConnectionState.Maintenance;
                break;
            case ConnectionResult.WrongVersion:
                yield return App.ConnectionState.UpdateNeeded;
                break;
            case ConnectionResult.ConnectionError:
                yield return App.ConnectionState.InternetUnreachable;
                break;
        }
        Screens.Connecting = 2;
        Screens.ConnectionError = false;
        _regionChoice?.Stop();
        _regionChoice = StartRoutine(App.CalculateBestServerLocation());

        var configuration = Client.GetMetagameInfo(App.Env);
        yield return configuration;
        if (!configuration.Valid)
            yield return Fail("Downloading the configuration failed", configuration);
        if (configuration.Result is { requiresInject: true, metagame: { } document })
        {
            // Throws when required data is missing, which ends the attempt.
            App.InjectMetagame(document);
            Client.ConfirmConfiguration();
            Analytics.MetagameInjected();
        }

        var isNew = App.UserGUID == UniqueId.Empty;
        if (isNew)
        {
            var creation = Client.CreateUser();
            yield return creation;
            if (!creation.Valid)
                yield return Fail("Creating an account failed", creation);
            App.SetCurrentPlayer(creation.Result);
            Analytics.CreatedUser();
            Analytics.SendCreateUserForUserThinkingLogEvent(Region.Id.ToUpperInvariant());
            Analytics.SendDeviceForUserThinkingLogEvent();
        }

        _isOutdated = false;
        var fetched = Client.GetUserProfile(App.UserGUID);
        yield return fetched;
        if (fetched.IsFaulted)
            yield return Fail("Downloading the profile failed", fetched);
        if (fetched.Result is not { } record)
        {
            Log.Warning("The account server has no account for this player");
            Client.Disconnect();
            // With the disk full the servers can't load accounts; the retries succeed once there is room.
            yield return StartFaults.ServersLackRoom ? App.ConnectionState.InternetUnreachable : App.ConnectionState.Maintenance;
            yield break;
        }
        Analytics.GotUserProfile();
        InitializeUserProfile(record);
        Analytics.SendTotalLoginThinkingLogEvent();
        Analytics.SendUserLoginThinkingLogEvent(isNew);

        var logs = Client.GetActivityLogs();
        yield return logs;
        if (logs.IsFaulted)
            yield return Fail("The activities can't be had", logs);
        if (isNew)
            ChooseFlag(App.UserProfile!);
        yield return App.UserProfile!.IsBanned ? App.ConnectionState.Banned : App.ConnectionState.Connected;
    }

    /// <summary>Fetches the profile after a battle: only the server calculates its rewards. Without an answer the profile stays as it is
    /// until the next connection.</summary>
    private IEnumerator RefreshProfile(LocalProfile profile)
    {
        var logs = profile.ActivityLogs;
        NetworkCoroutineTask<UserProfile?> fetched;
        DateTime paidAt;
        do
        {
            paidAt = profile.LastPayTime;
            fetched = Client.GetLatestUserProfile(profile.Id);
            yield return fetched;
        }
        // Payments reach the server from the store, so its answer may be older than one.
        while (paidAt != profile.LastPayTime);
        // After a new sign-in the profile is fresh already; a second one would repeat messages and rewards.
        if (fetched.Outcome is not { } record || App.UserProfile != profile)
            yield break;
        InitializeUserProfile(record);
        var player = App.UserProfile!;
        player.ActivityLogs = logs;
        SetUp(player);
    }

    private void InitializeUserProfile(UserProfile record)
    {
        App.InitializeUserProfile(record);
        Analytics.SendUpdateUserSetThinkingLogEvent(App.ChatPublishPlayerEventEnabled);
        var profile = App.UserProfile!;
        if (profile.TutorialDone)
            OnboardingProgress.Forget();
        Client.User = profile;
        if (profile.PlayerClan?.Approved is { Count: > 0 })
            App.UpdatePlayerClan();
        Log.Info($"Signed in as {profile.PublicId}");
        App.SetCrashlyticsUserId($"{profile.PublicId}");
        App.SetCrashlyticsCustomKey("LoadedLocalProfile", profile.ToString("P"));
        App.SetCrashlyticsCustomKey("NetworkReachability", $"{Host.Current.Get<Device>().Reachability}");
    }

    /// <summary>Sets a new player's flag to the device's country, or to the game's own flag.</summary>
    private static void ChooseFlag(LocalProfile profile)
    {
        var country = Region.Id.ToUpperInvariant();
        Analytics.SendCreateUserThinkingLogEvent(country);
        Analytics.SendFirstLoginTimeSetOnceThinkingLogEvent();
        profile.CountryFlag = App.Flags.FirstOrDefault(flag => flag.Code == country)
            ?? App.Flags.FirstOrDefault(static flag => flag.Code == FlagData.OwnCode);
        if (profile.CountryFlag is { } flag)
            Client.SetUserFlag(flag.UniqueId);
    }

    /// <summary>Initialises everything that is created anew with each profile: the store with its orders, offers and shops, and the
    /// reporting of changes to the server.</summary>
    private static void SetUp(LocalProfile profile)
    {
        // Preferences are stored in plain text: their keys hold the public id.
        PlayerProfile.PlayerId = profile.PublicId.ToString();
        ProfileReporter.Subscribe(profile);
        App.OpenStore(profile);
    }
}
