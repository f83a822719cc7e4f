using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server.Routes;
using Duskroll.Tracking;

namespace Duskroll.Server;

/// <summary>The season's orders. Each request updates the profile before its task ends.</summary>
public sealed partial class MetagameHandlerClient
{
    public NetworkCoroutineTask<MilitaryMerit?> GetMilitaryMerit(int category) =>
        AskForMerit(MetagameHandler.GetMilitaryMerit, category, merit =>
        {
            if (category == Activity.MilitaryMeritCategory_0)
                Analytics.TrackMilitaryReach(merit.totalScores);
        });

    /// <summary>Claims the rewards of a step: "base", "extra" or "all".</summary>
    public NetworkCoroutineTask<MilitaryMerit?> ClaimMilitaryMerit(int category, int target, string rewardType) =>
        AskForMerit(MetagameHandler.ClaimMilitaryMerit, category, null, ("target", target), ("rewardType", rewardType));

    /// <summary>Buys the score that is missing for a step.</summary>
    public NetworkCoroutineTask<MilitaryMerit?> ConvertMilitaryMerit(int category, int target) =>
        AskForMerit(MetagameHandler.ConvertMilitaryMerit, category, null, ("target", target));

    [Unused]
    public NetworkCoroutineTask<MilitaryMerit?> OffsetMilitaryMerit(int category, int days) =>
        AskForMerit(MetagameHandler.OffsetMilitaryMerit, category, null, ("days", days));

    /// <summary>Reports points for the season's order. The server limits them to what the last battles can have brought.</summary>
    public NetworkCoroutineTask<MilitaryMerit?> UpadteMilitaryMerit(int category, int score) =>
        AskForMerit(MetagameHandler.UpadteMilitaryMerit, category, null, ("score", score));

    private NetworkCoroutineTask<MilitaryMerit?> AskForMerit(
        string route, int category, Action<MilitaryMerit>? stored, params (string Key, object? Value)[] body) =>
        Ask(route, Hold.Profile, () => CreateUserIdMessage([("category", category), .. body]), reply =>
        {
            if (Json.Read<MilitaryMerit>(reply["militaryMerit"]) is not { } merit)
                return null;
            App.UserProfile!.AllMilitaryMeritData[merit.category] = merit;
            stored?.Invoke(merit);
            return merit;
        });
}
