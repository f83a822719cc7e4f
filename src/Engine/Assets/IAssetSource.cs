namespace Duskroll.Engine.Assets;

/// Holds files of the content, by their path with slashes. It can be asked from any thread.
public interface IAssetSource
{
    string Name { get; }

    bool Has(string file);

    /// The file's bytes, or none when it is not there.
    byte[]? Read(string file);
}
