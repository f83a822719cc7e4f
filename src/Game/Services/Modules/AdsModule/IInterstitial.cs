namespace Duskroll.Services.Modules.AdsModule;

public interface IInterstitial : IProvider
{
    bool IsReady();

    /// <summary>Gets one ready for the next time.</summary>
    void Cache();

    void Show(string placement, Action<bool>? completed);
}
