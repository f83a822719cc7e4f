using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Social.Legions;

namespace Duskroll.Shell;

/// <summary>Sends the profile's own requests to the account server.</summary>
public sealed class ProfileServer : IProfileServer
{
    private static MetagameHandlerClient Server => App.GetMetagameHandlerClient();

    public void GetInventory() => Server.GetInventory();

    public void UpdateEquippedAmmos(IReadOnlyList<UniqueId> ammos) => App.UpdateEquippedAmmos(ammos);

    public void UpdatePlayerClan() => App.UpdatePlayerClan();

    public void SyncActivityLogs(Action answered) => Server.SyncActivityLogs(answered);

    public void SyncPacksStates() => Server.SyncPacksStates();
}
