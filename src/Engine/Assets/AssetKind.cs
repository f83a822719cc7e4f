namespace Duskroll.Engine.Assets;

/// How one kind of asset is made from the files of the content.
public sealed class AssetKind<T> where T : class
{
    /// Where its files lie, with a slash at the end; names of assets leave it out.
    public string Folder { get; init; } = "";

    /// The endings that its files may have, the preferred one first; names of assets leave them out, too.
    public string[] Endings { get; init; } = [""];

    /// Makes the asset from its name and its file; none when the file is no such thing.
    public required Func<string, byte[], T?> Load { get; init; }

    /// What is shown when there is no such asset. It should be seen.
    public Func<T>? StandIn { get; init; }

    /// Whether it can be made on any thread, that is, from nothing but its file.
    public bool LoadsApart { get; init; }
}
