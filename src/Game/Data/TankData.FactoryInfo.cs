/*
 * Bundles a tank's data with the upgrades, decal and pattern it should come with, and turns them
 * into a tank item. CreateItem first creates the plain item from the data and then applies the
 * extras to it.
 */
using Duskroll.Garage;

namespace Duskroll.Data;

public sealed partial class TankData
{
    /// <summary>A tank to grant, with its upgrades, decal and pattern.</summary>
    public readonly struct FactoryInfo(
        TankData tankData, PartCollection.UpgradeLevels.Info partsUpgrades, TankDecalData? decalData, TankPatternData? patternData)
    {
        private readonly TankData _tankData = tankData;
        private readonly PartCollection.UpgradeLevels.Info _partsUpgrades = partsUpgrades;
        private readonly TankDecalData? _decalData = decalData;
        private readonly TankPatternData? _patternData = patternData;

        public TankData TankData => _tankData;

        public PartCollection.UpgradeLevels.Info PartsUpgrades => _partsUpgrades;

        public TankDecalData? DecalData => _decalData;

        public TankPatternData? PatternData => _patternData;

        /// <summary>
        /// Each call builds a new decal and pattern item from the data.
        /// </summary>
        public Item CreateItem()
        {
            var item = TankData.CreateItem();
            item.PartsUpgrades.SetFromInfo(PartsUpgrades);
            // Without decal data the result is null, so the slot stays empty. The pattern below
            // works the same way.
            item.EquippedDecal = DecalData?.CreateDecalItem();
            item.EquippedPattern = PatternData?.CreatePatternItem();
            return item;
        }
    }
}
