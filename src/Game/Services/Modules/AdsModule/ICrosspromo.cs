namespace Duskroll.Services.Modules.AdsModule;

/// <summary>A provider of ads for the maker's own games.</summary>
public interface ICrosspromo
{
    /// <summary>Sets a handler that is called whenever an ad has been loaded.</summary>
    void SetCacheEventHandler(Action handler);
}
