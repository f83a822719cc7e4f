namespace Duskroll.Core.Assets;

/// <summary>Identifies an asset that is loaded on demand: the GUID of its file, and the object inside that file.</summary>
public class AssetId : IEquatable<AssetId>
{
    private readonly int _fileId;
    private readonly string? _guid;

    public AssetId()
    {
    }

    public AssetId(string? guid, int fileId) => (_guid, _fileId) = (guid, fileId);

    public string? Guid => _guid;

    public int FileId => _fileId;

    public static bool operator ==(AssetId? a, AssetId? b) => a is null ? b is null : a.Equals(b);

    public static bool operator !=(AssetId? a, AssetId? b) => !(a == b);

    /// <summary>The type parameter of derived ids is ignored.</summary>
    public bool Equals(AssetId? other) => other is not null && Guid == other.Guid && FileId == other.FileId;

    public override bool Equals(object? obj) => Equals(obj as AssetId);

    public override int GetHashCode() => string.IsNullOrEmpty(Guid) ? 0 : Guid.GetHashCode() ^ FileId;

    public override string ToString() => $"AssetSystem.AssetId [Guid={Guid}, FileId={FileId}]";
}
