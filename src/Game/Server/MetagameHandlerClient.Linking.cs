/*
 * Links, unlinks and looks up external sign-ins. The public methods only pair a route with a short
 * kind such as "fb" or "apple"; ChangeSignIn and FindAccount turn that kind into the names of the
 * body fields. Changes yield a response code, whereas lookups yield the account's data or null.
 */
using Duskroll.Players.Records;
using Duskroll.Server.Routes;

namespace Duskroll.Server;

/// <summary>External sign-ins that are linked to the account. Their tokens are secrets.</summary>
public sealed partial class MetagameHandlerClient
{
    /// <summary>
    /// The kind must be the same in the link, remove and find calls of one sign-in, since it names
    /// the fields: "fb" gives "fbId" and "fbToken".
    /// </summary>
    public NetworkCoroutineTask<UrResponseCode> LinkFacebookAccount(string socialId, string token) =>
        ChangeSignIn(UserHandler.LinkFacebookAccount, "fb", socialId, token);

    public NetworkCoroutineTask<UrResponseCode> LinkAppleAccount(string socialId, string token) =>
        ChangeSignIn(UserHandler.LinkAppleAccount, "apple", socialId, token);

    [Unused]
    public NetworkCoroutineTask<UrResponseCode> LinkGameCenterAccount(string socialId, string token) =>
        ChangeSignIn(UserHandler.LinkGamecenterAccount, "gamecenter", socialId, token);

    public NetworkCoroutineTask<UrResponseCode> LinkGooglePlayAccount(string socialId, string token) =>
        ChangeSignIn(UserHandler.LinkGoogleplayAccount, "googleplay", socialId, token);

    public NetworkCoroutineTask<UrResponseCode> RemoveFacebookAccount(string socialId, string token) =>
        ChangeSignIn(UserHandler.RemoveFacebookAccount, "fb", socialId, token);

    public NetworkCoroutineTask<UrResponseCode> RemoveAppleAccount(string socialId, string token) =>
        ChangeSignIn(UserHandler.RemoveAppleAccount, "apple", socialId, token);

    [Unused]
    public NetworkCoroutineTask<UrResponseCode> RemoveGameCenterAccount(string socialId, string token) =>
        ChangeSignIn(UserHandler.RemoveGameCenterAccount, "gamecenter", socialId, token);

    public NetworkCoroutineTask<UrResponseCode> RemoveGooglePlayAccount(string socialId, string token) =>
        ChangeSignIn(UserHandler.RemoveGooglePlayAccount, "googleplay", socialId, token);

    /// <summary>Finds the account that a sign-in is linked to; null when there is none.</summary>
    public NetworkCoroutineTask<AccountLinkData?> GetUserWithFacebookId(string socialId, string token) =>
        FindAccount(UserHandler.GetUserWithFacebookId, "fb", socialId, token);

    public NetworkCoroutineTask<AccountLinkData?> GetUserWithAppleId(string socialId, string token) =>
        FindAccount(UserHandler.GetUserWithAppleId, "apple", socialId, token);

    [Unused]
    public NetworkCoroutineTask<AccountLinkData?> GetUserWithGameCenterId(string socialId, string token) =>
        FindAccount(UserHandler.GetUserWithGamecenterId, "gamecenter", socialId, token);

    public NetworkCoroutineTask<AccountLinkData?> GetUserWithGooglePlayId(string socialId, string token) =>
        FindAccount(UserHandler.GetUserWithGoogleplayId, "googleplay", socialId, token);

    /// <summary>Links or unlinks a sign-in. The result is the server's code, also when it refuses.</summary>
    private NetworkCoroutineTask<UrResponseCode> ChangeSignIn(string route, string kind, string socialId, string token)
    {
        // Built before Ask is called, so the body is fixed at the moment of the call and the
        // lambda only hands over this one object.
        var message = CreateUserIdMessage((kind + "Id", socialId), (kind + "Token", token));
        // An accepted reply counts as SUCCESS without its code being read. A refused one has its
        // "code" number cast to the enum; the cast doesn't check that the number has a named
        // member, so callers should keep a default case.
        return Ask(route, Hold.Nothing, () => message, _ => UrResponseCode.SUCCESS, reply => (UrResponseCode)Json.Read<int>(reply["code"]));
    }

    /// <summary>
    /// Uses CreateMessage, not CreateUserIdMessage as ChangeSignIn does, because the account is
    /// looked up by the sign-in and not by the current player.
    /// </summary>
    private NetworkCoroutineTask<AccountLinkData?> FindAccount(string route, string kind, string socialId, string token) =>
        Ask<AccountLinkData>(route, Hold.Nothing, () => CreateMessage((kind + "Id", socialId), (kind + "Token", token)));
}
