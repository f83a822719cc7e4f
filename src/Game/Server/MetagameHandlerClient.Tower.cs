using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server.Routes;

namespace Duskroll.Server;

/// The fortune tower. The server keeps the climb; each answer's state is in the profile when the task ends.
public sealed partial class MetagameHandlerClient
{
    public NetworkCoroutineTask<FortuneTower?> GetFortuneTower() => AskForTower(MetagameHandler.GetFortuneTower);

    /// Paid as the type says: "free" or "gold".
    public NetworkCoroutineTask<FortuneTower?> StartFortuneTower(string type) => AskForTower(MetagameHandler.StartFortuneTower, ("type", type));

    /// Turns a card.
    public NetworkCoroutineTask<FortuneTower?> UpadteFortuneTower(int index) => AskForTower(MetagameHandler.UpadteFortuneTower, ("index", index));

    /// Goes on after a fall, for "gold" or an "ad".
    public NetworkCoroutineTask<FortuneTower?> ResurgenceFortuneTower(string type) => AskForTower(MetagameHandler.ResurgenceFortuneTower, ("type", type));

    /// Ends the climb: "claim" takes what was found, "abandon" leaves it.
    public NetworkCoroutineTask<FortuneTower?> CompleteFortuneTower(string type) => AskForTower(MetagameHandler.CompleteFortuneTower, ("type", type));

    private NetworkCoroutineTask<FortuneTower?> AskForTower(string route, params (string Key, object? Value)[] body) =>
        Ask(route, Hold.Nothing, () => CreateUserIdMessage(body), static reply =>
        {
            if (Json.Read<FortuneTower>(reply["fortuneTower"]) is not { } tower)
                return null;
            return App.UserProfile!.FortuneTowerData = tower;
        });
}
