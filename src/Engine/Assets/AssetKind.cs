namespace Duskroll.Engine.Assets;

/// <summary>Defines how assets of one type are found and loaded.</summary>
public sealed class AssetKind<T> where T : class
{
    /// <summary>Folder of the files, with a trailing slash. Asset names don't contain it.</summary>
    public string Folder { get; init; } = "";

    /// <summary>File extensions, the preferred one first. Asset names don't contain them.</summary>
    public string[] Endings { get; init; } = [""];

    /// <summary>Creates the asset from its name and file content; returns null when the file has another format.</summary>
    public required Func<string, byte[], T?> Load { get; init; }

    /// <summary>Creates the placeholder for missing assets; it should be noticeable.</summary>
    public Func<T>? StandIn { get; init; }

    /// <summary>Whether <see cref="Load"/> is thread-safe, so that it can run in the background.</summary>
    public bool LoadsApart { get; init; }
}
