using System.Text.Json.Nodes;
using Duskroll.Players.Records;
using Duskroll.Server;

namespace Duskroll.Players;

/// <summary>Requests about the player's account and its linked sign-ins.</summary>
public static class PlayerRequests
{
    extension(App)
    {
        public static Task<bool> GetInventory() => Server.GetInventory();

        public static Task<bool> ConsumeInventoryItem(UniqueId inventoryItemId) => Server.ConsumeInventoryItem(inventoryItemId);

        public static Task<JsonObject?> GetPlayerStoredData() => Server.GetPlayerStoredData();

        public static Task<BotDetectorCaptchaAnswer> ClearBotFlag(string captchaAnswer) => Server.ClearBotFlag(captchaAnswer);

        public static string BuildCaptchaHttpUrl() => Server.BuildCaptchaHttpUrl();

        public static ChatHostInfo ChatHostInfo() => Server.ChatHosts;

        /// <summary>Reports a visit to another game's page, which is rewarded once.</summary>
        public static Task<bool> ReportVisit(string url, int reward) => Server.SetPellix(url).Then(_ =>
        {
            // A profile reloaded meanwhile already includes the reward.
            if (App.UserProfile is not { } player || player.PellixSaveUrl.Contains(url))
                return;
            player.HardCurrency += reward;
            player.PellixSaveUrl = [.. player.PellixSaveUrl, url];
        });

        /// <summary>Refills the energy of a new player. If the server refuses, the profile is reloaded.</summary>
        public static void RefilEnergy()
        {
            Server.RefilEnergy();
            var player = App.UserProfile!;
            player.Energy = player.MaxEnergy;
        }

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

        public static Task<AccountLinkData?> GetUserWithFacebookId(string socialId, string token) =>
            Server.GetUserWithFacebookId(socialId, token);

        public static Task<AccountLinkData?> GetUserWithAppleId(string socialId, string token) =>
            Server.GetUserWithAppleId(socialId, token);

        [Unused]
        public static Task<AccountLinkData?> GetUserWithGameCenterId(string socialId, string token) =>
            Server.GetUserWithGameCenterId(socialId, token);

        public static Task<AccountLinkData?> GetUserWithGooglePlayId(string socialId, string token) =>
            Server.GetUserWithGooglePlayId(socialId, token);
    }

    private static MetagameHandlerClient Server => App.GetMetagameHandlerClient();
}
