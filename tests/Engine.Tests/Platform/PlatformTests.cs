using Duskroll.Engine.Platform;
using Duskroll.Engine.Storage;
using static Duskroll.Engine.Platform.IBilling;

namespace Duskroll.Engine.Tests.Platform;

public sealed class PlatformTests : HostTest
{
    [Fact]
    public void WithoutAPlatformEveryServiceAnswersThatItIsNotThere()
    {
        var services = Host.Get<PlatformServices>();
        services.Billing.Buy("gold", (outcome, _) => Note(outcome.ToString()));
        services.Ads.Show(IAds.AdKind.Rewarded, watched => Note($"ad {watched}"));
        services.SignIn.SignIn("any", account => Note($"account {account != null}"));
        services.Sharing.Share("Duskroll", "come", shared => Note($"shared {shared}"));
        Assert.Equal(["Failed", "ad False", "account False", "shared False"], Taken());
        Assert.False(services.Billing.IsAvailable || services.Ads.IsReady(IAds.AdKind.Interstitial) || services.Consent.MustAsk);
    }

    [Fact]
    public void PurchasesCanBeTriedOut()
    {
        var billing = new ScriptedBilling(new Product("gold", "Gold", "4.99 €", "EUR", 4_990_000));
        billing.Outcomes.Enqueue(PurchaseOutcome.Cancelled);
        foreach (var id in new[] { "gold", "gold", "gold", "silver" })
            billing.Buy(id, (outcome, purchase) => Note($"{outcome} {purchase?.OrderId}"));
        billing.Consume("gold", consumed => Note($"{consumed}"));
        Assert.Equal(["Cancelled ", "Bought order-1", "OwnedAlready ", "NoSuchProduct ", "True"], Taken());
        Assert.Empty(billing.Purchases);
    }

    [Fact]
    public void ASettingOverridesWhatTheDeviceTells()
    {
        var device = Host.Get<Device>();
        var settings = Host.Get<Preferences>();
        Assert.NotEmpty(device.Language);
        settings.Set(Device.RegionKey, "FR");
        settings.Set(Device.LanguageKey, "fr");
        settings.Set(Device.ReachabilityKey, "Carrier");
        Assert.Equal(("FR", "fr", Reachability.Carrier), (device.Region, device.Language, device.Reachability));
    }
}
