using System.Collections;
using Duskroll.Crates;
using Duskroll.Server;

namespace Duskroll.Shop;

/// <summary>Asks the server to confirm a purchase before its payment, for packs whose contents only the server knows.</summary>
public sealed class ServerAcknowledger : Component, Store.IAcknowledger
{
    private static readonly Dictionary<string, object> _nothing = [];

    public void Ack(Store.Order order, Store.IAckable ackable) => StartRoutine(Ask(order, ackable));

    public static IReadOnlyDictionary<string, object> GetAckRequestData(Store.IAckable ackable) =>
        ackable is PackItemData.Item { Category: PackItemData.PackCategory.PiggyBank } && App.PiggyBankManager is { } bank
            ? bank.GetAckRequestData()
            : _nothing;

    private static IEnumerator Ask(Store.Order order, Store.IAckable ackable)
    {
        var request = App.GetMetagameHandlerClient().Acknowledge(GetAckRequestData(ackable));
        yield return request;
        // Without an answer the order fails, too, and the player can try again.
        ackable.Acked = request.Outcome;
        if (!ackable.Acked && !order.IsFinished)
            order.Fault(Store.OrderError.AckMismatch, null);
    }
}
