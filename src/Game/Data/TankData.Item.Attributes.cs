using Duskroll.Garage;

namespace Duskroll.Data;

public sealed partial class TankData
{
    /// <summary>The tank's attributes, computed afresh on every read. Its skills are no part of them: they act in battle.</summary>
    public sealed partial class Item
    {
        public AttributesChange CustomsAttributesChange => ChangeOf(EquippedPattern, EquippedDecal);

        public Attributes BaseAttributes => Data.BaseAttributes;

        /// <summary>With the part upgrades.</summary>
        public Attributes UpgradedAttributes => BaseAttributes * PartsUpgrades.GetAttributesChange();

        /// <summary>With the part upgrades, the pattern and the decal.</summary>
        public Attributes CurrentAttributes => GetAttributesIn(EquippedPattern, EquippedDecal);

        public Attributes MaxUpgradedAttributes => BaseAttributes * PartsUpgrades.GetMaxedAttributesChange();

        public Attributes MaxedAttributes => MaxUpgradedAttributes * CustomsAttributesChange;

        [Unused]
        public float TurnForce => CurrentAttributes.TurnForce;

        [Unused]
        public float Force => CurrentAttributes.Force;

        [Unused]
        public float ForwardFriction => CurrentAttributes.ForwardFriction;

        [Unused]
        public float RotationFriction => CurrentAttributes.RotationFriction;

        public float ReloadTime => CurrentAttributes.ReloadTime;

        [Unused]
        public float TurretSpeed => CurrentAttributes.TurretSpeed;

        public int TotalEnergy => CurrentAttributes.TotalEnergy;

        public int BaseDamage => CurrentAttributes.BaseDamage;

        [Unused]
        public float FrontDamageMultiplier => CurrentAttributes.FrontDamageMultiplier;

        [Unused]
        public float SideDamageMultiplier => CurrentAttributes.SideDamageMultiplier;

        [Unused]
        public float BackDamageMultiplier => CurrentAttributes.BackDamageMultiplier;

        [Unused]
        public float FrontArmorMultiplier => CurrentAttributes.FrontArmorMultiplier;

        [Unused]
        public float SideArmorMultiplier => CurrentAttributes.SideArmorMultiplier;

        [Unused]
        public float BackArmorMultiplier => CurrentAttributes.BackArmorMultiplier;

        /// <summary>With all parts at one level, without customs.</summary>
        [Unused]
        public Attributes GetAttributesByLevel(int level) => BaseAttributes * PartsUpgrades.GetAttributesChangeByLevel(level);

        public Attributes GetAttributesForPartUpgrade(PartName partName, int level) =>
            BaseAttributes * PartsUpgrades.GetAttributesChangeForUpgrade(partName, level) * CustomsAttributesChange;

        /// <summary>As if it wore these, with the part upgrades that it has or with all.</summary>
        public Attributes GetAttributesIn(TankPatternData.Item? pattern, TankDecalData.Item? decal, bool isMaxed = false) =>
            (isMaxed ? MaxUpgradedAttributes : UpgradedAttributes) * ChangeOf(pattern, decal);

        /// <summary>The two changes apply one after the other, and numbers are rounded twice: the result may differ a little from wearing
        /// both.</summary>
        [Unused]
        public Attributes GetAttributesForCustoms(TankPatternData.Item? pattern, TankDecalData.Item? decal) =>
            UpgradedAttributes * ChangeOf(pattern) * ChangeOf(decal);

        private static AttributesChange ChangeOf(TankPatternData.Item? pattern, TankDecalData.Item? decal) =>
            ChangeOf(decal) * ChangeOf(pattern);

        private static AttributesChange ChangeOf(TankCustomsData.Item? custom) => custom?.AttributesChange ?? AttributesChange.One;
    }
}
