using Duskroll.Services.Modules;

namespace Duskroll.Services.Unused;

/// <summary>Settings of an ad provider.</summary>
public abstract class ProviderData : ModuleData
{
    /// <summary>Overwrites a value with the configured one, if there is any.</summary>
    public static void LoadProviderConfig(string providerId, string configId, ref string outConfig)
    {
        if (Modules.AdsModule.Ads.Config.providersSetup.GetValueOrDefault(providerId)?.GetValueOrDefault(configId) is { Length: > 0 } value)
            outConfig = value;
    }
}
