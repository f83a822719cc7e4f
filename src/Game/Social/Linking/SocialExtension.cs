/*
 * Lets callers hold a SocialPlatform that may be null, and proposes a nickname from the signed-in
 * accounts. The silent and the interactive sign-in both end in Answer, which logs the error text
 * of a failure and passes on only the success flag. Without a platform RequestToken still answers,
 * while the other calls do nothing.
 */
using Duskroll.Players;

namespace Duskroll.Social.Linking;

/// <summary>Null-safe calls to a sign-in service.</summary>
public static class SocialExtension
{
    /// <summary>Answers with an empty token without a service.</summary>
    public static void RequestToken(SocialPlatform? platform, Action<string> answer)
    {
        if (platform == null)
            answer("");
        else
            platform.RequestToken(answer);
    }

    public static void ShowNativeLogin(SocialPlatform? platform, Action<bool> answer) =>
        platform?.LogIn((isIn, fault) => Answer(platform, isIn, fault, answer));

    public static void Authenticate(SocialPlatform? platform, Action<bool> answer) =>
        platform?.Authenticate((isIn, fault) => Answer(platform, isIn, fault, answer));

    public static void Deauthenticate(SocialPlatform? platform) => platform?.LogOut();

    /// <summary>Suggests a nickname for new players, from their account at a sign-in service; empty without one.</summary>
    public static string ProposeName()
    {
        // Google decides first: without its instance or support the result is empty, even when
        // Facebook is signed in. Facebook is read only when Google is supported but signed out.
        // With both supported and signed out the name is generated, such as Player4821907.
        if (GooglePlayLinkAccount.AccountInstance?.Platform is not { IsSupported: true } google)
            return "";
        if (google.Authenticated)
            return PlayerName.Read(google.UserName) ?? "";
        if (FacebookLinkAccount.AccountInstance?.Platform is not { IsSupported: true } facebook)
            return "";
        return facebook.Authenticated
            ? PlayerName.Read(facebook.UserName) ?? ""
            : $"Player{Host.Current.Random.Range(1_000_000, 9_999_999)}";
    }

    private static void Answer(SocialPlatform platform, bool isIn, string fault, Action<bool> answer)
    {
        if (!isIn)
            Log.Info($"Sign-in at {platform.Provider} failed: {fault}");
        answer(isIn);
    }
}
