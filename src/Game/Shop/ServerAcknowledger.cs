using System.Collections;
using Duskroll.Crates;
using Duskroll.Server;

namespace Duskroll.Shop;

/// <summary>Has the server agree to what it alone knows the contents of, before it is paid.</summary>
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
        // No answer is none to build a purchase on, either: the player can try again.
        ackable.Acked = request.Outcome;
        if (!ackable.Acked && !order.IsFinished)
            order.Fault(Store.OrderError.AckMismatch, null);
    }
}
