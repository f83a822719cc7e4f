namespace Duskroll.Data;

public sealed partial class TankData
{
    public sealed partial class TechTree
    {
        /// <summary>Progress in the tech tree of an owned tank: the bought nodes, and the one whose skill is equipped.</summary>
        public sealed class State(TechTree techTree)
        {
            private readonly TechTree _techTree = techTree;
            private readonly HashSet<Node> _upgradedNodes = [];
            private Node? _techSkillNode;

            public event Action<Node>? NodeStateChanged;

            public event Action? TechSkillNodeChanged;

            /// <summary>The equipped node; null for none. Must be a bought node of this tree with a skill.</summary>
            public Node? TechSkillNode
            {
                get => _techSkillNode;
                set
                {
                    if (value == _techSkillNode)
                        return;
                    if (value != null)
                    {
                        if (!Contains(value))
                            throw new InvalidOperationException("Node not in tank tree");
                        if (!IsUpgraded(value))
                            throw new InvalidOperationException("Node not upgraded");
                        if (value.Skill == null)
                            throw new InvalidOperationException("Node must contain a skill");
                    }
                    _techSkillNode = value;
                    TechSkillNodeChanged?.Invoke();
                }
            }

            public SkillData? TechSkill => _techSkillNode?.Skill;

            [Unused]
            public IEnumerable<Node> UpgradableNodes => _techTree.AllNodes.Where(CanUpgrade);

            public IEnumerable<Node> MissingNodes => _techTree.AllNodes.Where(MissingUpgrade);

            public bool Contains(Node node) => _techTree.AllNodes.Contains(node.UniqueId);

            public bool IsUpgraded(Node node) => _upgradedNodes.Contains(node);

            public bool MissingUpgrade(Node node) => !IsUpgraded(node);

            /// <summary>Returns whether the parent node has been bought. Also true for a node that is bought already.</summary>
            public bool CanUpgrade(Node node) => node.Parent == null ? Contains(node) : IsUpgraded(node.Parent);

            [Unused]
            public bool CanUpgrade() => UpgradableNodes.Any();

            public bool Upgrade(Node node)
            {
                if (!CanUpgrade(node) || !_upgradedNodes.Add(node))
                    return false;
                NodeStateChanged?.Invoke(node);
                return true;
            }

            /// <summary>Returns the depth of the last bought node on the path to this one; -1 when there is none.</summary>
            public int UpgradeDepth(Node node) => node.Path.FirstOrDefault(IsUpgraded)?.Depth ?? -1;

            /// <summary>Restores a bought node without checks and events.</summary>
            public void InjectNodeUpgraded(UniqueId id)
            {
                if (_techTree.AllNodes.Get(id) is { } node)
                    _upgradedNodes.Add(node);
            }

            /// <summary>Restores the equipped node without checks and events.</summary>
            public void InjectTechSkillNode(UniqueId id) => _techSkillNode = _techTree.AllNodes.Get(id) ?? _techSkillNode;

            public override string ToString() =>
                $"{nameof(State)} [UpgradedNodes=[{string.Join(",", _upgradedNodes.Select(node => node.Name))}], TechSkill={TechSkill}]";
        }
    }
}
