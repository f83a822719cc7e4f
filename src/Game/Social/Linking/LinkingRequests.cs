/*
 * Adds the link, removal and lookup requests to App as static extension members, so that the
 * account links can call them like its own. They forward to the metagame client and return its
 * task unchanged.
 */
using Duskroll.Players.Records;
using Duskroll.Server;

namespace Duskroll.Social.Linking;

/// <summary>Requests to the account server for the external sign-ins that are linked to the account.</summary>
public static class LinkingRequests
{
    extension(App)
    {
        // LinkAccountTask takes SUCCESS as linked and turns other codes into a LinkFail; a faulted
        // task makes it fall back to LoginNeeded.
        public static Task<UrResponseCode> LinkFacebookAccount(string socialId, string token) =>
            Server.LinkFacebookAccount(socialId, token);

        public static Task<UrResponseCode> LinkAppleAccount(string socialId, string token) => Server.LinkAppleAccount(socialId, token);

        [Unused]
        public static Task<UrResponseCode> LinkGameCenterAccount(string socialId, string token) =>
            Server.LinkGameCenterAccount(socialId, token);

        public static Task<UrResponseCode> LinkGooglePlayAccount(string socialId, string token) =>
            Server.LinkGooglePlayAccount(socialId, token);

        public static Task<UrResponseCode> RemoveFacebookAccount(string socialId, string token) =>
            Server.RemoveFacebookAccount(socialId, token);

        public static Task<UrResponseCode> RemoveAppleAccount(string socialId, string token) => Server.RemoveAppleAccount(socialId, token);

        [Unused]
        public static Task<UrResponseCode> RemoveGameCenterAccount(string socialId, string token) =>
            Server.RemoveGameCenterAccount(socialId, token);

        public static Task<UrResponseCode> RemoveGooglePlayAccount(string socialId, string token) =>
            Server.RemoveGooglePlayAccount(socialId, token);

        // A null result means that the sign-in has no account yet, which leads to the Empty state;
        // a failure has to arrive as a faulted task to be told apart.
        public static Task<AccountLinkData?> GetUserWithFacebookId(string socialId, string token) =>
            Server.GetUserWithFacebookId(socialId, token);

        public static Task<AccountLinkData?> GetUserWithAppleId(string socialId, string token) =>
            Server.GetUserWithAppleId(socialId, token);

        [Unused]
        public static Task<AccountLinkData?> GetUserWithGameCenterId(string socialId, string token) =>
            Server.GetUserWithGameCenterId(socialId, token);

        // The social id is the e-mail address here, as GooglePlayLinkAccount passes GetEmail().
        public static Task<AccountLinkData?> GetUserWithGooglePlayId(string socialId, string token) =>
            Server.GetUserWithGooglePlayId(socialId, token);
    }

    /// <summary>
    /// Asked for anew at each use instead of being stored, so a request goes to the client that App
    /// returns at that moment.
    /// </summary>
    private static MetagameHandlerClient Server => App.GetMetagameHandlerClient();
}
