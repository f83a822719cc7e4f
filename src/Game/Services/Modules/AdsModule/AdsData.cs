namespace Duskroll.Services.Modules.AdsModule;

public sealed class AdsData : ModuleData
{
    public Ads.AdsConfig adsConfig = new();

    /// <summary>The same record all along: what is changed in it lasts as long as the run.</summary>
    public static Ads.AdsConfig Config => (Load<AdsData>() ?? Host.Current.Get<AdsData>()).adsConfig;

    public override object? ConfigObject => adsConfig;
}
