/*
 * Loads the real content anew for each test and checks it as a whole, through GameData for the
 * typed tables and through Records where the kind doesn't matter. One group of tests looks for
 * gaps: empty tables, repeated ids, missing texts, pictures, sounds and rewards. The other group
 * calculates fights, turns and upgrades from the tanks' attributes and holds them within fixed
 * bounds, mostly through Hits. A change to the content's numbers can therefore fail here without
 * any change to code.
 */
using System.Collections;
using System.Reflection;
using System.Text.RegularExpressions;
using Duskroll.Career;
using Duskroll.Core.Assets;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Shell;
using Duskroll.Shop;

namespace Duskroll.Tests.Data;

/// <summary>Checks that the game's content is consistent, and that its numbers are balanced.</summary>
public sealed partial class ContentTests : IDisposable
{
    private readonly Host _host = new();
    private readonly Host.Scope _scope;
    private readonly Records _records;
    private readonly GameData _data;

    public ContentTests()
    {
        // The scope has to be open before the content is read, and GameData is built on the same
        // records that the tests query directly.
        _scope = _host.Enter();
        _records = Records.OfContent();
        _data = new GameData(_records);
    }

    public void Dispose()
    {
        _scope.Dispose();
        _host.Dispose();
    }

    [Fact]
    public void NoTableIsEmptyAndNothingIsThereTwice()
    {
        // Tables are found by reflection, so a new collection property of GameData is checked
        // without an edit here.
        var lists = typeof(GameData).GetProperties().Where(property => property.PropertyType.IsAssignableTo(typeof(IEnumerable))).ToList();
        // Assert.All passes on an empty list, so this guards against a search that finds no
        // tables.
        Assert.NotEmpty(lists);
        Assert.All(lists, list => Assert.NotEmpty((IEnumerable)list.GetValue(_data)!));
        Assert.All(typeof(GameData).GetProperties(), property => Assert.NotNull(property.GetValue(_data)));

        // Orders and profiles refer to upgrades and tech nodes without naming the tank, so ids must be unique across all tanks.
        var parts = _data.Tanks.SelectMany(tank => tank.Parts.AllUpgrades.Select(upgrade => upgrade.UniqueId))
            .Concat(_data.Tanks.SelectMany(tank => tank.TechTreeInfo.AllNodes.Select(node => node.UniqueId))).ToList();
        Assert.Equal(parts.Count, parts.Distinct().Count());
    }

    /// <summary>
    /// A picture's path has no ending, and a file with any one of these is enough.
    /// </summary>
    private static readonly List<string> _endings = [".svg", ".jpg", ".png", ".webp"];

    [Fact]
    public void EveryTextAndPictureIsThere()
    {
        // Gaps are collected and asserted once at the end, so a failure names them together
        // instead of stopping at the first.
        var missing = new List<string>();
        foreach (var record in _records.All<DataRecord>())
        {
            foreach (var part in Inside(record))
            {
                if (part is LocalizationKey { Translations.Count: 0 } text)
                    missing.Add($"{record}: the text {text.Id}");
                if (part is Picture picture
                    && !_endings.Exists(ending => File.Exists(Path.Combine(ContentFolder.Find("pictures")!, picture.Path + ending))))
                    missing.Add($"{record}: the picture {picture.Path}");
            }
        }
        Assert.Empty(missing);
    }

    /// <summary>The configuration refers to records by id only.</summary>
    [Fact]
    public void EveryRewardOfTheSeasonIsThere()
    {
        var known = _records.All<IUniquelyIdentified>().Select(record => record.UniqueId.ToString()).ToHashSet();
        var files = Directory.GetFiles(Path.Combine(ContentFolder.Find("server")!, "configuration"));
        var told = files.SelectMany(file => IdPattern().Matches(File.ReadAllText(file)).Select(id => id.Value)).ToList();
        // With no ids found, the next check would pass without testing anything. This fails if the
        // pattern or the folder no longer matches.
        Assert.True(told.Count > 50);
        Assert.Empty(told.Except(known));
    }

    /// <summary>Finds all ids but the keys of the season shop's items, which aren't records.</summary>
    [GeneratedRegex("[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}(?!\": \\{ \"buyLimit)")]
    private static partial Regex IdPattern();

    /// <summary>A pack must not be offered to players whose rank is too low for its contents.</summary>
    [Fact]
    public void APackIsSoldFromTheRankOnThatItsContentsNeed() => Assert.All(_data.Packs.Where(
        static pack => pack is not PackDynamicItemData),
        static pack =>
    {
        // Max skips contents without a rank and gives null when none has one, which then counts as
        // a score of 0.
        var needed = pack.CreatePackItem().Claimables.OfType<RankData.IUnlockable>()
            .Max(static content => content.UnlockedRank?.ScoreNeeded) ?? 0;
        // A pack without a rank counts as 0 too, so it may hold only things that need no score.
        Assert.True(needed <= (pack.UnlockedRank?.ScoreNeeded ?? 0), $"{pack.Name} holds something for whom {needed} score are needed");
    });

    /// <summary>The window of VIP levels promises ten points for each day that is bought for gold.</summary>
    [Fact]
    public void EachDayOfVipForGoldBringsTenPoints() => Assert.All(
        _data.Packs.Where(static pack => pack.BaseStoreInfo.Currency == Store.Currency.Hard
            && pack.ClaimablesFactories.OfType<VipFactoryData>().Any()),
        static pack => Assert.Equal(
            10 * pack.ClaimablesFactories.OfType<VipFactoryData>().Sum(static vip => vip.VipChange.Duration.Days),
            pack.CreatePackItem().VipPointsReward));

    [Fact]
    public void EveryAmmoIsHeard()
    {
        // The installed content must be open before the clips are asked for their names.
        InstalledContent.Open(_host);
        Assert.All(
            _data.Ammo.SelectMany(ammo => ammo.HitClips.Concat(ammo.ShootClips)),
            sound => Assert.NotEqual("Missing sound", sound.Clip.Name));
    }

    /// <summary>Within a tier, a kill takes two to eleven hits. From the front or the side one hit is never enough, even by a fully
    /// upgraded tank of the next tier.</summary>
    [Fact]
    public void NobodyIsDestroyedByAShellHeCouldSeeComing()
    {
        foreach (var tier in _data.Tanks.GroupBy(tank => tank.Tier))
        {
            // The pairs include a tank against its own kind, in both directions, with front, side
            // and back armour each checked.
            foreach (var (by, target) in tier.SelectMany(_ => tier, (a, b) => (a, b)))
                Assert.All(Armour(target), factor => Assert.InRange(Hits(by.BaseAttributes, target.BaseAttributes, factor), 2, 11));
            // Attackers come from the tier above with their upgrades complete, targets are as
            // bought. The highest tier has no attackers, so its loop is empty.
            foreach (var (by, target) in _data.Tanks.Where(tank => tank.Tier == tier.Key + 1)
                .SelectMany(_ => tier, (a, b) => (a.CreateItem().MaxUpgradedAttributes, b)))
            {
                // Only the largest of the four bonuses is applied; they aren't multiplied with
                // each other.
                var extra = MathF.Max(
                    MathF.Max(by.FullEnergyDamageMultiplier, by.FrontDamageMultiplier),
                    MathF.Max(by.SideDamageMultiplier, by.MaxLongShotDamageMultiplier));
                // The first two factors are front and side. The back is left out, so a single hit
                // from behind may destroy a tank.
                Assert.All(
                    Armour(target)[..2],
                    factor => Assert.True(Hits(by, target.BaseAttributes, factor * extra) > 1, $"{target} is gone at once"));
            }
        }

        // The order matters, because the one-hit check takes the first two entries.
        static float[] Armour(TankData tank) =>
            [tank.BaseAttributes.FrontArmorMultiplier, tank.BaseAttributes.SideArmorMultiplier, tank.BaseAttributes.BackArmorMultiplier];
    }

    [Fact]
    public void EachTankIsSomebody()
    {
        foreach (var tier in _data.Tanks.GroupBy(tank => tank.Tier))
        {
            foreach (var (one, other) in tier.SelectMany(_ => tier, (a, b) => (a, b)).Where(pair => pair.a != pair.b))
            {
                // A trait differs when the larger value is at least 15% above the smaller: 100
                // against 116 counts, 100 against 114 doesn't. Three of the five traits must
                // differ.
                var differences = Traits(one).Zip(Traits(other))
                    .Count(pair => MathF.Max(pair.First, pair.Second) >= 1.15f * MathF.Min(pair.First, pair.Second));
                Assert.True(differences >= 3, $"{one} is like {other}");
            }
        }
        // The number is exact, so adding a tank with its own description means raising it.
        Assert.Equal(30, _data.Tanks.Select(tank => tank.TypeDescription).Distinct().Count());
        // The description of a tank names what its gun learns with upgrades.
        Assert.All(_data.Tanks, tank => Assert.Equal(tank.Tier >= 3, BattleGain.DescribeGun(tank).Length > 0));

        // The last trait is the damage a tank withstands from the front. Armour multiplies damage,
        // so 100 energy behind a factor of 0.5 is worth 200.
        static float[] Traits(TankData tank) =>
        [
            tank.MaxSpeed, tank.BaseAttributes.BaseDamage, tank.BaseAttributes.ReloadTime, tank.BaseAttributes.TurretSpeed,
            tank.BaseAttributes.TotalEnergy / tank.BaseAttributes.FrontArmorMultiplier,
        ];
    }

    [Fact]
    public void EachTierIsFeltAndNoneIsAWall()
    {
        // The comparison is in order: tiers must first appear as 1 to 10 without a gap. Pairing
        // neighbours below depends on that.
        Assert.Equal(Enumerable.Range(1, 10), _data.Tanks.Select(tank => tank.Tier).Distinct());
        // A new player needs a first tank that costs nothing and asks for no premium.
        Assert.Contains(_data.Tanks, tank => tank is { Tier: 1, RequiresPremium: false, BaseStoreInfo.SoftCurrency.Value: 0 });
        var tiers = _data.Tanks.GroupBy(tank => tank.Tier).ToList();
        // Zipping the list with itself shifted by one gives the pairs 1 and 2, 2 and 3, up to 9
        // and 10.
        foreach (var (old, next) in tiers.Zip(tiers.Skip(1)))
        {
            // A new tank is on average as strong as a fully upgraded one of the tier below.
            Assert.True(
                next.Average(tank => Worth(tank.BaseAttributes)) > 0.95f * old.Average(
                    tank => Worth(tank.CreateItem().MaxUpgradedAttributes)),
                $"tier {next.Key} is no step");
            // Above the first tier each tank must have a rank, or the test fails on the null. Only
            // the lowest score of each tier is compared.
            Assert.True(next.Min(tank => tank.UnlockedRank!.ScoreNeeded) > old.Min(tank => tank.UnlockedRank?.ScoreNeeded ?? 0));
        }

        static float Worth(in TankData.Attributes a) => a.TotalEnergy + a.BaseDamage;
    }

    /// <summary>Of two successive gun levels, at least one saves a shot against a tank of a neighbouring tier, or unlocks the gun's special
    /// attribute.</summary>
    [Fact]
    public void OfTwoLevelsOfAGunOneIsFelt()
    {
        foreach (var tank in _data.Tanks)
        {
            // The state before level 1 counts as felt, so the first level alone may go unnoticed.
            var (levels, felt) = (tank.Parts.Muzzle.Count, true);
            var rivals = _data.Tanks.Where(other => Math.Abs(other.Tier - tank.Tier) <= 1).Select(other => other.BaseAttributes).ToList();
            for (var level = 1; level <= levels; level++)
            {
                var (before, now) = (With(level - 1), With(level));
                // With the damage made equal, any remaining difference means that the level
                // changed another attribute, which counts as felt by itself.
                var isFelt = now with { BaseDamage = before.BaseDamage } != before
                    || rivals.Exists(rival => Saves(rival.FrontArmorMultiplier) || Saves(rival.SideArmorMultiplier));
                // One unnoticed level is allowed, two in a row are not.
                Assert.True(felt || isFelt, $"{tank}: nobody feels the gun's levels {level - 1} and {level}");
                felt = isFelt;

                // Only whole shots count: against 100 energy, raising the damage from 50 to 60
                // saves nothing, since both need two hits.
                bool Saves(float armour) => rivals.Exists(rival => Hits(now, rival, armour) < Hits(before, rival, armour));
            }

            // A new item for each call keeps the levels of one comparison out of the next.
            TankData.Attributes With(int level)
            {
                var item = tank.CreateItem();
                item.PartsUpgrades[TankData.PartName.Muzzle] = level;
                return item.UpgradedAttributes;
            }
        }
    }

    /// <summary>Simulates the hull as a battle does, in 30 steps a second, with the stick held to one side.</summary>
    [Fact]
    public void TanksTurnWithWeightButWithoutSwingingAndGetGoingAtOnce()
    {
        foreach (var tank in _data.Tanks)
        {
            var a = tank.BaseAttributes;
            // The hull starts 90° away from the stick's direction, which is 0. A negative rotation
            // is overshoot, and settled holds the last step at which the hull was still more than
            // 5° off.
            var (rotation, turning, furthest, settled) = (90f, 0f, 0f, 0);
            for (var step = 1; step <= 150; step++)
            {
                // The pull grows with the sine of the remaining angle and shrinks with mass, while
                // friction brakes in proportion to the turning speed. The speed is updated before
                // the angle, and the new speed moves the hull in the same step.
                turning += (-MathF.Sin(rotation * Maths.ToRadians) * a.TurnForce / tank.Mass / 30) - (a.RotationFriction * turning / 30);
                rotation += turning / 30;
                furthest = MathF.Min(furthest, rotation);
                if (MathF.Abs(rotation) > 5)
                    settled = step;
            }
            Assert.True(furthest > -5, $"{tank} swings {-furthest}° too far");
            // A hull that leaves the 5° band again moves settled forward, and one that never comes
            // to rest ends at 150 and fails. The limit of 100 steps is about 3.3 seconds.
            Assert.True(settled < 100, $"{tank} needs {settled / 30f} s for a quarter turn");
            Assert.InRange(tank.MaxSpeed, 9, 18);
            Assert.True(tank.EvaluateSpeedAtTime(1) > tank.MaxSpeed * 0.6f, $"{tank} is slow to start");
        }
    }

    [Fact]
    public void EverySkillThatATankCanLearnIsWorthAWay()
    {
        var leaves = _data.Tanks.Select(tank => tank.TechTreeInfo.AllNodes.Where(node => node.IsLeaf).ToList()).ToList();
        Assert.All(leaves, skills => Assert.InRange(skills.Count, 2, 6));
        // A leaf can't be a root, and its Children must be null, not an empty list.
        Assert.All(leaves.SelectMany(skills => skills), skill => Assert.True(skill.Depth > 0 && skill.Children == null));
        // Skills that belong to a kind of ammo, or are caused by a hit, aren't part of any tech tree.
        var learned = leaves.SelectMany(skills => skills).Select(node => node.Skill).Distinct().ToList();
        var ofAmmo = _data.Ammo.Select(ammo => ammo.AmmoSkill);
        // The list is exact: a new skill that is in no tech tree and belongs to no ammo fails here
        // until it is named.
        Assert.Equal(["Blindness"], _data.Skills.Except(learned).Except(ofAmmo).Select(skill => skill!.Name));
    }

    /// <summary>
    /// Damage is rounded up to a whole number before the hits are counted. With 100 energy, 50
    /// damage and a factor of 0.99, 49.5 becomes 50 and two hits suffice; unrounded it would take
    /// three.
    /// </summary>
    private static float Hits(in TankData.Attributes by, in TankData.Attributes target, float factor) =>
        MathF.Ceiling(target.TotalEnergy / MathF.Ceiling(factor * by.BaseDamage));

    /// <summary>All values that a record stores, without the records to which it refers.</summary>
    private static IEnumerable<object> Inside(object owner)
    {
        // Private fields of a base class aren't returned for the derived type, so each level is
        // visited by itself, and DeclaredOnly keeps inherited fields from coming up twice.
        for (var type = owner.GetType(); type != null && type != typeof(object); type = type.BaseType)
        {
            foreach (var field in type.GetFields(
                BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
            {
                // Names that begin with an angle bracket belong to the backing fields of
                // auto-properties, so values stored only there aren't visited.
                if (field.Name.StartsWith('<') || field.GetValue(owner) is not { } value)
                    continue;
                foreach (var part in value is IList list ? list.Cast<object>() : [value])
                {
                    // Texts and pictures are results and aren't searched further. Other values are
                    // entered only if their type comes from the assembly of DataRecord. Stopping
                    // at records keeps the walk from following references into other records,
                    // which get their own turn.
                    if (part is LocalizationKey or Picture)
                        yield return part;
                    else if (part is not (DataRecord or Template or AssetId) && part.GetType().Assembly == typeof(DataRecord).Assembly)
                    {
                        foreach (var deeper in Inside(part))
                            yield return deeper;
                    }
                }
            }
        }
    }
}
