namespace Duskroll.Services.Modules.AdsModule;

/// The settings of one provider.
public abstract class ProviderData : ModuleData
{
    /// Takes over a value that the server has set for a provider; else what stands there stays.
    public static void LoadProviderConfig(string providerId, string configId, ref string outConfig)
    {
        if (Ads.Config.providersSetup.GetValueOrDefault(providerId)?.GetValueOrDefault(configId) is { Length: > 0 } value)
            outConfig = value;
    }
}
