using Duskroll.Garage;
using Duskroll.Shop;

namespace Duskroll.Data;

public sealed partial class TankData
{
    /// <summary>The nodes that are researched one after another from a root downwards. It is stored as the list of its nodes in
    /// pre-order, each with its depth.</summary>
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

        /// <summary>The node and all below it, each before its children.</summary>
        public static IEnumerable<Node> RecurseNode(Node node) => (node.Children ?? []).SelectMany(RecurseNode).Prepend(node);

        /// <summary>The node, its parent and so on up to the top.</summary>
        public static IEnumerable<Node> IterateParents(Node node)
        {
            for (var at = node; at != null; at = at.Parent)
                yield return at;
        }

        /// <summary>Links the nodes after the tree was loaded. A node's children are those that follow it one level deeper, up to the
        /// next one that is not below it.</summary>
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

            /// <summary>None for a node without children.</summary>
            public List<Node>? Children { get; set; }

            public Store.BuyableInfo BaseStoreInfo
            {
                get => _storeInfo.Value;
                set => _storeInfo.Value = value;
            }

            [Unused]
            public Node Root => Path.Last();

            public IEnumerable<Node> Path => IterateParents(this);

            /// <summary>Whether it carries a skill; children don't matter.</summary>
            public bool IsLeaf => Skill != null;

            /// <summary>The skills that can be reached through this node.</summary>
            public IEnumerable<Node> Leafs => RecurseNode(this).Skip(1).Where(node => node.IsLeaf);
        }
    }
}
