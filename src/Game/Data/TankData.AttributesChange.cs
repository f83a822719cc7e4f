using System.Runtime.InteropServices;
using Duskroll.Data.Modifiers;

namespace Duskroll.Data;

public sealed partial class TankData
{
    /// A change of each attribute. The constructor takes the armour factors as front, back, side.
    [StructLayout(LayoutKind.Sequential)]
    public readonly struct AttributesChange : IEquatable<AttributesChange>, ICumulative<AttributesChange>
    {
        public static readonly AttributesChange Zero = All(ScaleBias.Zero);
        public static readonly AttributesChange One = All(ScaleBias.One);

        private readonly ScaleBias
            _turnForce, _force, _forwardFriction, _rotationFriction, _roundsPerMinute, _turretSpeed, _totalEnergy, _baseDamage,
            _frontDamageMultiplier, _backDamageMultiplier, _sideDamageMultiplier, _lowEnergyDamageMultiplier,
            _fullEnergyDamageMultiplier, _frontArmorMultiplier, _sideArmorMultiplier, _backArmorMultiplier, _zoomLevel, _shells,
            _baseLongShotDistance, _incrementalLongShotDistance, _minLongShotDamageMultiplier, _maxLongShotDamageMultiPlier;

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
            _backArmorMultiplier = backArmorMultiplier;
            _sideArmorMultiplier = sideArmorMultiplier;
            _zoomLevel = zoomLevel;
            _shells = shells;
            _baseLongShotDistance = baseLongShotDistance;
            _incrementalLongShotDistance = incrementalLongShotDistance;
            _minLongShotDamageMultiplier = minLongShotDamageMultiplier;
            _maxLongShotDamageMultiPlier = maxLongShotDamageMultiplier;
        }

        public ScaleBias TurnForce => _turnForce;

        public ScaleBias Force => _force;

        public ScaleBias ForwardFriction => _forwardFriction;

        public ScaleBias RotationFriction => _rotationFriction;

        public ScaleBias RoundsPerMinute => _roundsPerMinute;

        public ScaleBias TurretSpeed => _turretSpeed;

        public ScaleBias TotalEnergy => _totalEnergy;

        public ScaleBias BaseDamage => _baseDamage;

        public ScaleBias FrontDamageMultiplier => _frontDamageMultiplier;

        public ScaleBias BackDamageMultiplier => _backDamageMultiplier;

        public ScaleBias SideDamageMultiplier => _sideDamageMultiplier;

        public ScaleBias LowEnergyDamageMultiplier => _lowEnergyDamageMultiplier;

        public ScaleBias FullEnergyDamageMultiplier => _fullEnergyDamageMultiplier;

        public ScaleBias FrontArmorMultiplier => _frontArmorMultiplier;

        public ScaleBias SideArmorMultiplier => _sideArmorMultiplier;

        public ScaleBias BackArmorMultiplier => _backArmorMultiplier;

        public ScaleBias ZoomLevel => _zoomLevel;

        public ScaleBias Shells => _shells;

        public ScaleBias BaseLongShotDistance => _baseLongShotDistance;

        public ScaleBias IncrementalLongShotDistance => _incrementalLongShotDistance;

        public ScaleBias MinLongShotDamageMultiplier => _minLongShotDamageMultiplier;

        public ScaleBias MaxLongShotDamageMultiplier => _maxLongShotDamageMultiPlier;

        public static AttributesChange operator +(AttributesChange a, AttributesChange b)
        {
            var values = Values(ref a);
            var others = Values(ref b);
            for (var i = 0; i < values.Length; i++)
                values[i] += others[i];
            return a;
        }

        public static AttributesChange operator -(AttributesChange a, AttributesChange b)
        {
            var values = Values(ref a);
            var others = Values(ref b);
            for (var i = 0; i < values.Length; i++)
                values[i] -= others[i];
            return a;
        }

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

        public AttributesChange Accumulate(AttributesChange value) => this * value;

        public bool Equals(AttributesChange other)
        {
            var copy = this;
            return Values(ref copy).SequenceEqual(Values(ref other));
        }

        public override bool Equals(object? obj) => obj is AttributesChange other && Equals(other);

        public override int GetHashCode()
        {
            var copy = this;
            var hash = 0;
            foreach (var value in Values(ref copy))
                hash ^= value.GetHashCode();
            return hash;
        }

        public override string ToString() => AttributesText(
            nameof(AttributesChange),
            TurnForce, Force, ForwardFriction, RotationFriction, RoundsPerMinute, TurretSpeed, TotalEnergy, BaseDamage,
            FrontDamageMultiplier, BackDamageMultiplier, SideDamageMultiplier, LowEnergyDamageMultiplier,
            FullEnergyDamageMultiplier, FrontArmorMultiplier, BackArmorMultiplier, SideArmorMultiplier, ZoomLevel, Shells,
            BaseLongShotDistance, IncrementalLongShotDistance, MinLongShotDamageMultiplier, MaxLongShotDamageMultiplier);

        private static AttributesChange All(ScaleBias value)
        {
            var change = default(AttributesChange);
            Values(ref change).Fill(value);
            return change;
        }

        /// The members as one row: they are all of one type, in the order in which they are declared.
        private static Span<ScaleBias> Values(ref AttributesChange change) =>
            MemoryMarshal.Cast<AttributesChange, ScaleBias>(new Span<AttributesChange>(ref change));
    }
}
