using System.Collections;
using System.Text.Json.Nodes;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server.Routes;
using Duskroll.Services.Ads;

namespace Duskroll.Server;

/// <summary>Matchmaking, parties and tournaments, and what battles bring. A matchmaking request only starts the search: the room is pushed
/// later.</summary>
public sealed partial class MetagameHandlerClient
{
    /// <summary>Region for matchmaking; empty when the player hasn't chosen one.</summary>
    public string RoomRegion { get; set; } = "";

    private (string Key, object? Value)[] ChosenRegion => RoomRegion == "" ? [] : [("region", RoomRegion)];

    private static (string Key, object? Value) ExpectedEnergy => ("expectedEnergy", App.UserProfile!.Energy);

    /// <summary>Searches a match; the server chooses the map when <paramref name="mapId"/> is empty.</summary>
    public NetworkCoroutineTask<AsyncRoomResponse> FindMatch(UniqueId modeId, UniqueId mapId) =>
        Find(
            MetagameHandler.GetRoomServer,
            () => CreateMessage([("uid", SignedIn.Id), ("modeId", modeId), .. Map(mapId), ("energy", SignedIn.Energy), .. ChosenRegion]));

    public NetworkCoroutineTask<AsyncRoomResponse> FindPartyMatch(UniqueId partyId, UniqueId clanId) =>
        Find(
            BattleHandler.GetRoomServer,
            () => CreateUserIdMessage([("partyId", partyId), ("clanId", clanId), ExpectedEnergy, .. ChosenRegion]));

    public NetworkCoroutineTask<AsyncRoomResponse> FindTournamentMatch(UniqueId tournamentId) =>
        Find(
            TournamentHandler.GetRoomServer,
            () => CreateMessage([("uid", SignedIn.Id), ("tournamentId", tournamentId), ExpectedEnergy, .. ChosenRegion]));

    /// <summary>Room servers' host names by region.</summary>
    public NetworkCoroutineTask<Dictionary<string, List<string>>?> GetRoomServerIps() =>
        AskAbout<Dictionary<string, List<string>>>(MetagameHandler.GetRoomAvailableRegions);

    public NetworkCoroutineTask<UserBattleHistory?> GetBattleHistory(UniqueId playerPublicId) =>
        Ask<UserBattleHistory>(MetagameHandler.GetBattleHistory, Hold.Profile, () => CreateMessage(("userPublicId", playerPublicId)));

    /// <summary>Returns the status of the player's last online battle.</summary>
    public NetworkCoroutineTask<LastBattleStatus> GetLastBattleStatus() => GetLastBattleStatus(() => CreateUserIdMessage());

    /// <summary>Like <see cref="GetLastBattleStatus()"/>, after the connection was lost during a battle. Connects for this request alone,
    /// without ending the connection of another device on which the player may play by now.</summary>
    public NetworkCoroutineTask<LastBattleStatus> ConnectForLastBattleStatus()
    {
        return this.StartNetworkTask<LastBattleStatus>(ConnectAndAsk());

        IEnumerator ConnectAndAsk()
        {
            var connection = Connect(App.Env, isVisit: true);
            yield return connection;
            // Servers end their battles before they are updated.
            if (connection.Outcome == ConnectionResult.WrongVersion)
                yield return LastBattleStatus.Over;
            if (connection.Outcome != ConnectionResult.Success)
                throw Disconnected();
            var (client, status) = (_client, GetLastBattleStatus(static () => []));
            yield return status;
            // The player may be on his way home, with a new connection.
            if (client == _client)
                Disconnect();
            // Demand would take Over, the default value, for a refusal.
            status.Rethrow();
            yield return status.Result;
        }
    }

    private NetworkCoroutineTask<LastBattleStatus> GetLastBattleStatus(Func<JsonObject> message) =>
        Ask(
            BattleHandler.IsFighting, Hold.Nothing, message,
            static reply => Member<bool>(reply, "isFighting") ? LastBattleStatus.Running
                : Member<bool>(reply, "isRefunded") ? LastBattleStatus.Refunded : LastBattleStatus.Over);

    /// <summary>Reports an offline match; <paramref name="result"/> is the player's part of the match report.</summary>
    public NetworkCoroutineTask<bool> OfflineMatchEnd(JsonObject result) =>
        Tell(MetagameHandler.OfflineMatchEnded, Hold.ProfileElseResync, () => CreateMessage(("result", result)));

    /// <summary>Doubles the reward of a battle. An empty <paramref name="battleId"/> means the last one.</summary>
    public NetworkCoroutineTask<bool> GetExtraBattleReward(
        PlacementData id, DateTime watchedTime, int scoreToGive, UniqueId battleId = default) =>
        Ask(
            UserHandler.GetExtraBattleReward,
            Hold.ProfileElseResync,
            () =>
            {
                var message = CreateUserIdMessage(("adid", id.UniqueId), ("timestamp", watchedTime), ("scoreToGive", scoreToGive));
                if (battleId != UniqueId.Empty)
                    message["battleId"] = $"{battleId}";
                return message;
            },
            reply =>
            {
                var user = UserOf(reply);
                var profile = App.UserProfile!;
                profile.Stats = profile.Stats with { Battles = user.totalBattles, Score = user.totalScore };
                return true;
            });

    public NetworkCoroutineTask<CreateFriendlyBattle> CreateFriendlyBattleParty(UniqueId clanId, UniqueId modeId, UniqueId mapId) =>
        Ask(
            BattleHandler.CreateParty,
            Hold.Nothing,
            () => CreateUserIdMessage([("clanId", clanId), ("modeId", modeId), .. Map(mapId), ExpectedEnergy]),
            static reply => new CreateFriendlyBattle { successful = true, error = DeserializeError(reply) },
            static reply => new CreateFriendlyBattle { error = DeserializeError(reply) });

    public NetworkCoroutineTask<JoinFriendlyBattle> JoinFriendlyBattleParty(UniqueId partyId, UniqueId clanId) =>
        Ask(
            BattleHandler.JoinParty,
            Hold.Nothing,
            () => CreateUserIdMessage(("partyId", partyId), ("clanId", clanId)),
            static reply => new JoinFriendlyBattle { party = Json.Read<FriendlyBattleParty.Party>(reply), error = DeserializeError(reply) },
            static reply => new JoinFriendlyBattle { error = DeserializeError(reply) });

    public NetworkCoroutineTask<bool> LeaveFriendlyBattleParty(UniqueId partyId, UniqueId clanId) =>
        Tell(BattleHandler.LeaveParty, Hold.Nothing, ("partyId", partyId), ("clanId", clanId));

    public NetworkCoroutineTask<bool> ReadyOnFriendlyBattleParty(UniqueId partyId) => ChangeStateOnParty(partyId, true);

    public NetworkCoroutineTask<bool> NotReadyOnFriendlyBattleParty(UniqueId partyId) => ChangeStateOnParty(partyId, false);

    public NetworkCoroutineTask<FriendlyBattleParty.Parties?> GetPartiesForClan(UniqueId clanId) =>
        Ask<FriendlyBattleParty.Parties>(BattleHandler.GetPartiesForClan, Hold.Nothing, ("clanId", clanId));

    /// <summary>Returns whether the clan mate that the player waits for is online or in a battle.</summary>
    public NetworkCoroutineTask<MateStatus> GetMateStatus(UniqueId publicId) =>
        Ask(
            BattleHandler.IsMateAway, Hold.Nothing, () => CreateUserIdMessage(("mateId", publicId)),
            static reply => Member<bool>(reply, "isFighting") ? MateStatus.Fighting
                : Member<bool>(reply, "isAway") ? MateStatus.Away : MateStatus.Here);

    public NetworkCoroutineTask<bool> UpdatePartyMap(UniqueId partyId, UniqueId modeId, UniqueId mapId) =>
        Tell(BattleHandler.UpdatePartyMap, Hold.Nothing, [("partyId", partyId), .. Map(mapId), ("modeId", modeId)]);

    public NetworkCoroutineTask<UserTournaments?> GetTournaments(UniqueId publicId) =>
        Ask<UserTournaments>(TournamentHandler.GetTournaments, Hold.Nothing, ("publicId", publicId));

    public NetworkCoroutineTask<UserTournament?> EnterTournament(UniqueId publicId, UniqueId tournamentId) =>
        Ask<UserTournament>(TournamentHandler.EnterTournament, Hold.Nothing, ("publicId", publicId), ("tournamentId", tournamentId));

    /// <summary>A refusal may also be returned as the rewards' error.</summary>
    public NetworkCoroutineTask<ChestRewards?> CollectTournamentRewards(UniqueId publicId, UniqueId tournamentId) =>
        AskFor<ChestRewards>(
            "chestRewards", TournamentHandler.CollectTournamentReward, ("publicId", publicId), ("tournamentId", tournamentId));

    private static (string Key, object? Value)[] Map(UniqueId mapId) => mapId == default ? [] : [("mapId", mapId)];

    private NetworkCoroutineTask<AsyncRoomResponse> Find(string route, Func<JsonObject> message) =>
        Ask(
            route, Hold.Nothing, message,
            static reply => new AsyncRoomResponse(reply),
            static reply => new AsyncRoomResponse(DeserializeError(reply)));

    /// <summary>Reloads the profile when the server refuses because its fuel differs from the game's.</summary>
    private NetworkCoroutineTask<bool> ChangeStateOnParty(UniqueId partyId, bool ready) =>
        Ask(
            BattleHandler.ChangeStateOnParty,
            Hold.Nothing,
            () => CreateUserIdMessage(("partyId", partyId), ("ready", ready), ExpectedEnergy),
            static _ => true,
            reply =>
            {
                if (DeserializeError(reply)?.IsMismatch() == true)
                    ProfileUpdateFailed.Raise();
                return false;
            });
}
