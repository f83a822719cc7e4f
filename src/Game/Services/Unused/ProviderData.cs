using Duskroll.Services.Modules;

namespace Duskroll.Services.Unused;

/// <summary>The settings of one provider.</summary>
public abstract class ProviderData : ModuleData
{
    /// <summary>Takes over a value that the server has set for a provider; else what stands there stays.</summary>
    public static void LoadProviderConfig(string providerId, string configId, ref string outConfig)
    {
        if (Modules.AdsModule.Ads.Config.providersSetup.GetValueOrDefault(providerId)?.GetValueOrDefault(configId) is { Length: > 0 } value)
            outConfig = value;
    }
}
