/*
 * Lets Ads load with Cache, check IsReady and then call Show.
 */
namespace Duskroll.Services.Modules.AdsModule;

public interface IInterstitial : IProvider
{
    bool IsReady();

    /// <summary>Loads the next ad.</summary>
    void Cache();

    void Show(string placement, Action<bool>? completed);
}
