using Duskroll.Garage;
using Duskroll.Shop;

namespace Duskroll.Data;

public sealed partial class TankData
{
    /// <summary>A tank's tech tree. It is stored as a list of nodes in pre-order, each with its depth.</summary>
    public sealed partial class TechTree : IAfterReading
    {
        private List<Node> _nodes = [];

        [NonSerialized]
        private readonly List<Node> _roots = [];

        [NonSerialized]
        private UniquelyIdentifiedList<Node>? _allNodesList;

        public IReadOnlyList<Node> Roots => _roots;

        public UniquelyIdentifiedList<Node> AllNodes => _allNodesList is { Count: > 0 } list
            ? list
            : _allNodesList = new(_roots.SelectMany(RecurseNode).ToList());

        public State CreateState() => new(this);

        /// <summary>Returns the node and all its descendants, in pre-order.</summary>
        public static IEnumerable<Node> RecurseNode(Node node) => (node.Children ?? []).SelectMany(RecurseNode).Prepend(node);

        /// <summary>Returns the node and all its ancestors.</summary>
        public static IEnumerable<Node> IterateParents(Node node)
        {
            for (var at = node; at != null; at = at.Parent)
                yield return at;
        }

        /// <summary>Links parents and children after loading, using the depth of the nodes.</summary>
        void IAfterReading.AfterReading()
        {
            _roots.Clear();
            _allNodesList = null;
            foreach (var node in _nodes)
                (node.Parent, node.Children) = (null, null);
            for (var i = 0; i < _nodes.Count; i++)
            {
                var node = _nodes[i];
                if (node.Children != null)
                    continue;
                var children = _nodes.Skip(i + 1).TakeWhile(below => below.Depth > node.Depth).Where(below => below.Depth == node.Depth + 1)
                    .ToList();
                foreach (var child in children)
                    child.Parent = node;
                node.Children = children.Count == 0 ? null : children;
                if (node.Parent == null)
                    _roots.Add(node);
            }
        }

        public sealed class Node : IUniquelyIdentified, INamed, IOverridable
        {
            private string _name = "";
            private UniqueId _uniqueId;
            private int _depth;
            private TechTreeNodeTypeData? _type;
            private Tunable<Store.BuyableInfo> _storeInfo;

            public UniqueId UniqueId
            {
                get => _uniqueId;
                set => _uniqueId = value;
            }

            public string Name
            {
                get => _name;
                set => _name = value;
            }

            public int Depth => _depth;

            public TechTreeNodeTypeData? Type => _type;

            public SkillData? Skill => _type?.Skill;

            public Node? Parent { get; set; }

            /// <summary>Null when there are no children.</summary>
            public List<Node>? Children { get; set; }

            public Store.BuyableInfo BaseStoreInfo
            {
                get => _storeInfo.Value;
                set => _storeInfo.Value = value;
            }

            [Unused]
            public Node Root => Path.Last();

            public IEnumerable<Node> Path => IterateParents(this);

            /// <summary>True when the node has a skill, even if it has children.</summary>
            public bool IsLeaf => Skill != null;

            /// <summary>Descendants that have a skill.</summary>
            public IEnumerable<Node> Leafs => RecurseNode(this).Skip(1).Where(node => node.IsLeaf);
        }
    }
}
