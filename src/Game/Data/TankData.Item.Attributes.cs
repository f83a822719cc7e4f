using Duskroll.Garage;

namespace Duskroll.Data;

public sealed partial class TankData
{
    /// <summary>The tank's current attributes, calculated on each access. Skills aren't included, since they apply in battle
    /// only.</summary>
    public sealed partial class Item
    {
        public AttributesChange CustomsAttributesChange => ChangeOf(EquippedPattern, EquippedDecal);

        public Attributes BaseAttributes => Data.BaseAttributes;

        /// <summary>Attributes with upgrades.</summary>
        public Attributes UpgradedAttributes => BaseAttributes * PartsUpgrades.GetAttributesChange();

        /// <summary>Attributes with upgrades, pattern and decal.</summary>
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

        /// <summary>Returns the attributes with all parts at the same level, without pattern and decal.</summary>
        [Unused]
        public Attributes GetAttributesByLevel(int level) => BaseAttributes * PartsUpgrades.GetAttributesChangeByLevel(level);

        public Attributes GetAttributesForPartUpgrade(PartName partName, int level) =>
            BaseAttributes * PartsUpgrades.GetAttributesChangeForUpgrade(partName, level) * CustomsAttributesChange;

        /// <summary>Returns the attributes with another pattern and decal, and with the current or all upgrades.</summary>
        public Attributes GetAttributesIn(TankPatternData.Item? pattern, TankDecalData.Item? decal, bool isMaxed = false) =>
            (isMaxed ? MaxUpgradedAttributes : UpgradedAttributes) * ChangeOf(pattern, decal);

        /// <summary>Applies pattern and decal separately. Because integers are rounded twice, the result may differ slightly from
        /// <see cref="GetAttributesIn"/>.</summary>
        [Unused]
        public Attributes GetAttributesForCustoms(TankPatternData.Item? pattern, TankDecalData.Item? decal) =>
            UpgradedAttributes * ChangeOf(pattern) * ChangeOf(decal);

        private static AttributesChange ChangeOf(TankPatternData.Item? pattern, TankDecalData.Item? decal) =>
            ChangeOf(decal) * ChangeOf(pattern);

        private static AttributesChange ChangeOf(TankCustomsData.Item? custom) => custom?.AttributesChange ?? AttributesChange.One;
    }
}
