/*
 * Combines a tank's shared data with one player's progress on it: part upgrades, tech tree state,
 * tech points and equipped decal and pattern. Most properties only forward to Data, so they are
 * the same for all items with that data. The GetBuyable methods wrap a part's upgrade or a tech
 * tree node together with this tank, and using the wrapper's Upgrade writes the progress back
 * here.
 */
using Duskroll.Career;
using Duskroll.Core.Assets;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Shop;

namespace Duskroll.Data;

public sealed partial class TankData
{
    /// <summary>A player's tank, and also the store's item for buying one.</summary>
    public sealed partial class Item(TankData data) :
        IDataItem<TankData, Item>, Inventory.IItem, Store.IBuyable, IUniquelyIdentified, RankData.IUnlockable, ITitled, INamed,
        Store.IClaimable
    {
        private int _techPoints;

        /// <summary>
        /// Raised after the new points are stored, so handlers can already read them from
        /// TechPoints.
        /// </summary>
        public event Action? TechPointsChanged;

        public TankData Data { get; set; } = data;

        /// <summary>
        /// Created once from the constructor's data, as is TechTreeState below. Assigning Data
        /// later replaces neither of them.
        /// </summary>
        public PartCollection.UpgradeLevels PartsUpgrades { get; set; } = data.Parts.CreateUpgradeLevels();

        public TechTree.State TechTreeState { get; set; } = data.TechTreeInfo.CreateState();

        public TankDecalData.Item? EquippedDecal { get; set; }

        public TankPatternData.Item? EquippedPattern { get; set; }

        /// <summary>Tech points earned with this tank.</summary>
        public int TechPoints
        {
            get => _techPoints;
            set
            {
                // Assigning the stored value again does nothing and raises no event.
                if (value == _techPoints)
                    return;
                // Negative input is stored as 0, so the points never drop below zero.
                _techPoints = Math.Max(value, 0);
                TechPointsChanged?.Invoke();
            }
        }

        /// <summary>This tank's points plus the player's points for any tank.</summary>
        public int TotalTechPoints => TechPoints + (App.UserProfile?.TechPoints ?? 0);

        /// <summary>
        /// Kept in TechTreeState and not in the item, so replacing the state also replaces the
        /// equipped node and skill.
        /// </summary>
        public TechTree.Node? EquippedTechNode
        {
            get => TechTreeState.TechSkillNode;
            set => TechTreeState.TechSkillNode = value;
        }

        public SkillData? EquippedTechSkill => TechTreeState.TechSkill;

        public string Name => Data.Name;

        public string Title => Data.Title;

        public string TitleZhs => Data.TitleZhs;

        public UniqueId UniqueId => Data.UniqueId;

        public RankData? UnlockedRank => Data.UnlockedRank;

        public int Tier => Data.Tier;

        public float Mass => Data.Mass;

        [Unused]
        public CamDistance GarageCamera => Data.GarageCamera;

        public CamDistance InGameCamera => Data.InGameCamera;

        public Template? Prefab => Data.Prefab;

        public Picture? GarageTumbnail => Data.Thumbnail;

        public ObjectTemplateId? GaragePrefab => Data.GaragePrefab;

        public ObjectTemplateId? PrefabVisual => Data.PrefabVisual;

        [Unused]
        public Guid PrefabAssetId => Data.PrefabAssetId;

        public PartCollection Parts => Data.Parts;

        public TechTree TechTreeInfo => Data.TechTreeInfo;

        public int Limit => 1;

        public IEnumerable<Store.IClaimable> Claimables => [this];

        public Store.BuyableInfo BaseStoreInfo => Data.BaseStoreInfo;

        /// <summary>
        /// The same as the base price, as with the tank's upgrades.
        /// </summary>
        public Store.BuyableInfo VipStoreInfo => Data.BaseStoreInfo;

        /// <summary>
        /// Asks the store for the price on each access, whereas BaseStoreInfo comes straight from
        /// the data.
        /// </summary>
        public Store.BuyableInfo StoreInfo => App.Store.GetBuyableInfo(this);

        [Unused]
        public IEnumerable<TechTree.Node> UpgradableTechTreeNodes => TechTreeState.UpgradableNodes;

        /// <summary>Returns the upgrade to a level; 0 means the next one.</summary>
        public BuyablePartUpgrade GetBuyablePartUpgrade(PartName partName, int level) =>
            new(this, partName, level == 0 ? PartsUpgrades[partName] + 1 : level);

        /// <summary>
        /// Finds the upgrade by its own id and takes part and level from it. The returned object's
        /// UniqueId is the tank's, so it doesn't equal the id passed in as a rule.
        /// </summary>
        public BuyablePartUpgrade GetBuyablePartUpgrade(UniqueId id)
        {
            var upgrade = Parts.AllUpgrades[id];
            return new(this, upgrade.Name, upgrade.Level);
        }

        /// <summary>
        /// Tests the collection that GetBuyablePartUpgrade reads, so it tells beforehand whether an
        /// id belongs to this tank's parts.
        /// </summary>
        public bool ContainsPartUpgrade(UniqueId id) => Parts.AllUpgrades.Contains(id);

        public BuyableTechTreeUpgrade GetBuyableTechTreeUpgrade(TechTree.Node node) => new(this, node);

        /// <summary>
        /// Here the returned object's UniqueId is that of the node found, in contrast to part
        /// upgrades.
        /// </summary>
        public BuyableTechTreeUpgrade GetBuyableTechTreeUpgrade(UniqueId id) => new(this, TechTreeInfo.AllNodes[id]);

        /// <summary>
        /// The matching test for tech tree nodes, on the collection used by the lookup above.
        /// </summary>
        public bool ContainsTechTreeUpgrade(UniqueId id) => TechTreeInfo.AllNodes.Contains(id);

        public override string ToString() =>
            $"{Name} ({nameof(Item)}) [PartsUpgrades={PartsUpgrades}, EquippedDecal={EquippedDecal}, "
            + $"EquippedPattern={EquippedPattern}, TechTreeState={TechTreeState}]";
    }
}
