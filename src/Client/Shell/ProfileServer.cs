using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Social.Legions;

namespace Duskroll.Shell;

/// <summary>Asks the account server what the profile wants by itself.</summary>
public sealed class ProfileServer : IProfileServer
{
    private static MetagameHandlerClient Server => App.GetMetagameHandlerClient();

    public void GetInventory() => Server.GetInventory();

    public void UpdateEquippedAmmos(IReadOnlyList<UniqueId> ammos) => App.UpdateEquippedAmmos(ammos);

    public void UpdatePlayerClan() => App.UpdatePlayerClan();

    public void SyncActivityLogs(Action answered) => Server.SyncActivityLogs(answered);

    public void SyncPacksStates() => Server.SyncPacksStates();
}
