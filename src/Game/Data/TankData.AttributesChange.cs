/*
 * Holds one ScaleBias per tank attribute and combines, compares and hashes these sets entry by
 * entry. The named properties are for callers, while the operators, equality, hash and All go
 * through Values, which views the whole struct as a span of entries. That view depends on the
 * struct containing only ScaleBias fields laid out in sequence. Operators write into their
 * by-value parameter and return it, so the operands of the caller stay unchanged. Zero is the
 * start for sums, and One is the start for products.
 */
using System.Runtime.InteropServices;
using Duskroll.Data.Modifiers;

namespace Duskroll.Data;

public sealed partial class TankData
{
    /// <summary>Modifiers for all attributes of a tank. The constructor's armour parameters are in the order front, back, side.</summary>
    [StructLayout(LayoutKind.Sequential)]
    public readonly struct AttributesChange : IEquatable<AttributesChange>, ICumulative<AttributesChange>
    {
        /// <summary>
        /// The start value from which AdditiveCalculator sums differences.
        /// </summary>
        public static readonly AttributesChange Zero = All(ScaleBias.Zero);
        /// <summary>
        /// Stands for "no change": Item uses it when no decal or pattern is equipped, and
        /// MultiplicativeCalculator starts its product from it.
        /// </summary>
        public static readonly AttributesChange One = All(ScaleBias.One);

        /// <summary>
        /// Every instance field must stay a ScaleBias, or the span from Values would no longer
        /// match the fields. A new field of this type is picked up by the operators, Equals,
        /// GetHashCode and All without further work, but it needs its own constructor parameter,
        /// property and ToString argument. The order of the fields doesn't affect results, because
        /// both operands share one layout.
        /// </summary>
        private readonly ScaleBias
            _turnForce, _force, _forwardFriction, _rotationFriction, _roundsPerMinute, _turretSpeed, _totalEnergy, _baseDamage,
            _frontDamageMultiplier, _backDamageMultiplier, _sideDamageMultiplier, _lowEnergyDamageMultiplier,
            _fullEnergyDamageMultiplier, _frontArmorMultiplier, _sideArmorMultiplier, _backArmorMultiplier, _zoomLevel, _shells,
            _baseLongShotDistance, _incrementalLongShotDistance, _minLongShotDamageMultiplier, _maxLongShotDamageMultiPlier;

        /// <summary>
        /// All 22 parameters have the same type, so the compiler can't detect swapped arguments.
        /// Named arguments avoid such mistakes.
        /// </summary>
        public AttributesChange(
            ScaleBias turnForce, ScaleBias force, ScaleBias forwardFriction, ScaleBias rotationFriction,
            ScaleBias roundsPerMinute, ScaleBias turretSpeed, ScaleBias totalEnergy, ScaleBias baseDamage,
            ScaleBias frontDamageMultiplier, ScaleBias backDamageMultiplier, ScaleBias sideDamageMultiplier,
            ScaleBias lowEnergyDamageMultiplier, ScaleBias fullEnergyDamageMultiplier, ScaleBias frontArmorMultiplier,
            ScaleBias backArmorMultiplier, ScaleBias sideArmorMultiplier, ScaleBias zoomLevel, ScaleBias shells,
            ScaleBias baseLongShotDistance, ScaleBias incrementalLongShotDistance, ScaleBias minLongShotDamageMultiplier,
            ScaleBias maxLongShotDamageMultiplier)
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
            // The fields are declared with side before back, the reverse of these parameters, so
            // the assignment has to go by name and not by position.
            _backArmorMultiplier = backArmorMultiplier;
            _sideArmorMultiplier = sideArmorMultiplier;
            _zoomLevel = zoomLevel;
            _shells = shells;
            _baseLongShotDistance = baseLongShotDistance;
            _incrementalLongShotDistance = incrementalLongShotDistance;
            _minLongShotDamageMultiplier = minLongShotDamageMultiplier;
            _maxLongShotDamageMultiPlier = maxLongShotDamageMultiplier;
        }

        /// <summary>
        /// The init accessors here and below allow a with expression: One with { Force = x } copies
        /// all entries of One and replaces a single one. An object initializer on a new struct
        /// instead leaves the entries that aren't named at default(ScaleBias).
        /// </summary>
        public ScaleBias TurnForce
        {
            get => _turnForce;
            init => _turnForce = value;
        }

        public ScaleBias Force
        {
            get => _force;
            init => _force = value;
        }

        public ScaleBias ForwardFriction
        {
            get => _forwardFriction;
            init => _forwardFriction = value;
        }

        public ScaleBias RotationFriction
        {
            get => _rotationFriction;
            init => _rotationFriction = value;
        }

        public ScaleBias RoundsPerMinute
        {
            get => _roundsPerMinute;
            init => _roundsPerMinute = value;
        }

        public ScaleBias TurretSpeed
        {
            get => _turretSpeed;
            init => _turretSpeed = value;
        }

        public ScaleBias TotalEnergy
        {
            get => _totalEnergy;
            init => _totalEnergy = value;
        }

        public ScaleBias BaseDamage
        {
            get => _baseDamage;
            init => _baseDamage = value;
        }

        public ScaleBias FrontDamageMultiplier
        {
            get => _frontDamageMultiplier;
            init => _frontDamageMultiplier = value;
        }

        public ScaleBias BackDamageMultiplier
        {
            get => _backDamageMultiplier;
            init => _backDamageMultiplier = value;
        }

        public ScaleBias SideDamageMultiplier
        {
            get => _sideDamageMultiplier;
            init => _sideDamageMultiplier = value;
        }

        public ScaleBias LowEnergyDamageMultiplier
        {
            get => _lowEnergyDamageMultiplier;
            init => _lowEnergyDamageMultiplier = value;
        }

        public ScaleBias FullEnergyDamageMultiplier
        {
            get => _fullEnergyDamageMultiplier;
            init => _fullEnergyDamageMultiplier = value;
        }

        public ScaleBias FrontArmorMultiplier
        {
            get => _frontArmorMultiplier;
            init => _frontArmorMultiplier = value;
        }

        public ScaleBias SideArmorMultiplier
        {
            get => _sideArmorMultiplier;
            init => _sideArmorMultiplier = value;
        }

        public ScaleBias BackArmorMultiplier
        {
            get => _backArmorMultiplier;
            init => _backArmorMultiplier = value;
        }

        public ScaleBias ZoomLevel
        {
            get => _zoomLevel;
            init => _zoomLevel = value;
        }

        public ScaleBias Shells
        {
            get => _shells;
            init => _shells = value;
        }

        public ScaleBias BaseLongShotDistance
        {
            get => _baseLongShotDistance;
            init => _baseLongShotDistance = value;
        }

        public ScaleBias IncrementalLongShotDistance
        {
            get => _incrementalLongShotDistance;
            init => _incrementalLongShotDistance = value;
        }

        public ScaleBias MinLongShotDamageMultiplier
        {
            get => _minLongShotDamageMultiplier;
            init => _minLongShotDamageMultiplier = value;
        }

        public ScaleBias MaxLongShotDamageMultiplier
        {
            get => _maxLongShotDamageMultiPlier;
            init => _maxLongShotDamageMultiPlier = value;
        }

        /// <summary>
        /// Adds entry by entry. AdditiveCalculator uses it to sum differences, and
        /// AttributesChangeCalculator to join the sum with the product.
        /// </summary>
        public static AttributesChange operator +(AttributesChange a, AttributesChange b)
        {
            // The spans refer to the parameters themselves and not to copies, so writing to values
            // changes a, even though its fields are readonly.
            var values = Values(ref a);
            var others = Values(ref b);
            // Index i is the same attribute in both spans, since both view the same struct type.
            for (var i = 0; i < values.Length; i++)
                values[i] += others[i];
            return a;
        }

        /// <summary>
        /// Subtracts entry by entry. AdditiveCalculator subtracts One this way to turn a modifier
        /// into its difference from "no change".
        /// </summary>
        public static AttributesChange operator -(AttributesChange a, AttributesChange b)
        {
            var values = Values(ref a);
            var others = Values(ref b);
            for (var i = 0; i < values.Length; i++)
                values[i] -= others[i];
            return a;
        }

        /// <summary>
        /// Multiplies entry by entry with a's entry as the left operand. This is how modifiers from
        /// different sources, such as decal and pattern, are stacked.
        /// </summary>
        public static AttributesChange operator *(AttributesChange a, AttributesChange b)
        {
            var values = Values(ref a);
            var others = Values(ref b);
            for (var i = 0; i < values.Length; i++)
                values[i] *= others[i];
            return a;
        }

        public static bool operator ==(AttributesChange a, AttributesChange b) => a.Equals(b);

        public static bool operator !=(AttributesChange a, AttributesChange b) => !a.Equals(b);

        /// <summary>
        /// Accumulating means multiplying, so a running total has to start from One and not from
        /// Zero.
        /// </summary>
        public AttributesChange Accumulate(AttributesChange value) => this * value;

        /// <summary>
        /// Two changes are equal when all entries are equal in pairs, by ScaleBias's own equality.
        /// </summary>
        public bool Equals(AttributesChange other)
        {
            // In a readonly struct, this can't be passed by writable reference, so Values gets a
            // local copy. The parameter other is already a copy and needs none.
            var copy = this;
            return Values(ref copy).SequenceEqual(Values(ref other));
        }

        /// <summary>
        /// Gives false for null and for objects of other types.
        /// </summary>
        public override bool Equals(object? obj) => obj is AttributesChange other && Equals(other);

        /// <summary>
        /// XORs the hashes of the entries that Equals compares, so equal changes get equal hashes.
        /// XOR ignores order, so the hash doesn't depend on which attribute holds which value.
        /// </summary>
        public override int GetHashCode()
        {
            var copy = this;
            var hash = 0;
            foreach (var value in Values(ref copy))
                hash ^= value.GetHashCode();
            return hash;
        }

        /// <summary>
        /// Passes the values in the order of the constructor's parameters, with back armour before
        /// side armour, and not in the order of the fields.
        /// </summary>
        public override string ToString() => AttributesText(
            nameof(AttributesChange),
            TurnForce, Force, ForwardFriction, RotationFriction, RoundsPerMinute, TurretSpeed, TotalEnergy, BaseDamage,
            FrontDamageMultiplier, BackDamageMultiplier, SideDamageMultiplier, LowEnergyDamageMultiplier,
            FullEnergyDamageMultiplier, FrontArmorMultiplier, BackArmorMultiplier, SideArmorMultiplier, ZoomLevel, Shells,
            BaseLongShotDistance, IncrementalLongShotDistance, MinLongShotDamageMultiplier, MaxLongShotDamageMultiplier);

        /// <summary>
        /// Fills a default struct through its span, which sets each entry without naming the
        /// fields, so Zero and One also cover fields added later.
        /// </summary>
        private static AttributesChange All(ScaleBias value)
        {
            var change = default(AttributesChange);
            Values(ref change).Fill(value);
            return change;
        }

        /// <summary>The struct's fields as a span, which works because all have the same type.</summary>
        private static Span<ScaleBias> Values(ref AttributesChange change) =>
            MemoryMarshal.Cast<AttributesChange, ScaleBias>(new Span<AttributesChange>(ref change));
    }
}
