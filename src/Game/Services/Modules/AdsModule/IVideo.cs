/*
 * Has no Cache method, so Ads only checks IsReady before Show.
 */
namespace Duskroll.Services.Modules.AdsModule;

public interface IVideo : IProvider
{
    bool IsReady();

    void Show(string placement, Action<bool>? completed);
}
