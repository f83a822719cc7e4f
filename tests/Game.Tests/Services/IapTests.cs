/*
 * Takes purchases through the Iap module and the Android binding against a scripted store, from
 * the start to consumption. Open builds the store, starts Iap and turns its events into notes,
 * which the tests compare in order. The store's answers arrive with a frame, so each test runs one
 * before it looks at them.
 */
using System.Globalization;
using Duskroll.Engine.Platform;
using Duskroll.Services.Modules;
using Duskroll.Tests.Core;

namespace Duskroll.Tests.Services;

public sealed class IapTests : RunTest
{
    [Fact]
    public void WithoutAKeyNothingIsSoldAndNothingFails()
    {
        Iap.InitializedEvent += e => Note($"ready {e.Success}");
        // IapData is left without a public key, so Initialize must report failure and Buy must do
        // nothing instead of throwing.
        Host.Put(new IapData());
        Iap.Initialize(["gold"], null);
        Iap.Buy("gold", "store");
        Assert.Equal(["ready False"], Taken());
        Assert.False(Iap.Initialized || Iap.CanMakePayments || Iap.IsPayingUser);
    }

    [Fact]
    public void APurchaseGoesFromTheStoreToItsConsumption()
    {
        var billing = Open(
            new ScriptedBilling.Product("gold", "Gold", "4.99 €", "EUR", 4_990_000), new("vip", "VIP", "9.99 €", "EUR", 9_990_000));
        // One outcome is queued, so only the first purchase is cancelled and the later ones
        // succeed. "silver" fails because the store has no such product.
        billing.Outcomes.Enqueue("USER_CANCELED");
        Iap.Buy("gold", "store");
        Iap.Buy("gold", "store");
        Iap.Buy("silver", "store");
        Iap.BuySubscription("vip", "store");
        Frame();
        Assert.Equal(["gold False Cancel", "gold True None", "silver False Fail", "vip True None", "vip runs True"], Taken());
        Assert.True(Iap.HasProduct("gold") && Iap.IsPayingUser);
        Iap.ConsumeItem("gold");
        Frame();
        Assert.Equal(["consumed gold True"], Taken());
        // Consumption ends the ownership, which is why HasProduct turns from true to false.
        Assert.False(Iap.HasProduct("gold"));
        Assert.Throws<ArgumentException>(() => Iap.Buy("gold", "store", quantity: 2));
    }

    /// <summary>
    /// The percentage is a discount, and the price before it is shown: 3.99 at 20 percent is 3.99 /
    /// 0.8 = 4.9875, shown as 4.99. 1.99 at 50 percent gives 3.98, shown as 4. The currency sign
    /// keeps its side.
    /// </summary>
    [Theory]
    [InlineData("4.99 €", 4_990_000, 0, "4.99 €")]
    [InlineData("4.99 €", 3_990_000, 20, "4.99 €")]
    [InlineData("1,99 €", 1_990_000, 50, "4 €")]
    [InlineData("$1,299.00", 1_299_000_000, 50, "$2598")]
    public void APriceIsShownAsTheStoreWritesIt(string price, long micros, int percent, string shown)
    {
        // Fixes the decimal sign, which would otherwise depend on the machine's language.
        CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
        Open(new ScriptedBilling.Product("gold", "Gold", price, "EUR", micros));
        Assert.Equal(shown, Iap.GetItemPrice("gold", percent));
    }

    [Fact]
    public void AMessageThatCantBeReadIsDropped()
    {
        var billing = new ScriptedBilling(Host);
        Host.Get<PlatformServices>().Billing = billing;
        var binding = AndroidBillingBinding.Instance!;
        binding.OnPurchaseFinished += (info, result) => Note($"{info.Sku} {result} {info.SubscriptionExpiration:u}");
        binding.Initialize("key", [], []);
        // The first message has too few fields and the second has "perhaps" where True or False
        // belongs. Each is logged as an error, hence two. The third is read, with its result in
        // capitals and its milliseconds as a UTC time.
        billing.Say("onPurchaseFinished", "gold;order");
        billing.Say("onPurchaseFinished", "gold;order;token;perhaps;0;SUCCESS");
        billing.Say("onPurchaseFinished", "gold;order;token;True;1700000000999;user_canceled");
        Frame();
        Assert.Equal(["gold USER_CANCELED 2023-11-14 22:13:20Z"], Taken());
        Assert.Equal(2, Logged.Count(l => l.StartsWith("Error")));
    }

    private ScriptedBilling Open(params ScriptedBilling.Product[] products)
    {
        var billing = new ScriptedBilling(Host, products);
        Host.Get<PlatformServices>().Billing = billing;
        Host.Put(new IapData { AndroidPublicKey = " key " });
        Iap.Initialize([.. products.Select(p => p.Id)], null);
        Frame();
        Iap.PurchaseEvent += t =>
        {
            Note($"{t.ProductSku} {t.Success} {t.Error}");
            // Subscriptions give a second note, so "vip" appears twice in the list and "gold" once
            // for each purchase.
            if (t.IsSubscription)
                Note($"{t.ProductSku} runs {new Iap.SubscriptionEvent { Expiration = t.SubscriptionExpiration }.IsActive}");
        };
        Iap.ConsumeEvent += e => Note($"consumed {e.ProductSku} {e.Success}");
        return billing;
    }
}
