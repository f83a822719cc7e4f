namespace Duskroll.Services.Promotion;

/// <summary>Knows which other game is recommended now.</summary>
public interface IPellixManager
{
    PellixConfigData? Config { get; }

    /// <summary>By their addresses.</summary>
    IReadOnlyDictionary<string, Picture> CacheIcons { get; }

    void Init();
}
