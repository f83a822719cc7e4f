/*
 * Exercises one owned tank, Alpha, made from records written out in the constructor, so the
 * expected numbers can be worked out from that JSON. Part levels, tech tree state and tech points
 * are changed through the item, and the tests watch the resulting attributes and the events. They
 * also separate the paths for purchases, packs and server values, which apply different checks to
 * the same state.
 */
using Duskroll.Data;
using static Duskroll.Data.TankData;

namespace Duskroll.Tests.Data;

/// <summary>A tank in the player's inventory: parts, tech tree and attributes.</summary>
public sealed class OwnedTankTests : IDisposable
{
    private readonly Host _host = new();
    private readonly Host.Scope _scope;
    private readonly Item _tank;

    /// <summary>
    /// Alpha has three turret levels and one chassis level, and no upgrades for its other parts.
    /// Its tech nodes form a flat list in which depth gives the nesting: Skill lies under Left,
    /// while Right returns to depth 1 and so belongs to Root.
    /// </summary>
    public OwnedTankTests()
    {
        _scope = _host.Enter();
        var records = new Records();
        records.Load(
        [
            ("skills.json", "{ \"Aim\": { \"uniqueId\": \"00000000-0000-0000-0000-00000000000a\" } }"),
            ("tech-tree-nodes.json", """
                {
                  "Step": { "uniqueId": "00000000-0000-0000-0000-000000000001" },
                  "Aim": { "uniqueId": "00000000-0000-0000-0000-000000000002", "skill": "Aim" }
                }
                """),
            ("tanks/alpha.json", """
                {
                  "Alpha": {
                    "uniqueId": "00000000-0000-0000-0000-000000000003",
                    "baseAttributes": { "totalEnergy": 100, "baseDamage": 50, "force": 1200, "forwardFriction": 2, "roundsPerMinute": 30 },
                    "parts": {
                      "turret": { "upgrades": [
                        { "uniqueId": "00000000-0000-0000-0000-000000000011", "attributesChange": { "baseDamage": 1.1 } },
                        { "uniqueId": "00000000-0000-0000-0000-000000000012", "attributesChange": { "baseDamage": "+4" } },
                        { "uniqueId": "00000000-0000-0000-0000-000000000013", "attributesChange": { "baseDamage": 2 } }
                      ] },
                      "chassis": { "upgrades": [
                        { "uniqueId": "00000000-0000-0000-0000-000000000021", "attributesChange": { "totalEnergy": "+7" } }
                      ] }
                    },
                    "techTree": { "nodes": [
                      { "name": "Root", "depth": 0, "type": "Step", "uniqueId": "00000000-0000-0000-0000-000000000031" },
                      { "name": "Left", "depth": 1, "type": "Step", "uniqueId": "00000000-0000-0000-0000-000000000032" },
                      { "name": "Skill", "depth": 2, "type": "Aim", "uniqueId": "00000000-0000-0000-0000-000000000033" },
                      { "name": "Right", "depth": 1, "type": "Step", "uniqueId": "00000000-0000-0000-0000-000000000034" }
                    ] }
                  }
                }
                """),
        ]);
        _tank = records.All<TankData>().Single().CreateItem();
    }

    public void Dispose()
    {
        _scope.Dispose();
        _host.Dispose();
    }

    [Fact]
    public void LevelsStayWithinTheirPartAndTellEachChangeOnce()
    {
        var told = new List<PartName>();
        _tank.PartsUpgrades.Changed += told.Add;
        _tank.PartsUpgrades.Turret = 9;
        _tank.PartsUpgrades[PartName.Turret] = 3;
        _tank.PartsUpgrades.Chassis = -2;
        _tank.PartsUpgrades.Track = 1;
        // Turret 9 is cut to 3 and told once, and setting 3 again changes nothing. Chassis -2
        // becomes 0, and Track stays at 0 because it has no levels, so neither is told.
        Assert.Equal([PartName.Turret], told);
        Assert.Equal(3, _tank.PartsUpgrades.TotalUpgrades());
        Assert.Equal("Invalid PartName", Assert.Throws<ArgumentException>(() => _tank.PartsUpgrades[(PartName)7]).Message);
    }

    [Fact]
    public void LevelsAddUpAndEachCanBeSeenBeforeItIsBought()
    {
        Assert.Equal(_tank.Data.BaseAttributes, _tank.CurrentAttributes);
        _tank.PartsUpgrades.Turret = 2;
        // Scales are multiplied and biases added, and each level holds only its own step: 50 × 1.1 + 4.
        Assert.Equal(59, _tank.BaseDamage);
        // Level 3 doubles the scale but not the bias of level 2: 50 × 1.1 × 2 + 4 = 114. Asking
        // for it leaves the tank at level 2.
        Assert.Equal(114, _tank.GetAttributesForPartUpgrade(PartName.Turret, 3).BaseDamage);
        Assert.Equal((114, 107), (_tank.MaxedAttributes.BaseDamage, _tank.MaxedAttributes.TotalEnergy));
        // A level beyond the top is cut to what each part has, 3 for the turret and 1 for the
        // chassis.
        Assert.Equal(_tank.MaxedAttributes, _tank.GetAttributesByLevel(99));
        Assert.Equal(AttributesChange.One, _tank.PartsUpgrades.GetAttributesChangeByLevel(0));
    }

    [Fact]
    public void OnlyTheNextLevelIsSoldButAPackMaySkipSome()
    {
        _tank.PartsUpgrades.Turret = 1;
        var next = _tank.GetBuyablePartUpgrade(PartName.Turret, 0);
        var last = _tank.GetBuyablePartUpgrade(new UniqueId("00000000-0000-0000-0000-000000000013"));
        // A purchasable upgrade carries the id of the tank, not that of the upgrade by which it
        // was found.
        Assert.Equal(("AlphaTurret02", 3, _tank.UniqueId), (next.Name, last.Level, last.UniqueId));
        // From level 1, a normal purchase of level 3 is refused because level 2 is missing, while
        // a pack jumps straight there. Level 2 is then already passed, and even a pack can't set
        // it.
        Assert.False(last.Upgrade());
        Assert.True(last.UpgradeByPack());
        Assert.False(next.UpgradeByPack());
        // At the top level, the next level is the same one.
        Assert.True(_tank.PartsUpgrades.CanUpgrade(PartName.Turret, 3));
        // Asking for the next level at the top gives an object for level 4, which doesn't exist.
        // It can be created and listed, but it refuses the upgrade, and reading its attributes
        // throws.
        var beyond = _tank.GetBuyablePartUpgrade(PartName.Turret, 0);
        Assert.Equal((4, false), (beyond.Level, beyond.Upgrade()));
        Assert.Throws<ArgumentOutOfRangeException>(() => beyond.AttributesChange);
        Assert.Equal([beyond], beyond.Claimables);
    }

    [Fact]
    public void TheTechTreeIsClimbedFromTheRoot()
    {
        var (tree, state) = (_tank.TechTreeInfo, _tank.TechTreeState);
        var (root, left, skill, right) = (tree.AllNodes[0], tree.AllNodes[1], tree.AllNodes[2], tree.AllNodes[3]);
        Assert.Equal([root], tree.Roots);
        Assert.Equal([left, right], root.Children!);
        Assert.Null(right.Children);
        // Right has no children either, yet it isn't among these leaves.
        Assert.Equal([skill], root.Leafs);
        var told = new List<string>();
        state.NodeStateChanged += node => told.Add(node.Name);
        // Left is refused until Root is bought, and buying Root twice is refused too. Neither
        // refusal raises the event.
        Assert.False(state.Upgrade(left));
        Assert.True(state.Upgrade(root));
        Assert.False(state.Upgrade(root));
        Assert.True(_tank.GetBuyableTechTreeUpgrade(left).Upgrade());
        Assert.Equal(["Root", "Left"], told);
        // The result matches the depth of the deepest bought node on the way: Left at 1 for Skill,
        // Root at 0 for Right.
        Assert.Equal((1, 0), (state.UpgradeDepth(skill), state.UpgradeDepth(right)));
        Assert.Equal([skill, right], state.MissingNodes);
    }

    [Fact]
    public void OnlyABoughtSkillOfTheTankCanBeEquipped()
    {
        var (state, nodes) = (_tank.TechTreeState, _tank.TechTreeInfo.AllNodes);
        var changes = 0;
        state.TechSkillNodeChanged += () => changes++;
        Assert.Equal("Node not in tank tree", Refused(new TechTree.Node()));
        Assert.Equal("Node not upgraded", Refused(nodes[2]));
        // Root must count as bought first, or the earlier check would refuse it before its missing
        // skill is noticed.
        state.InjectNodeUpgraded(nodes[0].UniqueId);
        Assert.Equal("Node must contain a skill", Refused(nodes[0]));
        // The server's values are applied without checks and without events.
        state.InjectTechSkillNode(nodes[2].UniqueId);
        // An empty id leaves the equipped skill in place; it doesn't remove it.
        state.InjectTechSkillNode(UniqueId.Empty);
        Assert.Equal(("Aim", 0), (_tank.EquippedTechSkill!.Name, changes));
        // Assigning null takes the skill off and raises the event once. The second null changes
        // nothing and stays silent.
        _tank.EquippedTechNode = null;
        _tank.EquippedTechNode = null;
        Assert.Equal(1, changes);

        string Refused(TechTree.Node node) => Assert.Throws<InvalidOperationException>(() => _tank.EquippedTechNode = node).Message;
    }

    [Fact]
    public void TechPointsNeverFallBelowNothing()
    {
        var told = 0;
        _tank.TechPointsChanged += () => told++;
        _tank.TechPoints = -5;
        _tank.TechPoints = 0;
        // Only one of the two assignments may raise the event, and the points read 0 afterwards.
        Assert.Equal((0, 1), (_tank.TechPoints, told));
    }

    [Fact]
    public void AGrantedTankComesWithItsLevels()
    {
        var factory =
            new TankFactoryData { Info = new(_tank.Data, new(muzzle: 1, turret: 2, chassis: 5, track: 0, engine: 0), null, null) };
        var claimables = factory.GetClaimables();
        var granted = Assert.IsType<Item>(claimables.Single());
        // Enumerating again returns the same tank, so levels or skills set on it aren't lost to a
        // second copy.
        Assert.Same(granted, claimables.Single());
        // Granted levels are cut to what the tank has: muzzle 1 becomes 0 and chassis 5 becomes 1.
        Assert.Equal((0, 2, 1), (granted.PartsUpgrades.Muzzle, granted.PartsUpgrades.Turret, granted.PartsUpgrades.Chassis));
        Assert.Equal(AttributesChange.One, granted.CustomsAttributesChange);
    }

    [Fact]
    public void SpeedFollowsFromForceAndDrag()
    {
        Assert.Equal(20, _tank.Data.MaxSpeed);
        Assert.Equal(0, _tank.Data.EvaluateSpeedAtTime(0));
        // Speed nears its maximum as 20 × (1 - e^(-2t)), where the rate 2 is the forward friction.
        // After one second that is about 17.3.
        Assert.Equal(20 * (1 - MathF.Exp(-2)), _tank.Data.EvaluateSpeedAtTime(1), 4);
        // At 30 rounds a minute one round takes 60 / 30 = 2 seconds. At 60 rounds it would be 1
        // second, which the second argument raises to 3.
        Assert.Equal((2, 3), (_tank.ReloadTime, RpmToReloadTime(60, 3)));
    }
}
