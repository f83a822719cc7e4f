namespace Duskroll.Data;

public sealed partial class TankData
{
    public sealed partial class TechTree
    {
        /// <summary>The progress of one owned tank: the nodes bought, and the one whose skill is equipped.</summary>
        public sealed class State(TechTree techTree)
        {
            private readonly TechTree _techTree = techTree;
            private readonly HashSet<Node> _upgradedNodes = [];
            private Node? _techSkillNode;

            public event Action<Node>? NodeStateChanged;

            public event Action? TechSkillNodeChanged;

            /// <summary>The equipped node: one of this tree that was bought and carries a skill, or none.</summary>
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

            /// <summary>Whether the way to the node is free. It does not tell whether the node itself was bought.</summary>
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

            /// <summary>How far the player has come on the way to this node; -1 for not at all.</summary>
            public int UpgradeDepth(Node node) => node.Path.FirstOrDefault(IsUpgraded)?.Depth ?? -1;

            /// <summary>Restores a bought node without the checks and events of a purchase.</summary>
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
