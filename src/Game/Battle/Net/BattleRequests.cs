using Duskroll.Data;
using Duskroll.Engine.Storage;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Services;

namespace Duskroll.Battle.Net;

/// <summary>What players ask the account server on the way into a battle: for a room, alone or as a party, and for the clans' battles at a
/// set hour.</summary>
public static class BattleRequests
{
    extension(App)
    {
        /// <summary>What the account server hasn't answered after the player's last battle. The device keeps it for him, while the game is
        /// closed and while others play here, too.</summary>
        public static SecondCount? OwedCount
        {
            get => Json.Read<SecondCount>(Preferences.GetText(OwedKey, "null")) is { } wish
                && GameData.Current.AdsPlacements.Get(wish.placement) != null ? wish : null;
            set
            {
                Preferences.Set(OwedKey, Json.Text(value));
                Preferences.Save();
            }
        }

        /// <summary>Counts the last battle once more.</summary>
        public static Task<bool> CountBattleAgain(SecondCount wish)
        {
            App.OwedCount = wish;
            return Count(wish, UniqueId.Empty);
        }

        /// <summary>Asks again for what had no answer. It may have been counted all the same, or be no more his last battle.</summary>
        public static Task<bool> CountOwedBattle(SecondCount wish) => Count(wish, wish.battle);

        public static Task<bool> IsFighting() => Server.IsFighting();

        /// <summary>The room itself comes as a push.</summary>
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

        public static Task<bool> IsMateAway(UniqueId publicId) => Server.IsMateAway(publicId);

        public static Task<UserTournaments?> GetTournaments(UniqueId publicId) => Server.GetTournaments(publicId);

        /// <summary>Fetches the player's cups again. What was asked later counts, whatever arrives last.</summary>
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

        /// <summary>The first battle, against bots on this machine. Its end ends the tutorial.</summary>
        public static void GoToOnboardingBattle() =>
            App.NetworkManager.StartOfflineClient(new MatchInfo(GameData.Current.OnboardingBattle.UniqueId));

        /// <summary>A battle against bots on this machine.</summary>
        public static void GoToOfflineBattle()
        {
            App.UserProfile!.TodayBattleTimes = 1;
            var isShort = ABTestManager.GetConfig<ABTestManager.OfflineMatchConfig>(ABTestManager.Test.OfflineMatch).ShortMatch;
            var play = isShort ? GameData.Current.OfflineShortBattle : GameData.Current.OfflineBattle;
            App.NetworkManager.StartOfflineClient(new MatchInfo(play.UniqueId));
        }

        /// <summary>Tells how an offline battle ended. The task's result is whether the server agrees.</summary>
        public static Task<bool> OfflineMatchEnd(MatchEndBattleHistoryInfo userInfo) => Server.OfflineMatchEnd(userInfo.CreatePlayerJson());
    }

    private static MetagameHandlerClient Server => App.GetMetagameHandlerClient();

    private static Preferences Preferences => Host.Current.Get<Preferences>();

    private static string OwedKey => $"OwedCount_{App.UserProfile!.PublicId}";

    /// <summary>A video that was watched for it is counted by the server alone.</summary>
    private static Task<bool> Count(SecondCount wish, UniqueId battle)
    {
        var (player, placement) = (App.UserProfile!, GameData.Current.AdsPlacements[wish.placement]);
        return Server.GetExtraBattleReward(placement, App.ServerTime, wish.score, battle).OnFinished((Task<bool> answer) =>
        {
            if (!answer.IsFaulted)
                App.OwedCount = null;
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

    /// <summary>A wish to have a battle count more than once, as a placement offers it.</summary>
    public sealed class SecondCount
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
