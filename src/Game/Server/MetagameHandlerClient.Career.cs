/*
 * Builds the requests for missions, the new player score event and VIP login points, and turns the
 * replies into records. Calls that return missions parse the reply in a lambda of their own,
 * because they have to copy App.ServerTimeOffset into the records before the caller gets them. The
 * message lambdas read SignedIn and OwnClan when they run, so a request carries the state of that
 * moment and not that of the call.
 */
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Server.Routes;

namespace Duskroll.Server;

/// <summary>Missions of the player and his clan, and the gifts for levels and VIP.</summary>
public sealed partial class MetagameHandlerClient
{
    /// <summary>The clan's id for a message; nothing when the player is in none.</summary>
    private (string Key, object? Value)[] OwnClan => SignedIn.ClanId == default ? [] : [("clanId", SignedIn.ClanId)];

    /// <summary>Loads all missions. The time zone is in minutes.</summary>
    public NetworkCoroutineTask<Missions?> AskForMissions(double timeZone) =>
        Ask(
            MetagameHandler.GetMissions,
            Hold.ProfileElseResync,
            () => CreateUserIdMessage([("publicId", SignedIn.PublicId), ("tz", timeZone), .. OwnClan]),
            reply =>
            {
                var missions = Json.Read<Missions>(reply)!;
                // Both parts have to be in the reply, clanMission even for a player without a
                // clan: the ! only silences the compiler, and a null part would throw here.
                missions.dailyMissions!.serverTimeOffset = App.ServerTimeOffset;
                missions.clanMission!.serverTimeOffset = App.ServerTimeOffset;
                return missions;
            });

    public NetworkCoroutineTask<FullClanMission?> AskForClanMission() =>
        Ask(
            MetagameHandler.GetFullClanMission,
            Hold.ProfileElseResync,
            () => CreateMessage([("publicId", SignedIn.PublicId), .. OwnClan]),
            reply =>
            {
                var mission = Json.Read<FullClanMission>(reply)!;
                mission.clanMission!.serverTimeOffset = App.ServerTimeOffset;
                return mission;
            });

    public NetworkCoroutineTask<DailyMissions?> CollectDailyMissionReward(UniqueId dmId) =>
        Ask(
            MetagameHandler.ClaimDailyMissionReward,
            Hold.ProfileElseResync,
            () => CreateUserIdMessage(("dmId", dmId), ("hardCurrency", SignedIn.HardCurrency)),
            reply =>
            {
                // The reply is the daily missions themselves, so the offset is set on the top
                // object and not on a nested part as in AskForMissions.
                var missions = Json.Read<DailyMissions>(reply)!;
                missions.serverTimeOffset = App.ServerTimeOffset;
                return missions;
            });

    /// <summary>Loads each clan member's contribution.</summary>
    [Unused]
    public NetworkCoroutineTask<ClanContribution?> GetClanMissionContributions() =>
        Ask<ClanContribution>(MetagameHandler.GetClanMissionContributions, Hold.Profile, () => CreateMessage(OwnClan));

    public NetworkCoroutineTask<ClanMissions?> CollectClanMissionReward() =>
        Ask(
            MetagameHandler.ClaimClanMissionReward,
            Hold.ProfileElseResync,
            () => CreateUserIdMessage([("hardCurrency", SignedIn.HardCurrency), .. OwnClan]),
            reply =>
            {
                var mission = Json.Read<ClanMissions>(reply)!;
                mission.serverTimeOffset = App.ServerTimeOffset;
                return mission;
            });

    /// <summary>
    /// The assignment is also the lambda's value: the event replaces NewPlayerScoreData in the
    /// profile and goes to the caller. A reply that reads as null therefore clears the stored event
    /// as well.
    /// </summary>
    public NetworkCoroutineTask<NewPlayerScoreEvent?> GetNewPlayerScoreActivity() =>
        Ask(MetagameHandler.GetNewPlayerScoreActivity, Hold.Profile, () => CreateUserIdMessage(), static reply =>
            App.UserProfile!.NewPlayerScoreData = Json.Read<NewPlayerScoreEvent>(reply));

    /// <summary>
    /// Doesn't assign NewPlayerScoreData itself, unlike GetNewPlayerScoreActivity.
    /// </summary>
    public NetworkCoroutineTask<ClanWarRewards?> ClaimNewPlayerScoreActivityReward(string target) =>
        Ask<ClanWarRewards>(MetagameHandler.ClaimNewPlayerScoreActivity, Hold.Profile, ("target", target));

    /// <summary>The time zone is in minutes.</summary>
    public NetworkCoroutineTask<VipLoginPoints?> GetVipLoginPoints(int timezone) =>
        Ask<VipLoginPoints>(StoreHandler.AskForVipPointsLogin, Hold.Nothing, ("tz", timezone));
}
