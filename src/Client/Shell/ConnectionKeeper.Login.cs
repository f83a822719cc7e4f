using System.Collections;
using Duskroll.Battle.Net;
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

// One attempt to sign in. The first outcome that a routine here yields is its last word.
public sealed partial class ConnectionKeeper
{
    private Routine? _regionChoice;

    /// <summary>Signs in, and sets up what lives with the profile. From the start of the game it leads home, or into the first
    /// battle.</summary>
    private IEnumerator ClientStartupTask()
    {
        var connection = this.StartTask<App.ConnectionState>(ConnectToMetagameServerTask());
        for (var silence = 0f; !connection.IsFinished; silence += Client.IsWaiting ? Clock.UnscaledDelta : 0)
        {
            // What is still asked then has its answer, too: none.
            if (silence > LongestSignIn)
                Client.Disconnect();
            yield return null;
        }
        if (connection.IsFaulted)
            yield return Fail("The way to the profile broke off", connection);
        if (connection.Result == App.ConnectionState.Connected)
        {
            SetUp(App.UserProfile!);
            if (App.State == App.AppState.Main)
            {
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
            yield return Fail("The server can't be reached", connection);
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
            yield return Fail("The configuration can't be had", configuration);
        if (configuration.Result is { requiresInject: true, metagame: { } document })
        {
            // Without what it must have, this attempt is over.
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
                yield return Fail("There is no new account", creation);
            App.SetCurrentPlayer(creation.Result);
            Analytics.CreatedUser();
            Analytics.SendCreateUserForUserThinkingLogEvent(Region.Id.ToUpperInvariant());
            Analytics.SendDeviceForUserThinkingLogEvent();
        }

        _isOutdated = false;
        var fetched = Client.GetUserProfile(App.UserGUID);
        yield return fetched;
        if (fetched.IsFaulted)
            yield return Fail("The profile can't be had", fetched);
        if (fetched.Result is not { } record)
        {
            Log.Warning("The server doesn't know this player");
            Client.Disconnect();
            // Once there is room they do, without being asked by him.
            yield return StartFaults.ServersLackRoom ? App.ConnectionState.InternetUnreachable : App.ConnectionState.Maintenance;
            yield break;
        }
        Analytics.GotUserProfile();
        InitializeUserProfile(record);
        Analytics.SendUpdateUserSetThinkingLogEvent(App.ChatPublishPlayerEventEnabled);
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

    /// <summary>What a battle brought is counted by the server, tech points and the league's score by it alone. Without an answer the
    /// profile stays as it is until the next connection.</summary>
    private IEnumerator FetchAgain(LocalProfile profile)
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
        // Of real money the server hears from somebody else.
        while (paidAt != profile.LastPayTime);
        // Who signed in meanwhile has a fresh one, which nobody else may set up beside him: all would be told and paid twice.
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
        var profile = App.UserProfile!;
        Client.User = profile;
        if (profile.PlayerClan?.Approved is { Count: > 0 })
            App.UpdatePlayerClan();
        Log.Info($"Signed in as {profile.PublicId}");
        App.SetCrashlyticsUserId($"{profile.PublicId}");
        App.SetCrashlyticsCustomKey("LoadedLocalProfile", profile.ToString("P"));
        App.SetCrashlyticsCustomKey("NetworkReachability", $"{Host.Current.Get<Device>().Reachability}");
    }

    /// <summary>Newcomers begin under the flag of the country that their device tells, and under the game's own if it tells none.</summary>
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

    /// <summary>What begins anew with every profile has its line here: the store with its orders, offers, shops, and who tells the
    /// server of changes.</summary>
    private static void SetUp(LocalProfile profile)
    {
        // What the device keeps for each player is kept under a name that may be seen.
        PlayerProfile.PlayerId = profile.PublicId.ToString();
        ProfileReporter.Subscribe(profile);
        App.OpenStore(profile);
    }
}
