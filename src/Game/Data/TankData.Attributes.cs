/*
 * Defines the immutable set of 22 attributes of a tank and the arithmetic on it. Multiplying by an
 * AttributesChange applies modifiers, subtracting compares two sets, and CalculateDamage and
 * ReloadTime derive values from the result. The operators and ToString pass the attributes by
 * position, in the constructor's order, which the format in AttributesText shares. A new attribute
 * therefore has to be added to the field, constructor, property, both operators, Equals,
 * GetHashCode, ToString and the format alike.
 */
using System.Globalization;

namespace Duskroll.Data;

public sealed partial class TankData
{
    /// <summary>Movement and combat attributes of a tank. The constructor's armour parameters are in the order front, back, side.</summary>
    public readonly struct Attributes : IEquatable<Attributes>
    {
        /// <summary>Share of its energy below which a tank is weakened.</summary>
        public const float LowEnergyRatio = 0.5f;

        /// <summary>
        /// default(Attributes) has zeros throughout, since no constructor without parameters sets
        /// anything else. Its damage is 0, because BaseDamage and the multipliers are 0 too.
        /// </summary>
        private readonly float
            _turnForce, _force, _forwardFriction, _rotationFriction, _roundsPerMinute, _turretSpeed;
        /// <summary>
        /// For these and the other two int fields, the operators' products and differences must be
        /// int again to fit the constructor.
        /// </summary>
        private readonly int
            _totalEnergy, _baseDamage;
        /// <summary>
        /// Side armour comes before back armour here, but after it in the constructor. The
        /// assignments there go by name, so the order of the fields has no effect.
        /// </summary>
        private readonly float
            _frontDamageMultiplier, _backDamageMultiplier, _sideDamageMultiplier, _lowEnergyDamageMultiplier,
            _fullEnergyDamageMultiplier, _frontArmorMultiplier, _sideArmorMultiplier, _backArmorMultiplier;
        private readonly int
            _zoomLevel, _shells;
        /// <summary>
        /// CalculateDamage doesn't use these, as it leaves the distance out. The capital P in the
        /// last name makes no difference to RecordReader, which ignores case.
        /// </summary>
        private readonly float
            _baseLongShotDistance, _incrementalLongShotDistance, _minLongShotDamageMultiplier, _maxLongShotDamageMultiPlier;

        /// <summary>
        /// The arguments go by position, and many neighbours share a type, so two swapped ones
        /// compile without complaint. An int even passes for a float. Check calls against this
        /// order, or name the arguments.
        /// </summary>
        public Attributes(
            float turnForce, float force, float forwardFriction, float rotationFriction, float roundsPerMinute,
            float turretSpeed, int totalEnergy, int baseDamage, float frontDamageMultiplier, float backDamageMultiplier,
            float sideDamageMultiplier, float lowEnergyDamageMultiplier, float fullEnergyDamageMultiplier,
            float frontArmorMultiplier, float backArmorMultiplier, float sideArmorMultiplier, int zoomLevel, int shells,
            float baseLongShotDistance, float incrementalLongShotDistance, float minLongShotDamageMultiplier,
            float maxLongShotDamageMultiplier)
        {
            _turnForce = turnForce;
            _force = force;
            _forwardFriction = forwardFriction;
            _rotationFriction = rotationFriction;
            _roundsPerMinute = roundsPerMinute;
            _turretSpeed = turretSpeed;
            _totalEnergy = totalEnergy;
            _baseDamage = baseDamage;
            _frontDamageMultiplier = frontDamageMultiplier;
            _backDamageMultiplier = backDamageMultiplier;
            _sideDamageMultiplier = sideDamageMultiplier;
            _lowEnergyDamageMultiplier = lowEnergyDamageMultiplier;
            _fullEnergyDamageMultiplier = fullEnergyDamageMultiplier;
            _frontArmorMultiplier = frontArmorMultiplier;
            _backArmorMultiplier = backArmorMultiplier;
            _sideArmorMultiplier = sideArmorMultiplier;
            _zoomLevel = zoomLevel;
            _shells = shells;
            _baseLongShotDistance = baseLongShotDistance;
            _incrementalLongShotDistance = incrementalLongShotDistance;
            _minLongShotDamageMultiplier = minLongShotDamageMultiplier;
            _maxLongShotDamageMultiPlier = maxLongShotDamageMultiplier;
        }

        /// <summary>Torque of the hull.</summary>
        public float TurnForce
        {
            get => _turnForce;
            // This can be set only while a value is being created. The expression attributes with
            // { TurnForce = 2 } copies the other 21 values and leaves the source as it was. The
            // same goes for the other init properties.
            init => _turnForce = value;
        }

        /// <summary>Engine force. Top speed is Force / (ForwardFriction × Mass).</summary>
        public float Force
        {
            get => _force;
            init => _force = value;
        }

        /// <summary>Drag in driving direction, per second.</summary>
        public float ForwardFriction
        {
            get => _forwardFriction;
            init => _forwardFriction = value;
        }

        /// <summary>Drag while turning.</summary>
        public float RotationFriction
        {
            get => _rotationFriction;
            init => _rotationFriction = value;
        }

        /// <summary>
        /// ReloadTime is computed from this on each access, so a change to the rate of fire also
        /// changes the time between shots.
        /// </summary>
        public float RoundsPerMinute
        {
            get => _roundsPerMinute;
            init => _roundsPerMinute = value;
        }

        public float TurretSpeed
        {
            get => _turretSpeed;
            init => _turretSpeed = value;
        }

        /// <summary>Hit points.</summary>
        public int TotalEnergy
        {
            get => _totalEnergy;
            init => _totalEnergy = value;
        }

        /// <summary>Damage of one shot, before all factors.</summary>
        public int BaseDamage
        {
            get => _baseDamage;
            init => _baseDamage = value;
        }

        /// <summary>Attacker's damage factor for hits on the front. Similar for back and side.</summary>
        public float FrontDamageMultiplier
        {
            get => _frontDamageMultiplier;
            init => _frontDamageMultiplier = value;
        }

        /// <summary>
        /// The caller passes this to CalculateDamage, having picked the side that was hit. The call
        /// goes to the attacker's attributes, because BaseDamage and the energy multipliers are
        /// read from there, while the armour multiplier comes from the target's.
        /// </summary>
        public float BackDamageMultiplier
        {
            get => _backDamageMultiplier;
            init => _backDamageMultiplier = value;
        }

        /// <summary>
        /// In CalculateDamage, BaseDamage 100, an armour multiplier of 0.5 and a side multiplier of
        /// 1.25 give 62.5, rounded up to 63. An energy multiplier of 1.5 makes that 94.5, so the
        /// damage is 95. Rounding only once at the end would give 94.
        /// </summary>
        public float SideDamageMultiplier
        {
            get => _sideDamageMultiplier;
            init => _sideDamageMultiplier = value;
        }

        /// <summary>Attacker's damage factor when the target has less than half its health. The next one is for full health.</summary>
        public float LowEnergyDamageMultiplier
        {
            get => _lowEnergyDamageMultiplier;
            init => _lowEnergyDamageMultiplier = value;
        }

        /// <summary>
        /// EnergyMultiplierFor uses this from an energy ratio of 1 upwards, and
        /// LowEnergyDamageMultiplier below 0.5. Between them the factor is 1, so a target at 0.99
        /// or at exactly 0.5 gets neither multiplier.
        /// </summary>
        public float FullEnergyDamageMultiplier
        {
            get => _fullEnergyDamageMultiplier;
            init => _fullEnergyDamageMultiplier = value;
        }

        /// <summary>Target's factor for damage received at the front. Similar for side and back.</summary>
        public float FrontArmorMultiplier
        {
            get => _frontArmorMultiplier;
            init => _frontArmorMultiplier = value;
        }

        /// <summary>
        /// Lower values protect better. As CalculateDamage rounds up, a tiny product still costs a
        /// point: BaseDamage 10 with an armour multiplier of 0.01 gives 0.1, hence 1 when the other
        /// factors are 1.
        /// </summary>
        public float SideArmorMultiplier
        {
            get => _sideArmorMultiplier;
            init => _sideArmorMultiplier = value;
        }

        /// <summary>
        /// A multiplier of 0 stops all damage from this side, since zero stays zero when rounded
        /// up.
        /// </summary>
        public float BackArmorMultiplier
        {
            get => _backArmorMultiplier;
            init => _backArmorMultiplier = value;
        }

        /// <summary>Maximum zoom level.</summary>
        public int ZoomLevel
        {
            get => _zoomLevel;
            init => _zoomLevel = value;
        }

        /// <summary>Maximum number of shells.</summary>
        public int Shells
        {
            get => _shells;
            init => _shells = value;
        }

        /// <summary>Distance unit for the long-shot factor. The next value is the factor's increase for each whole unit.</summary>
        public float BaseLongShotDistance
        {
            get => _baseLongShotDistance;
            init => _baseLongShotDistance = value;
        }

        public float IncrementalLongShotDistance
        {
            get => _incrementalLongShotDistance;
            init => _incrementalLongShotDistance = value;
        }

        /// <summary>Long-shot factor below one unit. The next value is the factor's maximum.</summary>
        public float MinLongShotDamageMultiplier
        {
            get => _minLongShotDamageMultiplier;
            init => _minLongShotDamageMultiplier = value;
        }

        public float MaxLongShotDamageMultiplier
        {
            get => _maxLongShotDamageMultiPlier;
            init => _maxLongShotDamageMultiPlier = value;
        }

        /// <summary>Time between two shots, in seconds.</summary>
        public float ReloadTime => RpmToReloadTime(RoundsPerMinute, 1);

        /// <summary>Damage of a shot, without the effect of its distance. The first two values belong to the side that is hit. Each factor
        /// is rounded up separately.</summary>
        public int CalculateDamage(float damageMultiplier, float armorMultiplier, float energyRatio) =>
            (int)MathF.Ceiling(EnergyMultiplierFor(energyRatio) * MathF.Ceiling(damageMultiplier * (armorMultiplier * BaseDamage)));

        /// <summary>Damage multiplier against undamaged or weakened tanks.</summary>
        public float EnergyMultiplierFor(float energyRatio) =>
            energyRatio >= 1 ? FullEnergyDamageMultiplier
            : energyRatio < LowEnergyRatio ? LowEnergyDamageMultiplier
            : 1;

        /// <summary>
        /// Applies a change, such as a skill's ModifierData.Attributes, and returns a new value;
        /// the operand stays as it is. A second change in a row works on the values that the first
        /// one left. Each attribute meets the member of the same name, in the constructor's order,
        /// with back armour before side armour.
        /// </summary>
        public static Attributes operator *(Attributes a, AttributesChange change) => new(
            a.TurnForce * change.TurnForce, a.Force * change.Force, a.ForwardFriction * change.ForwardFriction,
            a.RotationFriction * change.RotationFriction, a.RoundsPerMinute * change.RoundsPerMinute,
            a.TurretSpeed * change.TurretSpeed, a.TotalEnergy * change.TotalEnergy, a.BaseDamage * change.BaseDamage,
            a.FrontDamageMultiplier * change.FrontDamageMultiplier, a.BackDamageMultiplier * change.BackDamageMultiplier,
            a.SideDamageMultiplier * change.SideDamageMultiplier, a.LowEnergyDamageMultiplier * change.LowEnergyDamageMultiplier,
            a.FullEnergyDamageMultiplier * change.FullEnergyDamageMultiplier,
            a.FrontArmorMultiplier * change.FrontArmorMultiplier, a.BackArmorMultiplier * change.BackArmorMultiplier,
            a.SideArmorMultiplier * change.SideArmorMultiplier, a.ZoomLevel * change.ZoomLevel, a.Shells * change.Shells,
            a.BaseLongShotDistance * change.BaseLongShotDistance,
            a.IncrementalLongShotDistance * change.IncrementalLongShotDistance,
            a.MinLongShotDamageMultiplier * change.MinLongShotDamageMultiplier,
            a.MaxLongShotDamageMultiplier * change.MaxLongShotDamageMultiplier);

        /// <summary>
        /// Gives the difference of each attribute, so results can be negative and needn't describe
        /// a usable tank. Subtracting the original from the changed attributes shows what a change
        /// brought, such as 110 - 100 = 10 for TotalEnergy. ReloadTime of the result comes from the
        /// difference in RoundsPerMinute, not from two reload times.
        /// </summary>
        public static Attributes operator -(Attributes a, Attributes b) => new(
            a.TurnForce - b.TurnForce, a.Force - b.Force, a.ForwardFriction - b.ForwardFriction,
            a.RotationFriction - b.RotationFriction, a.RoundsPerMinute - b.RoundsPerMinute, a.TurretSpeed - b.TurretSpeed,
            a.TotalEnergy - b.TotalEnergy, a.BaseDamage - b.BaseDamage, a.FrontDamageMultiplier - b.FrontDamageMultiplier,
            a.BackDamageMultiplier - b.BackDamageMultiplier, a.SideDamageMultiplier - b.SideDamageMultiplier,
            a.LowEnergyDamageMultiplier - b.LowEnergyDamageMultiplier,
            a.FullEnergyDamageMultiplier - b.FullEnergyDamageMultiplier, a.FrontArmorMultiplier - b.FrontArmorMultiplier,
            a.BackArmorMultiplier - b.BackArmorMultiplier, a.SideArmorMultiplier - b.SideArmorMultiplier,
            a.ZoomLevel - b.ZoomLevel, a.Shells - b.Shells, a.BaseLongShotDistance - b.BaseLongShotDistance,
            a.IncrementalLongShotDistance - b.IncrementalLongShotDistance,
            a.MinLongShotDamageMultiplier - b.MinLongShotDamageMultiplier,
            a.MaxLongShotDamageMultiplier - b.MaxLongShotDamageMultiplier);

        /// <summary>
        /// This and != both go through Equals, so the three can't disagree.
        /// </summary>
        public static bool operator ==(Attributes a, Attributes b) => a.Equals(b);

        public static bool operator !=(Attributes a, Attributes b) => !a.Equals(b);

        /// <summary>
        /// Floats are compared exactly, without tolerance, so attributes computed in different ways
        /// may be unequal by a rounding error. A value that contains NaN isn't even equal to
        /// itself. A new attribute left out here could change without the comparison noticing.
        /// </summary>
        public bool Equals(Attributes other) =>
            TurnForce == other.TurnForce
            && Force == other.Force
            && ForwardFriction == other.ForwardFriction
            && RotationFriction == other.RotationFriction
            && RoundsPerMinute == other.RoundsPerMinute
            && TurretSpeed == other.TurretSpeed
            && TotalEnergy == other.TotalEnergy
            && BaseDamage == other.BaseDamage
            && FrontDamageMultiplier == other.FrontDamageMultiplier
            && BackDamageMultiplier == other.BackDamageMultiplier
            && SideDamageMultiplier == other.SideDamageMultiplier
            && LowEnergyDamageMultiplier == other.LowEnergyDamageMultiplier
            && FullEnergyDamageMultiplier == other.FullEnergyDamageMultiplier
            && FrontArmorMultiplier == other.FrontArmorMultiplier
            && BackArmorMultiplier == other.BackArmorMultiplier
            && SideArmorMultiplier == other.SideArmorMultiplier
            && ZoomLevel == other.ZoomLevel
            && Shells == other.Shells
            && BaseLongShotDistance == other.BaseLongShotDistance
            && IncrementalLongShotDistance == other.IncrementalLongShotDistance
            && MinLongShotDamageMultiplier == other.MinLongShotDamageMultiplier
            && MaxLongShotDamageMultiplier == other.MaxLongShotDamageMultiplier;

        /// <summary>
        /// Null and objects of other types are unequal; a boxed Attributes is unboxed for the typed
        /// comparison.
        /// </summary>
        public override bool Equals(object? obj) => obj is Attributes other && Equals(other);

        /// <summary>
        /// Equal attributes give equal hashes, as dictionaries need. The reverse doesn't hold: XOR
        /// ignores order, so swapping two multipliers keeps the hash, and Equals has to tell them
        /// apart. Use only attributes here that Equals compares too.
        /// </summary>
        public override int GetHashCode() =>
            TurnForce.GetHashCode()
            ^ Force.GetHashCode()
            ^ ForwardFriction.GetHashCode()
            ^ RotationFriction.GetHashCode()
            ^ RoundsPerMinute.GetHashCode()
            ^ TurretSpeed.GetHashCode()
            ^ TotalEnergy.GetHashCode()
            ^ BaseDamage.GetHashCode()
            ^ FrontDamageMultiplier.GetHashCode()
            ^ BackDamageMultiplier.GetHashCode()
            ^ SideDamageMultiplier.GetHashCode()
            ^ LowEnergyDamageMultiplier.GetHashCode()
            ^ FullEnergyDamageMultiplier.GetHashCode()
            ^ FrontArmorMultiplier.GetHashCode()
            ^ BackArmorMultiplier.GetHashCode()
            ^ SideArmorMultiplier.GetHashCode()
            ^ ZoomLevel.GetHashCode()
            ^ Shells.GetHashCode()
            ^ BaseLongShotDistance.GetHashCode()
            ^ IncrementalLongShotDistance.GetHashCode()
            ^ MinLongShotDamageMultiplier.GetHashCode()
            ^ MaxLongShotDamageMultiplier.GetHashCode();

        /// <summary>
        /// The order has to be that of the placeholders in AttributesText: a swapped pair would
        /// print under the wrong names without an error.
        /// </summary>
        public override string ToString() => AttributesText(
            nameof(Attributes),
            TurnForce, Force, ForwardFriction, RotationFriction, RoundsPerMinute, TurretSpeed, TotalEnergy, BaseDamage,
            FrontDamageMultiplier, BackDamageMultiplier, SideDamageMultiplier, LowEnergyDamageMultiplier,
            FullEnergyDamageMultiplier, FrontArmorMultiplier, BackArmorMultiplier, SideArmorMultiplier, ZoomLevel, Shells,
            BaseLongShotDistance, IncrementalLongShotDistance, MinLongShotDamageMultiplier, MaxLongShotDamageMultiplier);
    }

    /// <summary>
    /// The type goes into placeholder 0, so the values follow from 1 to 22. With fewer than 22
    /// values string.Format throws a FormatException, while surplus ones are ignored. The invariant
    /// culture writes 0.5 with a point on every system. Taking the type's name as a parameter lets
    /// other types nested in TankData use the same format.
    /// </summary>
    private static string AttributesText(string type, params object[] values) => string.Format(
        CultureInfo.InvariantCulture,
        "{0} [TurnForce={1}, Force={2}, ForwardFriction={3}, RotationFriction={4}, RoundsPerMinute={5} TurretSpeed={6}, "
        + "TotalEnergy={7}, BaseDamage={8}, FrontDamageMultiplier={9}, BackDamageMultiplier={10}, SideDamageMultiplier={11}, "
        + "LowEnergyDamageMultiplier={12}, FullEnergyDamageMultiplier={13}, FrontArmorMultiplier={14}, BackArmorMultiplier={15}, "
        + "SideArmorMultiplier={16}, ZoomLevel={17}, Shells={18}, BaseLongShotDistance={19}, IncrementalLongShotDistance={20}, "
        + "MinLongShotDamageMultiplier={21}, MaxLongShotDamageMultiplier={22}]",
        [type, .. values]);
}
