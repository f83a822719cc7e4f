/*
 * Ties the account to sign-ins at Facebook, Apple, Game Center and Google, unties them, and looks
 * up the account behind one. The four services have the same three requests, which differ in the
 * names of their parameters because those stand in the messages. Each method passes its
 * SignInServices value with the id and token to Link, Unlink or FindLinked of the player, where
 * the actual work is done. A null id or token is passed on as it is, so those three have to deal
 * with it.
 */
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Server.Routes;

namespace Duskroll.LocalServer.Accounts.Routes;

/// <summary>Links external sign-ins to the account, and finds the account that one leads to.</summary>
public static class LinkingRoutes
{
    /// <summary>
    /// The last argument is the code for a Facebook account that is already associated. It is
    /// chosen here because Link serves all the services and the client knows them by different
    /// codes.
    /// </summary>
    [Route(UserHandler.LinkFacebookAccount)]
    public static void LinkFacebookAccount(Player player, string? fbId, string? fbToken) =>
        player.Link(SignInServices.Facebook, fbId, fbToken, UrResponseCode.UR_FB_ACCOUNT_ALREADY_ASSOCIATED);

    [Route(UserHandler.LinkAppleAccount)]
    public static void LinkAppleAccount(Player player, string? appleId, string? appleToken) =>
        player.Link(SignInServices.Apple, appleId, appleToken, UrResponseCode.UR_APPLE_ACCOUNT_ALREADY_ASSOCIATED);

    [Route(UserHandler.LinkGamecenterAccount)]
    public static void LinkGamecenterAccount(Player player, string? gamecenterId, string? gamecenterToken) =>
        player.Link(SignInServices.GameCenter, gamecenterId, gamecenterToken, UrResponseCode.UR_GC_ACCOUNT_ALREADY_ASSOCIATED);

    /// <summary>
    /// Uses the same code as Game Center, so the code alone doesn't tell the client which of the
    /// two services was meant.
    /// </summary>
    [Route(UserHandler.LinkGoogleplayAccount)]
    public static void LinkGoogleplayAccount(Player player, string? googleplayId, string? googleplayToken) =>
        player.Link(SignInServices.Google, googleplayId, googleplayToken, UrResponseCode.UR_GC_ACCOUNT_ALREADY_ASSOCIATED);

    /// <summary>
    /// Unlinking takes the id and token too, not just the service, but needs no response code of
    /// its own.
    /// </summary>
    [Route(UserHandler.RemoveFacebookAccount)]
    public static void RemoveFacebookAccount(Player player, string? fbId, string? fbToken) =>
        player.Unlink(SignInServices.Facebook, fbId, fbToken);

    [Route(UserHandler.RemoveAppleAccount)]
    public static void RemoveAppleAccount(Player player, string? appleId, string? appleToken) =>
        player.Unlink(SignInServices.Apple, appleId, appleToken);

    [Route(UserHandler.RemoveGameCenterAccount)]
    public static void RemoveGameCenterAccount(Player player, string? gamecenterId, string? gamecenterToken) =>
        player.Unlink(SignInServices.GameCenter, gamecenterId, gamecenterToken);

    [Route(UserHandler.RemoveGooglePlayAccount)]
    public static void RemoveGooglePlayAccount(Player player, string? googleplayId, string? googleplayToken) =>
        player.Unlink(SignInServices.Google, googleplayId, googleplayToken);

    /// <summary>
    /// Returns what FindLinked reports about the account behind this sign-in; nothing is linked by
    /// this method itself.
    /// </summary>
    [Route(UserHandler.GetUserWithFacebookId)]
    public static AccountLinkData GetUserWithFacebookId(Player player, string? fbId, string? fbToken) =>
        player.FindLinked(SignInServices.Facebook, fbId, fbToken);

    [Route(UserHandler.GetUserWithAppleId)]
    public static AccountLinkData GetUserWithAppleId(Player player, string? appleId, string? appleToken) =>
        player.FindLinked(SignInServices.Apple, appleId, appleToken);

    [Route(UserHandler.GetUserWithGamecenterId)]
    public static AccountLinkData GetUserWithGamecenterId(Player player, string? gamecenterId, string? gamecenterToken) =>
        player.FindLinked(SignInServices.GameCenter, gamecenterId, gamecenterToken);

    [Route(UserHandler.GetUserWithGoogleplayId)]
    public static AccountLinkData GetUserWithGoogleplayId(Player player, string? googleplayId, string? googleplayToken) =>
        player.FindLinked(SignInServices.Google, googleplayId, googleplayToken);
}
