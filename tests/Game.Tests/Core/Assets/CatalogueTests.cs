/*
 * Checks the small types behind the catalogue without a host or server: how file names are put
 * together, how ids are printed and compared, and how OrderedSet treats duplicates.
 */
using Duskroll.Core.Assets;
using Duskroll.Core.Assets.Unused;

namespace Duskroll.Tests.Core.Assets;

public class CatalogueTests
{
    /// <summary>
    /// The variant is what follows the last dot and moves behind hash and crc:
    /// "maps/old.harbour.hd" becomes "maps/old.harbour_aa_7.hd". The earlier dot stays part of the
    /// base name.
    /// </summary>
    [Theory]
    [InlineData("tanks/gnat", false, "tanks/gnat", "", "tanks/gnat_aa_7")]
    [InlineData("maps/old.harbour.hd", true, "maps/old.harbour", "hd", "maps/old.harbour_aa_7.hd")]
    public void TheVariantStaysAtTheEndOfTheFileName(string name, bool hasVariant, string baseName, string variant, string file)
    {
        var info = new AssetsData.AssetBundleInfo(name, "aa", 7, 1, hasVariant, false, [], []);
        Assert.Equal((baseName, variant, name, file), (info.BaseName, info.VariantName, info.BuiltName, info.FileName));
    }

    [Fact]
    public void ACatalogueIsNamedByItsHash()
    {
        // This crc is larger than an int can hold, so it must be read as an unsigned or wider
        // number.
        var id = AssetsDataId.LoadFromJson("""{ "_hash": "00ff", "_crc": 4000000000 }""");
        Assert.Equal("assetsdata_00ff_4000000000", id.AssetBundleFileName);
        Assert.Equal("AssetSystem.AssetsDataId [Hash=00ff, Crc=4000000000]", id.ToString());
        // Only the hash decides: the crc is 1 here and 4000000000 there, yet the ids are equal.
        Assert.True(id == new AssetsDataId("00ff", 1));
        Assert.True(id != AssetsDataId.Invalid && AssetsDataId.Invalid == default);
    }

    [Fact]
    public void IdentifiersAreTheSameWhateverTheyAreTypedFor()
    {
        var id = new AssetId("a", 1);
        Assert.True(
            id.Equals(new SpriteId("a", 1)) && new SpriteId("a", 1).Equals(id) && id.GetHashCode() == new MeshId("a", 1).GetHashCode());
        Assert.False(id == new AssetId("A", 1) || id == new AssetId("a", 2) || id == null || new AssetId(null, 0) == new AssetId("", 0));
    }

    [Fact]
    public void ASetKeepsItsOrder()
    {
        var set = new OrderedSet<string>(StringComparer.OrdinalIgnoreCase);
        // Four items but three added, because "C" equals "c" under this comparer.
        Assert.Equal(3, set.AddRange(["c", "a", "C", "b"]));
        Assert.False(set.Add("A"));
        Assert.True(set.Remove("A"));
        Assert.Equal(["c", "b"], set);
        set.RemoveAll(s => s == "c");
        Assert.True(set.Add("c") && set.Contains("B") && set[1] == "c");
    }
}
