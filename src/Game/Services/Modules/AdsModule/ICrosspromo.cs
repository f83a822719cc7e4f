namespace Duskroll.Services.Modules.AdsModule;

/// <summary>Speaks for our own games.</summary>
public interface ICrosspromo
{
    /// <summary>Called whenever it has something new at hand.</summary>
    void SetCacheEventHandler(Action handler);
}
