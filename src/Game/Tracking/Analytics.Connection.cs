using Duskroll.Engine.Platform;

namespace Duskroll.Tracking;

// The way to the account server, step by step: where it ends is where players are lost.
public static partial class Analytics
{
    public static void StartSession() => Report(nameof(StartSession));

    public static void OnEnterConnectionScreen() => Report(nameof(OnEnterConnectionScreen));

    public static void ClientStartupStarted() => Report(nameof(ClientStartupStarted));

    public static void OnConnectionResult(App.ConnectionState result) => Report(nameof(OnConnectionResult), result);

    public static void ForcedUpdate() => Report(nameof(ForcedUpdate));

    public static void Maintenance() => Report(nameof(Maintenance));

    public static void Banned() => Report(nameof(Banned));

    public static void ClientStartupCompleted() => Report(nameof(ClientStartupCompleted));

    public static void MetagameInjected() => Report(nameof(MetagameInjected));

    public static void CreatedUser() => Report(nameof(CreatedUser));

    public static void GotUserProfile() => Report(nameof(GotUserProfile));

    /// From now on the reports are this player's.
    public static void Init(UniqueId publicId, string nickname) => Report(nameof(Init), publicId, nickname);

    public static void SetInternetReachability(Reachability reachability) => Report(nameof(SetInternetReachability), reachability);

    public static void EnterMainMenuFirstTime() => Report(nameof(EnterMainMenuFirstTime));

    public static void EnterPlayerCreatLoading() => Report(nameof(EnterPlayerCreatLoading));

    public static void SendUserLoginThinkingLogEvent(bool isNew) => Report("login", isNew);

    public static void SendCreateUserThinkingLogEvent(string country) => Report("create_user", country);
}
