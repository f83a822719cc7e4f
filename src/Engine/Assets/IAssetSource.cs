namespace Duskroll.Engine.Assets;

/// <summary>Holds files of the content, by their path with slashes. It can be asked from any thread.</summary>
public interface IAssetSource
{
    string Name { get; }

    bool Has(string file);

    /// <summary>The file's bytes, or none when it is not there.</summary>
    byte[]? Read(string file);
}
