namespace Duskroll.Services.Modules.AdsModule;

public interface IInterstitial : IProvider
{
    bool IsReady();

    /// Gets one ready for the next time.
    void Cache();

    void Show(string placement, Action<bool>? completed);
}
