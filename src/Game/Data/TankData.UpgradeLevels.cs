/*
 * Tracks how far the five parts of one tank have been upgraded, where 0 means no upgrade. Each
 * write, by property, by indexer or from an Info, ends in Set, which clamps, stores and then
 * raises Changed. Reads by name go through Level, which picks the field. Modifier totals come from
 * Fold, which walks the parts and asks each for the product of its steps up to some level, so the
 * same code serves current, maximum and hypothetical levels without storing anything.
 */
using System.Collections;

namespace Duskroll.Data;

public sealed partial class TankData
{
    public sealed partial class PartCollection
    {
        /// <summary>Upgrade levels of an owned tank's parts. Values are clamped to the available levels.</summary>
        public sealed class UpgradeLevels(PartCollection parts) : IEnumerable<UpgradeLevels.PartNameLevelPair>
        {
            private readonly PartCollection _parts = parts;
            private int _muzzle;
            private int _turret;
            private int _chassis;
            private int _track;
            private int _engine;

            /// <summary>
            /// Raised after the new level is stored, and only if clamping leaves a value different
            /// from the old one.
            /// </summary>
            public event Action<PartName>? Changed;

            public int Muzzle
            {
                get => _muzzle;
                set => Set(ref _muzzle, PartName.Muzzle, value);
            }

            public int Turret
            {
                get => _turret;
                set => Set(ref _turret, PartName.Turret, value);
            }

            public int Chassis
            {
                get => _chassis;
                set => Set(ref _chassis, PartName.Chassis, value);
            }

            public int Track
            {
                get => _track;
                set => Set(ref _track, PartName.Track, value);
            }

            public int Engine
            {
                get => _engine;
                set => Set(ref _engine, PartName.Engine, value);
            }

            [Unused]
            public int MaxMuzzle => _parts.Muzzle.Count;

            [Unused]
            public int MaxTurret => _parts.Turret.Count;

            [Unused]
            public int MaxChassis => _parts.Chassis.Count;

            [Unused]
            public int MaxTrack => _parts.Track.Count;

            [Unused]
            public int MaxEngine => _parts.Engine.Count;

            public int this[PartName name]
            {
                get => Level(name);
                // Level returns a reference to the field, so Set can write through it; an
                // undefined name throws before anything is stored.
                set => Set(ref Level(name), name, value);
            }

            public int GetMaxLevel(PartName name) => _parts[name].Count;

            public int TotalUpgrades() => this.Sum(pair => pair.Level);

            /// <summary>
            /// The lambda reads the value behind the reference that Level returns; Level itself
            /// doesn't fit a Func that returns a plain int.
            /// </summary>
            public AttributesChange GetAttributesChange() => Fold(name => Level(name));

            public AttributesChange GetMaxedAttributesChange() => Fold(GetMaxLevel);

            [Unused]
            public AttributesChange GetAttributesChangeByLevel(int level) => Fold(_ => level);

            /// <summary>Returns the modifiers with another level for one part.</summary>
            public AttributesChange GetAttributesChangeForUpgrade(PartName partName, int level) =>
                Fold(name => name == partName ? level : Level(name));

            public bool CanUpgrade(PartName name, int level) => level == Math.Min(this[name] + 1, GetMaxLevel(name));

            /// <summary>Packs may skip levels.</summary>
            public bool CanUpgradeByPack(PartName name, int level) => level > this[name] && level <= GetMaxLevel(name);

            public void SetFromInfo(Info info)
            {
                // Each assignment clamps and raises Changed on its own, so a handler called for
                // Muzzle still sees the old levels of the parts below. Levels can also go down
                // here.
                Muzzle = info.Muzzle;
                Turret = info.Turret;
                Chassis = info.Chassis;
                Track = info.Track;
                Engine = info.Engine;
            }

            public IEnumerator<PartNameLevelPair> GetEnumerator() =>
                _parts.Select(pair => new PartNameLevelPair(pair.Name, this[pair.Name])).GetEnumerator();

            IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

            public override string ToString() =>
                $"{nameof(UpgradeLevels)} [Muzzle={Muzzle}, Turret={Turret}, Chassis={Chassis}, Track={Track}, Engine={Engine}]";

            /// <summary>
            /// Multiplies the parts' modifiers, starting from One. If level gives 2 for Muzzle and
            /// 0 for the rest, the result is One times Muzzle's steps 1 and 2, as a part at level 0
            /// contributes only One.
            /// </summary>
            private AttributesChange Fold(Func<PartName, int> level) =>
                _parts.Aggregate(AttributesChange.One, (change, pair) => change * pair.Part.GetAttributesChange(level(pair.Name)));

            /// <summary>
            /// Assigning to the returned reference changes the field without clamping or Changed,
            /// so pass it to Set for writing.
            /// </summary>
            private ref int Level(PartName name)
            {
                switch (name)
                {
                    case PartName.Muzzle: return ref _muzzle;
                    case PartName.Turret: return ref _turret;
                    case PartName.Chassis: return ref _chassis;
                    case PartName.Track: return ref _track;
                    case PartName.Engine: return ref _engine;
                    default: throw new ArgumentException("Invalid PartName");
                }
            }

            private void Set(ref int stored, PartName name, int value)
            {
                // Clamping comes before the comparison: at level 5 of 5, a request for 7 becomes 5
                // and returns without an event. A part without upgrades stays at 0.
                value = Math.Clamp(value, 0, GetMaxLevel(name));
                if (value == stored)
                    return;
                stored = value;
                Changed?.Invoke(name);
            }

            public readonly record struct PartNameLevelPair(PartName Name, int Level);

            /// <summary>Upgrade levels of a tank to grant.</summary>
            public readonly struct Info(int muzzle, int turret, int chassis, int track, int engine)
            {
                /// <summary>
                /// Taken as given; the clamping happens in SetFromInfo. The constructor takes five
                /// ints in an order other than PartName's, so swapped arguments compile unnoticed.
                /// </summary>
                private readonly int _muzzle = muzzle, _turret = turret, _chassis = chassis, _track = track, _engine = engine;

                public int Muzzle => _muzzle;

                public int Turret => _turret;

                public int Chassis => _chassis;

                public int Track => _track;

                public int Engine => _engine;

                public int this[PartName name] => name switch
                {
                    PartName.Muzzle => _muzzle,
                    PartName.Turret => _turret,
                    PartName.Chassis => _chassis,
                    PartName.Track => _track,
                    PartName.Engine => _engine,
                    _ => throw new ArgumentException("Invalid PartName"),
                };
            }
        }
    }
}
