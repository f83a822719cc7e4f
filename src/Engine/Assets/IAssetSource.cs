namespace Duskroll.Engine.Assets;

/// <summary>A source of content files, by relative path with slashes. Thread-safe.</summary>
public interface IAssetSource
{
    string Name { get; }

    bool Has(string file);

    /// <summary>The content of a file, or null when it doesn't exist.</summary>
    byte[]? Read(string file);
}
