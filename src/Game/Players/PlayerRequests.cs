using System.Text.Json.Nodes;
using Duskroll.Players.Records;
using Duskroll.Server;

namespace Duskroll.Players;

/// <summary>Requests about the player's account and about other players.</summary>
public static class PlayerRequests
{
    extension(App)
    {
        public static Task<bool> GetInventory() => Server.GetInventory();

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

        public static Task<UserProfile?> GetPublicUserProfile(UniqueId userId) => Server.GetPublicUserProfile(userId);

        public static Task<UserBattleHistory?> GetUserBattleHistory(UniqueId publicId) => Server.GetBattleHistory(publicId);

        /// <summary>Reports a player's misconduct to the moderators.</summary>
        public static Task<bool> ReportAbuse(UniqueId offenderPublicId, AbuseReason? reason, JsonObject? metadata) =>
            Server.ReportAbuse(offenderPublicId, reason, metadata);
    }

    private static MetagameHandlerClient Server => App.GetMetagameHandlerClient();
}
