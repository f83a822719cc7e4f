/*
 * Groups the parameters of a skill into small classes. Their private fields are filled by
 * RecordReader, which matches JSON members to field names without the underscore, so renaming a
 * field changes the data format. SkillData creates each class with its defaults, and members
 * missing in the JSON keep these.
 */
using System.Globalization;
using Duskroll.Data.Modifiers;
using static System.FormattableString;

namespace Duskroll.Data;

public sealed partial class SkillData
{
    /// <summary>
    /// None has to stay first: it is the zero value, which a ChargeData has when its JSON names no
    /// type.
    /// </summary>
    public enum ChargeType
    {
        None,
        IdleTime,
    }

    public enum RegenerationTriggerType
    {
        None,
        IdleReload,
        TimeWithoutDamage,
    }

    /// <summary>Modifiers while the skill is active. They stack up to a maximum.</summary>
    public sealed class ModifierData
    {
        /// <summary>
        /// The modifiers start at One, not at their type's default, so a skill that names only some
        /// of them has One for the rest.
        /// </summary>
        private TankData.AttributesChange _attributes = TankData.AttributesChange.One;
        private ScaleBias _powerUpTime = ScaleBias.One;
        private ScaleBias _radioSignal = ScaleBias.One;
        private ScaleBias _radioJamming = ScaleBias.One;
        private ScaleBias _mapFOV = ScaleBias.One;
        /// <summary>
        /// The JSON needs a whole number here: RecordReader reports 1.5 as a fault and keeps the 1.
        /// </summary>
        private int _maxAccumulated = 1;

        public TankData.AttributesChange Attributes => _attributes;

        public ScaleBias PowerUpTime => _powerUpTime;

        public ScaleBias RadioSignal => _radioSignal;

        public ScaleBias RadioJamming => _radioJamming;

        public ScaleBias MapFOV => _mapFOV;

        public int MaxAccumulated => _maxAccumulated;

        /// <summary>
        /// string.Create formats both joined strings with the given culture, whereas Invariant
        /// takes only a single interpolated string.
        /// </summary>
        public override string ToString() =>
            string.Create(
                CultureInfo.InvariantCulture,
                $"[ModifierData: Attributes={Attributes}, PowerUpTime={PowerUpTime}, RadioSignal={RadioSignal}, "
                + $"RadioJamming={RadioJamming}, MapFOV={MapFOV}, MaxAccumulated={MaxAccumulated}]");

        /// <summary>
        /// A skill's JSON has this as "cd": {"cdTime": 5}, and code reads it as
        /// skill.cdTime.ColdTime.
        /// </summary>
        public sealed class Cd
        {
            private float _cdTime;

            /// <summary>Duration of the skill's timed effect, in seconds.</summary>
            public float ColdTime => _cdTime;
        }
    }

    public sealed class ChargeData
    {
        private ChargeType _type;
        private float _time;

        public ChargeType Type => _type;

        public float Time => _time;

        public override string ToString() => Invariant($"[ChargeData: Type={Type}, Time={Time}]");
    }

    /// <summary>
    /// All flags are false unless the JSON sets them.
    /// </summary>
    public sealed class HitData
    {
        private bool _resetOnMiss;
        private bool _resetOnTargetChange;
        private bool _resetOnRespawn;

        public bool ResetOnMiss => _resetOnMiss;

        public bool ResetOnTargetChange => _resetOnTargetChange;

        public bool ResetOnRespawn => _resetOnRespawn;

        public override string ToString() =>
            Invariant($"[HitData: ResetOnMiss={ResetOnMiss}, ResetOnTargetChange={ResetOnTargetChange}, ResetOnRespawn={ResetOnRespawn}]");
    }

    public sealed class ProtectionData
    {
        private float _chance;
        /// <summary>
        /// No starting value is set, unlike for SkillData's energy range, which begins at
        /// FloatRange.Normal.
        /// </summary>
        private FloatRange _armor;

        public float Chance => _chance;

        public FloatRange Armor => _armor;

        public override string ToString() => Invariant($"[ProtectionData: Chance={Chance}, Armor={Armor}]");
    }

    public sealed class LifeSavingData
    {
        private int _count;
        private float _time;

        public int Count => _count;

        public float Time => _time;

        public override string ToString() => Invariant($"[LifeSavingData: Count={Count}, Time={Time}]");
    }

    public sealed class RegenerationData
    {
        private RegenerationTrigger _trigger;
        private float _interval;
        private float _ratio;

        public RegenerationTrigger Trigger => _trigger;

        public float Interval => _interval;

        public float Ratio => _ratio;

        public override string ToString() =>
            Invariant($"[RegenerationData: Trigger={Trigger}, Interval={Interval}, Ratio={Ratio}]");
    }

    /// <summary>
    /// As this is a struct, RegenerationData.Trigger returns a copy, and changing that copy doesn't
    /// reach the skill. RecordReader fills a boxed value and then stores it in the field as a
    /// whole.
    /// </summary>
    public struct RegenerationTrigger
    {
        public RegenerationTriggerType type;
        public float time;

        public override readonly string ToString() => Invariant($"[RegenerationTrigger: Type={type}, Time={time}]");
    }

    /// <summary>Trades rate of fire for damage or the reverse. The damage per second stays the same, plus a bonus.</summary>
    public sealed class DPSBalanceData
    {
        private int _desiredRPM;
        private int _desiredDamage;
        /// <summary>
        /// RecordReader ignores case, so dpsBonus and DPSBonus both match this field.
        /// </summary>
        private float _DPSBonus;
        private bool _allowFireHold;

        public int DesiredRPM => _desiredRPM;

        public int DesiredDamage => _desiredDamage;

        public float DPSBonus => _DPSBonus;

        public bool AllowFireHold => _allowFireHold;

        public override string ToString() =>
            string.Create(
                CultureInfo.InvariantCulture,
                $"[DPSBalanceData: DesiredRPM={DesiredRPM}, DesiredDamage={DesiredDamage}, DPSBonus={DPSBonus}, "
                + $"AllowFireHold={AllowFireHold}]");
    }

    public sealed class SpecialAmmoData
    {
        /// <summary>
        /// Null unless the JSON sets it. A name becomes a placeholder from Records.TemplateOf,
        /// which looks for the template only when it is used, so an unregistered name causes no
        /// fault while loading.
        /// </summary>
        private Template? _ammoPrefab;

        public Template? AmmoPrefab => _ammoPrefab;

        public override string ToString() => Invariant($"[SpecialAmmoData: AmmoPrefab={AmmoPrefab}]");
    }
}
