namespace Duskroll.Core.Assets;

public sealed partial class AssetsData
{
    public sealed partial class AssetBundleInfo
    {
        /// <summary>An asset in a bundle, and the ids of the objects in it.</summary>
        public sealed class AssetInfo
        {
            private string _name = "";
            private string _guid = "";
            private List<int> _fileIds = [];

            public AssetInfo()
            {
            }

            public AssetInfo(string name, string guid, IEnumerable<int> fileIds) => (_name, _guid, _fileIds) = (name, guid, [.. fileIds]);

            /// <summary>The name by which it is loaded.</summary>
            public string Name => _name;

            public string Guid => _guid;

            /// <summary>The first id is the asset itself, the others are objects inside it.</summary>
            public IReadOnlyList<int> FileIds => _fileIds;
        }
    }
}
