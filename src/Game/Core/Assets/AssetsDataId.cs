/*
 * Holds the hash and checksum that name one version of the catalogue's bundle, and builds the
 * bundle's file name from them. An id is written with SaveToJson and read back with LoadFromJson.
 * Equality, operators and hash code rest on the hash alone, so two ids can be equal while their
 * file names differ.
 */
using System.Text.Json.Nodes;
using Duskroll.Engine.Assets;

namespace Duskroll.Core.Assets;

/// <summary>Identifies a catalogue by the hash of its bundle. The checksum is ignored in comparisons.</summary>
public struct AssetsDataId(string? hash, uint crc) : IEquatable<AssetsDataId>
{
    /// <summary>
    /// The default value, with a null hash and checksum 0. It equals any id whose hash is null.
    /// </summary>
    [Unused]
    public static readonly AssetsDataId Invalid;

    private string? _hash = hash;
    private uint _crc = crc;

    public static string DefaultName => nameof(AssetsDataId);

    public readonly string? Hash => _hash;

    public readonly uint Crc => _crc;

    public readonly string AssetBundleName => AssetsData.DefaultName.ToLowerInvariant();

    /// <summary>
    /// Hash "ab12" and checksum 77 give "assetsdata_ab12_77", the same pattern as the file name of
    /// a bundle without a variant.
    /// </summary>
    public readonly string AssetBundleFileName => $"{AssetBundleName}_{_hash}_{_crc}";

    /// <summary>Id of the catalogue that was installed with the application; <see cref="Invalid"/> when there is none.</summary>
    [Unused]
    public static AssetsDataId LoadFromResources() =>
        Host.Current.Get<AssetStore>().ReadText($"{DefaultName}.json") is { } json ? LoadFromJson(json) : Invalid;

    public static AssetsDataId LoadFromJson(string json) => Json.ReadStored<AssetsDataId>(json);

    public static bool operator ==(AssetsDataId a, AssetsDataId b) => a.Equals(b);

    public static bool operator !=(AssetsDataId a, AssetsDataId b) => !a.Equals(b);

    /// <summary>
    /// The keys are spelled like the private fields. An existing file is overwritten.
    /// </summary>
    public readonly void SaveToJson(string path) =>
        File.WriteAllText(path, Json.Text(new JsonObject { ["_hash"] = _hash, ["_crc"] = _crc }));

    public readonly bool Equals(AssetsDataId other) => _hash == other._hash;

    public override readonly bool Equals(object? obj) => obj is AssetsDataId other && Equals(other);

    public override readonly int GetHashCode() => _hash?.GetHashCode() ?? 0;

    public override readonly string ToString() => $"AssetSystem.AssetsDataId [Hash={_hash}, Crc={_crc}]";
}
