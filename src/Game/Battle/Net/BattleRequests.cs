using System.Text.Json.Nodes;
using Duskroll.Data;
using Duskroll.Engine.Storage;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Services;

namespace Duskroll.Battle.Net;

/// <summary>Requests to the account server that lead into a battle: matchmaking, squads, cups and battles between legions.</summary>
public static class BattleRequests
{
    extension(App)
    {
        /// <summary>A claim for extra rewards that the account server hasn't answered, or null. Stored on this device for each
        /// account.</summary>
        public static ExtraRewardClaim? PendingExtraReward
        {
            get => Preferences.GetRecord<ExtraRewardClaim>(OwedKey) is { } wish
                && GameData.Current.AdsPlacements.Get(wish.placement) != null ? wish : null;
            set => Save(OwedKey, value);
        }

        /// <summary>Report of an offline battle that the account server hasn't answered, or null. Stored on this device for each account,
        /// as the JSON that was sent: the server recognises a repeated report by its text.</summary>
        public static JsonObject? UnsentOfflineMatch
        {
            get => Preferences.GetRecord<JsonObject>(UnsentKey);
            private set => Save(UnsentKey, value);
        }

        /// <summary>Asks the server to count the player's last battle once more.</summary>
        public static Task<bool> ClaimExtraReward(ExtraRewardClaim wish)
        {
            App.PendingExtraReward = wish;
            return Count(wish, UniqueId.Empty);
        }

        /// <summary>Retries a claim without an answer. Safe when the server has counted it already: it names the battle.</summary>
        public static Task<bool> RetryExtraReward(ExtraRewardClaim wish) => Count(wish, wish.battle);

        public static Task<LastBattleStatus> GetLastBattleStatus() => Server.GetLastBattleStatus();

        /// <summary>Like <see cref="GetLastBattleStatus"/>, during a battle, which goes on without a connection to the account
        /// server.</summary>
        public static Task<LastBattleStatus> GetStatusOfThisBattle() =>
            App.IsMetagameConnected ? Server.GetLastBattleStatus() : Server.ConnectForLastBattleStatus();

        /// <summary>Starts matchmaking; the room arrives later as a push message.</summary>
        public static Task<AsyncRoomResponse> FindMatch(UniqueId modeId, UniqueId mapId) => Server.FindMatch(modeId, mapId);

        public static Task<AsyncRoomResponse> FindPartyMatch(UniqueId partyId, UniqueId clanId) => Server.FindPartyMatch(partyId, clanId);

        public static Task<AsyncRoomResponse> FindTournamentMatch(UniqueId tournamentId) => Server.FindTournamentMatch(tournamentId);

        public static Task<CreateFriendlyBattle> CreateFriendlyBattleParty(UniqueId clanId, UniqueId modeId, UniqueId mapId) =>
            Server.CreateFriendlyBattleParty(clanId, modeId, mapId);

        public static Task<JoinFriendlyBattle> JoinFriendlyBattleParty(UniqueId partyId, UniqueId clanId) =>
            Server.JoinFriendlyBattleParty(partyId, clanId);

        public static Task<bool> LeaveFriendlyBattleParty(UniqueId partyId, UniqueId clanId) =>
            Server.LeaveFriendlyBattleParty(partyId, clanId);

        public static Task<bool> ReadyOnFriendlyBattleParty(UniqueId partyId) => Server.ReadyOnFriendlyBattleParty(partyId);

        public static Task<bool> NotReadyOnFriendlyBattleParty(UniqueId partyId) => Server.NotReadyOnFriendlyBattleParty(partyId);

        public static Task<bool> UpdatePartyMap(UniqueId partyId, UniqueId modeId, UniqueId mapId) =>
            Server.UpdatePartyMap(partyId, modeId, mapId);

        public static Task<FriendlyBattleParty.Parties?> GetPartiesForClan(UniqueId clanId) => Server.GetPartiesForClan(clanId);

        public static Task<MateStatus> GetMateStatus(UniqueId publicId) => Server.GetMateStatus(publicId);

        public static Task<UserTournaments?> GetTournaments(UniqueId publicId) => Server.GetTournaments(publicId);

        /// <summary>Fetches the player's cups again. Answers that arrive out of order are ignored.</summary>
        public static void UpdateTournaments()
        {
            var cups = Host.Current.Get<CupRequests>();
            var number = ++cups.Asked;
            App.GetTournaments(App.UserProfile!.PublicId).OnFinished((Task<UserTournaments?> answer) =>
            {
                if (answer.IsFaulted || number < cups.Answered || App.UserProfile is not { } player)
                    return;
                cups.Answered = number;
                player.Tournaments = answer.Result;
            });
        }

        public static Task<UserTournament?> EnterTournament(UniqueId publicId, UniqueId tournamentId) =>
            Server.EnterTournament(publicId, tournamentId);

        public static Task<ChestRewards?> CollectTournamentRewards(UniqueId publicId, UniqueId tournamentId) =>
            Server.CollectTournamentRewards(publicId, tournamentId);

        /// <summary>Starts the tutorial battle, offline against bots. Its end completes the tutorial.</summary>
        public static void GoToOnboardingBattle() =>
            App.NetworkManager.StartOfflineClient(new MatchInfo(GameData.Current.OnboardingBattle.UniqueId));

        /// <summary>Starts an offline battle against bots.</summary>
        public static void GoToOfflineBattle()
        {
            App.UserProfile!.TodayBattleTimes = 1;
            var isShort = ABTestManager.GetConfig<ABTestManager.OfflineMatchConfig>(ABTestManager.Test.OfflineMatch).ShortMatch;
            var play = isShort ? GameData.Current.OfflineShortBattle : GameData.Current.OfflineBattle;
            App.NetworkManager.StartOfflineClient(new MatchInfo(play.UniqueId));
        }

        /// <summary>Reports the result of an offline battle; returns whether the server accepted it. Without an answer, the next sign-in
        /// sends it again, also after a restart of the game.</summary>
        public static Task<bool> OfflineMatchEnd(MatchEndBattleHistoryInfo userInfo)
        {
            App.OfflineMatchEndResend(userInfo);
            return App.OfflineMatchEnd(App.UnsentOfflineMatch!);
        }

        /// <summary>Sends a stored report, and deletes it once the server has answered, whatever the answer.</summary>
        public static Task<bool> OfflineMatchEnd(JsonObject report) => Server.OfflineMatchEnd(report).OnFinished((Task<bool> answer) =>
        {
            if (!answer.IsFaulted)
                App.UnsentOfflineMatch = null;
        });

        /// <summary>Stores the result of an offline battle for the next sign-in. It replaces an earlier one.</summary>
        public static void OfflineMatchEndResend(MatchEndBattleHistoryInfo userInfo) =>
            App.UnsentOfflineMatch = userInfo.CreatePlayerJson();
    }

    private static MetagameHandlerClient Server => App.GetMetagameHandlerClient();

    private static Preferences Preferences => Host.Current.Get<Preferences>();

    private static string OwedKey => $"OwedCount_{App.UserProfile!.PublicId}";

    private static string UnsentKey => $"UnsentBattle_{App.UserProfile!.PublicId}";

    /// <summary>Stored at once, since the request that follows may be sent before the frame ends.</summary>
    private static void Save(string key, object? record)
    {
        Preferences.SetRecord(key, record);
        Preferences.Save();
    }

    /// <summary>Sends a claim for extra rewards. Also counts the placement's use locally, except for videos, which only the server
    /// counts.</summary>
    private static Task<bool> Count(ExtraRewardClaim wish, UniqueId battle)
    {
        var (player, placement) = (App.UserProfile!, GameData.Current.AdsPlacements[wish.placement]);
        return Server.GetExtraBattleReward(placement, App.ServerTime, wish.score, battle).OnFinished((Task<bool> answer) =>
        {
            if (!answer.IsFaulted)
                App.PendingExtraReward = null;
        }).Then(_ =>
        {
            if (!wish.isVideo && player.GetAdsPlacementState(placement) is { } state)
            {
                state.CycleCount++;
                state.Pay(App.ServerTime);
            }
            player.HardCurrency -= placement.CurrencyReward.HardCurrency;
        });
    }

    /// <summary>A claim to count a battle more than once, as an ad placement offers.</summary>
    public sealed class ExtraRewardClaim
    {
        public UniqueId placement, battle;
        public int score;
        public bool isVideo;
    }

    private sealed class CupRequests
    {
        public int Asked { get; set; }

        public int Answered { get; set; }
    }
}
