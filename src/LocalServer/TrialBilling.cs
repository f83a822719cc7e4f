using Duskroll.Career;
using Duskroll.Core;
using Duskroll.Core.Ids;
using Duskroll.Data;
using Duskroll.Engine.Platform;
using Duskroll.Events;
using Duskroll.LocalServer.Accounts;
using Duskroll.Players;
using Duskroll.Services.Modules;
using Duskroll.Shop;

namespace Duskroll.LocalServer;

/// <summary>A test store for real money that takes none. Like a real one, it reports a payment to the account server before the game hears
/// of it.</summary>
public static class TrialBilling
{
    private const int Micros = 1_000_000;

    /// <summary>Installs the store, which is used from the next sign-in on. The account server may start later.</summary>
    public static ScriptedBilling Open(Host game, Func<AccountServer?> accounts) =>
        Open(game, (payment, answer) => answer(accounts()?.Use(payment.UserId, payment.Credit).AsTask().GetAwaiter().GetResult() == true));

    /// <summary>Sells when <paramref name="tell"/> could report the payment; its result arrives on the game's thread.</summary>
    public static ScriptedBilling Open(Host game, Action<Payment, Action<bool>> tell)
    {
        using var _ = game.Enter();
        var run = UniqueId.Generate();
        var products = GameData.Current.Products.Select(product => new ScriptedBilling.Product(
            product.ToString(), product.Name, FormattableString.Invariant($"${product.ExpectedPriceDollars:0.00}"),
            "USD", (long)(product.ExpectedPriceDollars * Micros), GetVipTime(product)));
        // Order numbers restart with each run, so its id is added to them.
        var billing = new ScriptedBilling(game, [.. products])
        {
            Buying = (product, purchase, answer) => tell(
                new(App.UserProfile!.Id, product, $"{run}/{purchase.OrderId}", purchase.Expiration), answer),
        };
        game.Get<PlatformServices>().Billing = billing;
        game.Put(new IapData { AndroidPublicKey = "trial" });
        return billing;
    }

    private static TimeSpan? GetVipTime(IapId product) =>
        GameData.Current.Packs.FirstOrDefault(pack => pack.BaseStoreInfo.IapId == product)?.ClaimablesFactories.OfType<VipFactoryData>()
            .FirstOrDefault()?.VipChange.Duration;

    /// <summary>A payment as a store reports it to the account server. <c>PaidUntil</c> is set for subscriptions.</summary>
    public sealed record Payment(UniqueId UserId, string Product, string Order, DateTime? PaidUntil)
    {
        public bool Credit(Player player)
        {
            player.BuyForMoney(Product, Order, PaidUntil);
            return true;
        }
    }
}
