/*
 * Checks what callers get from the platform services when no platform is behind them, how scripted
 * purchases run, and that preferences override the device's own values. Answers come through
 * events and callbacks, which the tests turn into text with Note and compare through Taken.
 * Scripted billing holds its answers back until the next Frame.
 */
using Duskroll.Engine.Platform;
using Duskroll.Engine.Storage;

namespace Duskroll.Engine.Tests.Platform;

public sealed class PlatformTests : HostTest
{
    [Fact]
    public void WithoutAPlatformEveryServiceAnswersThatItIsNotThere()
    {
        var services = Host.Get<PlatformServices>();
        services.Billing.Told += (_, text) => Note(text);
        services.Billing.Buy("gold", "store", null);
        services.Ads.Load(IAds.AdKind.Rewarded, "any", null, (ad, _) => Note($"ad {ad != null}"));
        services.SignIn.SignIn("any", isSilent: false, answer => Note($"account {answer.Account != null}"));
        services.Sharing.Share("Duskroll", "come", shared => Note($"shared {shared}"));
        // The answers are there without a frame in between, one for each request, so no caller is
        // left waiting.
        Assert.Equal(["gold;;;False;0;FAILED", "ad False", "account False", "shared Unknown"], Taken());
        Assert.False(services.Billing.IsAvailable || services.Ads.CanRequest || services.Consent.ShouldAskForConsent());
    }

    [Fact]
    public void PurchasesCanBeTriedOut()
    {
        var billing = new ScriptedBilling(Host, new ScriptedBilling.Product("gold", "Gold", "4.99 €", "EUR", 4_990_000));
        billing.Told += (message, text) => Note($"{message} {text}");
        // Just the first purchase uses this outcome. The second succeeds, the third fails because
        // gold is then owned, and silver fails because it is not among the products. Failed
        // purchases use up order numbers too.
        billing.Outcomes.Enqueue("USER_CANCELED");
        foreach (var id in new[] { "gold", "gold", "gold", "silver" })
            billing.Buy(id, "store", null);
        Assert.Empty(Taken());
        Frame();
        Assert.Equal(
            [
                "onPurchaseFinished gold;order-1;token-1;False;0;USER_CANCELED", "onPurchaseFinished gold;order-2;token-2;False;0;SUCCESS",
                "onPurchaseFinished gold;order-3;token-3;False;0;PRODUCT_ALREADY_OWNED",
                "onPurchaseFinished silver;order-4;token-4;False;0;SKU_INVALID",
            ],
            Taken());
        billing.Consume("gold");
        Frame();
        Assert.Equal(["onConsumeFinished gold;True"], Taken());
        // Consuming has taken gold out of the owned products.
        Assert.Empty(billing.Owned);
    }

    [Fact]
    public void ASettingOverridesWhatTheDeviceTells()
    {
        var device = Host.Get<Device>();
        var settings = Host.Get<Preferences>();
        Assert.NotEmpty(device.Language);
        // The device was fetched before this, so it has to look up the preferences when asked.
        settings.Set(Device.RegionKey, "FR");
        settings.Set(Device.LanguageKey, "fr");
        settings.Set(Device.ReachabilityKey, "Carrier");
        Assert.Equal(("FR", "fr", Reachability.Carrier), (device.Region, device.Language, device.Reachability));
    }
}
