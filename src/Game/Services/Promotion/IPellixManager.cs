namespace Duskroll.Services.Promotion;

/// Knows which other game is recommended now.
public interface IPellixManager
{
    PellixConfigData? Config { get; }

    /// By their addresses.
    IReadOnlyDictionary<string, Picture> CacheIcons { get; }

    void Init();
}
