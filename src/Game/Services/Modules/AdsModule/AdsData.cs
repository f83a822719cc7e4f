namespace Duskroll.Services.Modules.AdsModule;

public sealed class AdsData : ModuleData
{
    public Ads.AdsConfig adsConfig = new();

    /// <summary>Always the same instance, so that changes apply to the whole run.</summary>
    public static Ads.AdsConfig Config => (Load<AdsData>() ?? Host.Current.Get<AdsData>()).adsConfig;

    public override object? ConfigObject => adsConfig;
}
