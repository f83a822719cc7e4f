using Duskroll.Shop;
using Duskroll.Social.Chat;

namespace Duskroll.Battle.Net;

// What the battle's overlay asks for. A match against bots has no room server that could answer.
public sealed partial class TankNetworkManager
{
    /// A player of the battle called something.
    public event Action<InGameChatController.InGameChatMessage>? ReceivedMessageEvent;

    public void NotifyMessageReceived(InGameChatController.InGameChatMessage message) => ReceivedMessageEvent?.Invoke(message);

    /// Takes up a lost connection again.
    public void Reconnect()
    {
        if (!OfflineMode && ClientState.Status == ClientState.StatusType.Disconnected)
            ClientState.Status = ClientState.StatusType.Reconnecting;
    }

    /// Answers whether there is a room server to buy from.
    public bool SendServerPurchasePack(PackItemData pack) => false;
}
