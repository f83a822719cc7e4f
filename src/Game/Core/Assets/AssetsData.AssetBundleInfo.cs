namespace Duskroll.Core.Assets;

public sealed partial class AssetsData
{
    /// <summary>A bundle's entry in a catalogue.</summary>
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

        /// <summary>Contains the variant's name after a dot, when there is one.</summary>
        public string Name => _name;

        public string Hash => _hash;

        public uint Crc => _crc;

        public long Size => _size;

        [Unused]
        public bool HasVariant => _hasVariant;

        /// <summary>True when the bundle contains scenes instead of assets.</summary>
        [Unused]
        public bool IsScene => _isScene;

        /// <summary>Indexes of all bundles that this one needs, also indirectly.</summary>
        public IReadOnlyList<int> DependenciesIndexes => _dependenciesIndexes;

        public IReadOnlyList<AssetInfo> Assets => _assets;

        public string BaseName => _hasVariant ? _name[.._name.LastIndexOf('.')] : _name;

        public string VariantName => _hasVariant ? _name[(_name.LastIndexOf('.') + 1)..] : "";

        [Unused]
        public string BuiltName => BaseName + Variant;

        /// <summary>The bundle's file name, in the cache and on the server.</summary>
        public string FileName => $"{BaseName}_{_hash}_{_crc}{Variant}";

        private string Variant => _hasVariant ? "." + VariantName : "";
    }
}
