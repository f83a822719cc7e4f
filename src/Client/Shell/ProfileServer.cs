using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Social.Legions;

namespace Duskroll.Shell;

/// <summary>Sends the profile's own requests to the account server.</summary>
public sealed class ProfileServer : IProfileServer
{
    private bool _isPacksSyncDue;

    private static MetagameHandlerClient Server => App.GetMetagameHandlerClient();

    public void GetInventory() => Server.GetInventory();

    public void UpdateEquippedAmmos(IReadOnlyList<UniqueId> ammos) => App.UpdateEquippedAmmos(ammos);

    public void UpdatePlayerClan() => App.UpdatePlayerClan();

    public void SyncActivityLogs(Action answered) => Server.SyncActivityLogs(answered);

    /// <summary>Sends the states of all packs once a frame: a list of packs starts many cycles at once, and the next requests would have
    /// to wait for all answers.</summary>
    public void SyncPacksStates()
    {
        if (_isPacksSyncDue)
            return;
        _isPacksSyncDue = true;
        Host.Current.Post(() =>
        {
            _isPacksSyncDue = false;
            Server.SyncPacksStates();
        });
    }
}
