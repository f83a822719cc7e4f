namespace Duskroll.Services.Modules.AdsModule;

/// Speaks for our own games.
public interface ICrosspromo
{
    /// Called whenever it has something new at hand.
    void SetCacheEventHandler(Action handler);
}
