/*
 * Holds what each of a tank's five parts can be upgraded to, as opposed to how far a player has
 * upgraded them. Callers reach a part by property, by PartName or by enumerating pairs of name and
 * part; a part in turn lists its upgrades by level and multiplies their modifiers together.
 * CreateUpgradeLevels hands this collection to an object that stores the levels reached and comes
 * back here for level counts and modifiers. The flat list of all upgrades is built from the same
 * enumeration.
 */
using System.Collections;
using Duskroll.Shop;

namespace Duskroll.Data;

public sealed partial class TankData
{
    /// <summary>The five upgradable parts of a tank.</summary>
    public sealed partial class PartCollection : IEnumerable<PartCollection.NamePartPair>
    {
        private Part _muzzle = new();
        private Part _turret = new();
        private Part _chassis = new();
        private Part _track = new();
        private Part _engine = new();

        /// <summary>
        /// Built at the first read of AllUpgrades and then kept, with the ids copied into it, so
        /// set upgrade ids before that read.
        /// </summary>
        [NonSerialized]
        private UniquelyIdentifiedList<UniquePartNameLevel>? _allUpgrades;

        public Part Muzzle => _muzzle;

        public Part Turret => _turret;

        public Part Chassis => _chassis;

        public Part Track => _track;

        public Part Engine => _engine;

        public Part this[PartName name] => name switch
        {
            PartName.Muzzle => _muzzle,
            PartName.Turret => _turret,
            PartName.Chassis => _chassis,
            PartName.Track => _track,
            PartName.Engine => _engine,
            _ => throw new ArgumentException("Invalid PartName"),
        };

        /// <summary>All upgrades of all parts.</summary>
        public UniquelyIdentifiedList<UniquePartNameLevel> AllUpgrades => _allUpgrades ??= new(
            this.SelectMany(pair => pair.Part, (pair, step) => new UniquePartNameLevel(step.Upgrade.UniqueId, pair.Name, step.Level))
                .ToList());

        public UpgradeLevels CreateUpgradeLevels() => new(this);

        public IEnumerator<NamePartPair> GetEnumerator()
        {
            // This order differs from the numeric order of PartName, where Turret is 0 and Muzzle
            // is 1, so a position in the enumeration can't be cast to a PartName.
            yield return new(PartName.Muzzle, _muzzle);
            yield return new(PartName.Turret, _turret);
            yield return new(PartName.Chassis, _chassis);
            yield return new(PartName.Track, _track);
            yield return new(PartName.Engine, _engine);
        }

        IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

        public readonly record struct NamePartPair(PartName Name, Part Part);

        public readonly record struct UniquePartNameLevel(UniqueId UniqueId, PartName Name, int Level) : IUniquelyIdentified;

        /// <summary>A part with its upgrades. Levels start at 1.</summary>
        public sealed class Part : IEnumerable<Part.LevelUpgradePair>
        {
            private string _titleString = "";
            private LocalizationKey? _title;
            private List<Upgrade> _upgrades = [];

            public string Title => _title?.GetLocalized() ?? _titleString;

            public string TitleZhs => _title?.GetLocalizedZhs() ?? _titleString;

            public int Count => _upgrades.Count;

            /// <summary>
            /// Level 1 is stored at index 0. Level 0 or one above Count throws; Get returns null
            /// for these.
            /// </summary>
            public Upgrade this[int level] => _upgrades[level - 1];

            public Upgrade? Get(int level) => level > 0 && level <= Count ? this[level] : null;

            /// <summary>Returns the combined modifiers of all levels up to the given one. Each level's record contains only its own
            /// step.</summary>
            public AttributesChange GetAttributesChange(int upgradeLevel)
            {
                var change = AttributesChange.One;
                // Capping at Count lets callers pass a level that is too high: with 3 upgrades,
                // level 2 multiplies steps 1 and 2, level 9 all three. Level 0 or less skips the
                // loop and gives One.
                for (var level = 1; level <= Math.Min(upgradeLevel, Count); level++)
                    change *= this[level].AttributesChange;
                return change;
            }

            public IEnumerator<LevelUpgradePair> GetEnumerator()
            {
                for (var level = 1; level <= Count; level++)
                    yield return new(level, this[level]);
            }

            IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

            public readonly record struct LevelUpgradePair(int Level, Upgrade Upgrade);

            public sealed class Upgrade : IOverridable
            {
                private UniqueId _uniqueId;
                /// <summary>
                /// Starts at One, so an upgrade with no modifiers of its own leaves the product in
                /// GetAttributesChange as it was.
                /// </summary>
                private Tunable<AttributesChange> _attributesChange = new(AttributesChange.One);
                private Tunable<Store.BuyableInfo> _storeInfo;

                public UniqueId UniqueId
                {
                    get => _uniqueId;
                    set => _uniqueId = value;
                }

                public AttributesChange AttributesChange
                {
                    get => _attributesChange.Value;
                    set => _attributesChange.Value = value;
                }

                public Store.BuyableInfo BaseStoreInfo
                {
                    get => _storeInfo.Value;
                    set => _storeInfo.Value = value;
                }
            }
        }
    }
}
