namespace Duskroll.Services.Promotion;

/// <summary>Provides the currently recommended game.</summary>
public interface IPellixManager
{
    PellixConfigData? Config { get; }

    /// <summary>Downloaded icons by URL.</summary>
    IReadOnlyDictionary<string, Picture> CacheIcons { get; }

    void Init();
}
