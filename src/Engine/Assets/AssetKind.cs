namespace Duskroll.Engine.Assets;

/// <summary>How one kind of asset is made from the files of the content.</summary>
public sealed class AssetKind<T> where T : class
{
    /// <summary>Where its files lie, with a slash at the end; names of assets leave it out.</summary>
    public string Folder { get; init; } = "";

    /// <summary>The endings that its files may have, the preferred one first; names of assets leave them out, too.</summary>
    public string[] Endings { get; init; } = [""];

    /// <summary>Makes the asset from its name and its file; none when the file is no such thing.</summary>
    public required Func<string, byte[], T?> Load { get; init; }

    /// <summary>What is shown when there is no such asset. It should be seen.</summary>
    public Func<T>? StandIn { get; init; }

    /// <summary>Whether it can be made on any thread, that is, from nothing but its file.</summary>
    public bool LoadsApart { get; init; }
}
