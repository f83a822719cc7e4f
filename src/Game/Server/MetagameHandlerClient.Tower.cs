using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server.Routes;

namespace Duskroll.Server;

/// <summary>The fortune tower. The server keeps its state; each request updates the profile before its task ends.</summary>
public sealed partial class MetagameHandlerClient
{
    public NetworkCoroutineTask<FortuneTower?> GetFortuneTower() => AskForTower(MetagameHandler.GetFortuneTower);

    /// <summary>Starts a climb; <paramref name="type"/> is the payment: "free" or "gold".</summary>
    public NetworkCoroutineTask<FortuneTower?> StartFortuneTower(string type) =>
        AskForTower(MetagameHandler.StartFortuneTower, ("type", type));

    /// <summary>Reveals the card at an index.</summary>
    public NetworkCoroutineTask<FortuneTower?> UpadteFortuneTower(int index) =>
        AskForTower(MetagameHandler.UpadteFortuneTower, ("index", index));

    /// <summary>Continues after a lost climb, paid with "gold" or an "ad".</summary>
    public NetworkCoroutineTask<FortuneTower?> ResurgenceFortuneTower(string type) =>
        AskForTower(MetagameHandler.ResurgenceFortuneTower, ("type", type));

    /// <summary>Ends the climb: "claim" collects the rewards, "abandon" gives them up.</summary>
    public NetworkCoroutineTask<FortuneTower?> CompleteFortuneTower(string type) =>
        AskForTower(MetagameHandler.CompleteFortuneTower, ("type", type));

    private NetworkCoroutineTask<FortuneTower?> AskForTower(string route, params (string Key, object? Value)[] body) =>
        Ask(route, Hold.Nothing, () => CreateUserIdMessage(body), static reply =>
        {
            if (Json.Read<FortuneTower>(reply["fortuneTower"]) is not { } tower)
                return null;
            return App.UserProfile!.FortuneTowerData = tower;
        });
}
