using Duskroll.Core;
using Duskroll.Core.Ids;
using Duskroll.Data;
using Duskroll.Engine.Platform;
using Duskroll.LocalServer.Accounts;
using Duskroll.Players;
using Duskroll.Services.Modules;

namespace Duskroll.LocalServer;

/// A store for real money that takes none, for trying purchases out. Like a real one it tells the account server of a payment
/// before it tells the game.
public static class TrialBilling
{
    private const int Micros = 1_000_000;

    /// Has the run sell by it, from the next sign-in on. The server may still be on its way.
    public static ScriptedBilling Open(Host game, Func<AccountServer?> accounts)
    {
        using var _ = game.Enter();
        var run = UniqueId.Generate();
        var products = GameData.Current.Products.Select(product => new ScriptedBilling.Product(
            product.ToString(), product.Name, FormattableString.Invariant($"${product.ExpectedPriceDollars:0.00}"), "USD", (long)(product.ExpectedPriceDollars * Micros)));
        var billing = new ScriptedBilling(game, [.. products]);
        billing.Buying = (product, purchase) =>
        {
            if (accounts() is not { } server)
                return false;
            // Orders are counted anew in each run.
            return server.Use(App.UserProfile!.Id, player =>
            {
                player.BuyForMoney(product, $"{run}/{purchase.OrderId}", purchase.Expiration);
                return true;
            }).AsTask().GetAwaiter().GetResult();
        };
        game.Get<PlatformServices>().Billing = billing;
        game.Put(new IapData { AndroidPublicKey = "trial", IsTrial = true });
        return billing;
    }
}
