using Duskroll.Engine.Platform;
using Duskroll.Engine.Storage;
using Duskroll.Server;

namespace Duskroll.Social.Linking;

/// <summary>Signing in with Apple. Who did so once is known again, as long as he hasn't taken it back there.</summary>
public sealed class ApplePlatform() : SocialPlatform(SignInServices.Apple)
{
    private const string UserIdKey = "AppleUserId";

    public override string Title => "Apple";

    private static Preferences Kept => Host.Current.Get<Preferences>();

    public override void Authenticate(Action<bool, string> callback) => Init(login: false, callback);

    public override void LogIn(Action<bool, string> callback) => Init(login: true, callback);

    public override void LogOut()
    {
        Forget();
        base.LogOut();
    }

    private static void Forget()
    {
        Kept.Delete(UserIdKey);
        Kept.Save();
    }

    private void Init(bool login, Action<bool, string> callback)
    {
        if (!IsSupported)
            callback(false, "Apple auth current platform is not supported!");
        else if (Kept.GetText(UserIdKey) is { Length: > 0 } known)
            CheckCredentialStatusForUserId(known, login, callback);
        else if (login)
            QuickLogin(callback);
        else
            callback(false, "Init error");
    }

    /// <summary>Whether he still is who he was, and still lets the game know.</summary>
    private void CheckCredentialStatusForUserId(string appleUserId, bool login, Action<bool, string> callback) => SignIn(isSilent: true,
        answer =>
    {
        if (answer.Account?.Id == appleUserId)
        {
            callback(true, "");
            return;
        }
        LogOut();
        if (login)
            QuickLogin(callback);
        else
            callback(
                false,
                answer.Fault == "" ? "CredentialState Revoked or NotFound" : $"Error while trying to get credential state {answer.Fault}");
    });

    /// <summary>Without a window where that is possible.</summary>
    private void QuickLogin(Action<bool, string> callback) => SignIn(isSilent: true, quick =>
    {
        if (quick.Account != null)
            Keep(quick, callback);
        else
            SignIn(isSilent: false, answer => Keep(answer, callback));
    });

    private static void Keep(ISignIn.Answer answer, Action<bool, string> callback)
    {
        if (answer.Account is { } account)
        {
            Kept.Set(UserIdKey, account.Id);
            Kept.Save();
        }
        callback(answer.Account != null, answer.Account != null ? "" : $"Sign in with Apple failed {answer.Fault}");
    }
}
