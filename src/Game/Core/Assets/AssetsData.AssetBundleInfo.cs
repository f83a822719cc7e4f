namespace Duskroll.Core.Assets;

public sealed partial class AssetsData
{
    /// <summary>One bundle of a catalogue.</summary>
    public sealed partial class AssetBundleInfo
    {
        private string _name = "";
        private string _hash = "";
        private uint _crc;
        private long _size;
        private bool _hasVariant;
        private bool _isScene;
        private List<int> _dependenciesIndexes = [];
        private List<AssetInfo> _assets = [];

        public AssetBundleInfo()
        {
        }

        public AssetBundleInfo(
            string name, string hash, uint crc, long size, bool hasVariant, bool isScene, IEnumerable<int> dependencies,
            IEnumerable<AssetInfo> assets)
        {
            (_name, _hash, _crc, _size, _hasVariant, _isScene) = (name, hash, crc, size, hasVariant, isScene);
            (_dependenciesIndexes, _assets) = ([.. dependencies], [.. assets]);
        }

        /// <summary>With a variant, it ends with a point and the variant's name.</summary>
        public string Name => _name;

        public string Hash => _hash;

        public uint Crc => _crc;

        public long Size => _size;

        [Unused]
        public bool HasVariant => _hasVariant;

        /// <summary>It holds scenes rather than assets.</summary>
        [Unused]
        public bool IsScene => _isScene;

        /// <summary>All bundles that must be open beside this one, also those that only they need.</summary>
        public IReadOnlyList<int> DependenciesIndexes => _dependenciesIndexes;

        public IReadOnlyList<AssetInfo> Assets => _assets;

        public string BaseName => _hasVariant ? _name[.._name.LastIndexOf('.')] : _name;

        public string VariantName => _hasVariant ? _name[(_name.LastIndexOf('.') + 1)..] : "";

        [Unused]
        public string BuiltName => BaseName + Variant;

        /// <summary>The bundle's file, wherever it lies.</summary>
        public string FileName => $"{BaseName}_{_hash}_{_crc}{Variant}";

        private string Variant => _hasVariant ? "." + VariantName : "";
    }
}
