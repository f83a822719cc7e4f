/*
 * Signs the player in with Apple and remembers the user id in the preferences of this device. Both
 * entry points run through Init, which chooses by that id: a stored one is checked by a silent
 * sign-in, and without one a login goes on to QuickLogin while a silent attempt fails at once. A
 * successful login ends in SaveUserId, which stores the id for the next check.
 */
using Duskroll.Engine.Platform;
using Duskroll.Engine.Storage;
using Duskroll.Server;

namespace Duskroll.Social.Linking;

/// <summary>Sign-in with Apple. Restores an earlier sign-in unless the player has revoked it.</summary>
public sealed class ApplePlatform() : SocialPlatform(SignInServices.Apple)
{
    private const string UserIdKey = "AppleUserId";

    public override string Title => "Apple";

    private static Preferences Kept => Host.Current.Get<Preferences>();

    public override void Authenticate(Action<bool, string> callback) => Init(login: false, callback);

    public override void LogIn(Action<bool, string> callback) => Init(login: true, callback);

    public override void LogOut()
    {
        // Without the stored id, the next silent Authenticate ends with "Init error" instead of
        // signing the player in again.
        ClearUserId();
        base.LogOut();
    }

    private static void ClearUserId() => Kept.Delete(UserIdKey);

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

    /// <summary>Checks that the earlier sign-in is still valid for the same user.</summary>
    private void CheckCredentialStatusForUserId(string appleUserId, bool login, Action<bool, string> callback) => SignIn(isSilent: true,
        answer =>
    {
        // A null account also fails this comparison, since the stored id isn't empty; so no
        // account and another user's account are treated alike.
        if (answer.Account?.Id == appleUserId)
        {
            callback(true, "");
            return;
        }
        // Forgets the rejected id before QuickLogin runs, which may store a new one.
        LogOut();
        if (login)
            QuickLogin(callback);
        else
            callback(
                false,
                answer.Fault == "" ? "CredentialState Revoked or NotFound" : $"Error while trying to get credential state {answer.Fault}");
    });

    /// <summary>Tries a silent sign-in before opening a window.</summary>
    private void QuickLogin(Action<bool, string> callback) => SignIn(isSilent: true, quick =>
    {
        if (quick.Account != null)
            SaveUserId(quick, callback);
        else
            SignIn(isSilent: false, answer => SaveUserId(answer, callback));
    });

    private static void SaveUserId(ISignIn.Answer answer, Action<bool, string> callback)
    {
        if (answer.Account is { } account)
            Kept.Set(UserIdKey, account.Id);
        callback(answer.Account != null, answer.Account != null ? "" : $"Sign in with Apple failed {answer.Fault}");
    }
}
