using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server.Routes;

namespace Duskroll.Server;

/// <summary>The fortune tower. The server keeps the climb; each answer's state is in the profile when the task ends.</summary>
public sealed partial class MetagameHandlerClient
{
    public NetworkCoroutineTask<FortuneTower?> GetFortuneTower() => AskForTower(MetagameHandler.GetFortuneTower);

    /// <summary>Paid as the type says: "free" or "gold".</summary>
    public NetworkCoroutineTask<FortuneTower?> StartFortuneTower(string type) =>
        AskForTower(MetagameHandler.StartFortuneTower, ("type", type));

    /// <summary>Turns a card.</summary>
    public NetworkCoroutineTask<FortuneTower?> UpadteFortuneTower(int index) =>
        AskForTower(MetagameHandler.UpadteFortuneTower, ("index", index));

    /// <summary>Goes on after a fall, for "gold" or an "ad".</summary>
    public NetworkCoroutineTask<FortuneTower?> ResurgenceFortuneTower(string type) =>
        AskForTower(MetagameHandler.ResurgenceFortuneTower, ("type", type));

    /// <summary>Ends the climb: "claim" takes what was found, "abandon" leaves it.</summary>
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
