/*
 * Builds ammo, cards, skills, modes and packs from small JSON snippets or plain constructors and
 * checks the values they derive, so the game's real content plays no part. The constructor enters
 * a host scope before a test reads its first record, and Dispose leaves it again. Several tests
 * change a record after something was made from it, to pin down which objects follow the record
 * and which keep a copy.
 */
using Duskroll.Data;
using Duskroll.Data.Modifiers;

namespace Duskroll.Tests.Data;

/// <summary>Ammo, power-up cards, skills, modes, and the packs that grant them.</summary>
public sealed class BattleItemTests : IDisposable
{
    private readonly Host _host = new();
    private readonly Host.Scope _scope;

    public BattleItemTests() => _scope = _host.Enter();

    public void Dispose()
    {
        // The scope goes before the host that issued it, the reverse of the order in which they
        // were made.
        _scope.Dispose();
        _host.Dispose();
    }

    /// <summary>
    /// Distance 150 lies 50 beyond the base of 100, and 50 × 0.01 = 0.5, so Long scales by 1 + 0.5
    /// and Short by 1 - 0.5. At 400 the raw offset would be 3, but the bounds hold it at 0.5. None
    /// ignores distance.
    /// </summary>
    [Theory]
    [InlineData("Long", 150, 1.5f)]
    [InlineData("Long", 50, 0.5f)]
    [InlineData("Long", 400, 1.5f)]
    [InlineData("Short", 150, 0.5f)]
    [InlineData("Short", 50, 1.5f)]
    [InlineData("Short", 100, 1)]
    [InlineData("None", 400, 1)]
    public void DistanceChangesDamageWithinItsBounds(string range, float distance, float scale)
    {
        var ammo = RecordTests.Read<AmmoData>("ammo", $$"""
            { @, "damageMultiplier": { "scale": 1, "bias": 5 }, "distanceMultiplier":
              { "range": "{{range}}", "minValue": -0.5, "maxValue": 0.5, "baseDistance": 100, "coefficient": 0.01, "exponent": 1 } }
            """);
        Assert.Equal(new ScaleBias(scale, 5), ammo.CalculateModifier(distance));
        // Comparing with One in which only BaseDamage differs also fails if distance touches
        // another attribute.
        Assert.Equal(TankData.AttributesChange.One with { BaseDamage = new(scale, 5) }, ammo.CalculateChanges(distance));
    }

    [Fact]
    public void StandardAmmoAnswersToTheEmptyIdentifier()
    {
        var ammo = RecordTests.Read<AmmoData>("ammo", """{ @, "standard": true, "limit": 3 }""");
        var item = ammo.CreateItem();
        // The limit changes after the item was made, and the item must report the new value, so it
        // reads its record instead of copying it.
        ammo.Limit = 0;
        Assert.Equal((UniqueId.Empty, UniqueId.Empty, 0), (ammo.UniqueId, item.UniqueId, item.Limit));
    }

    /// <summary>
    /// Support and defence rows fit time × scale + bias, as in 8 × 2 + 1 = 17. The attack rows
    /// don't: 10 becomes 20, not 17, and a time of 0 stays 0 despite a bias of 2.
    /// </summary>
    [Theory]
    [InlineData("cards/attack", 0, 1.5f, 2, 0)]
    [InlineData("cards/attack", 10, 1.5f, 2, 20)]
    [InlineData("cards/support", 8, 1, 0, 8)]
    [InlineData("cards/defence", 8, 2, 1, 17)]
    public void CardsLastAsTheTankMakesThem(string folder, float time, float scale, float bias, float expected)
    {
        var card = RecordTests.Read<PowerUpCardData>(folder, $$"""{ @, "time": {{time}} }""");
        Assert.Equal(expected, card.GetTime(new ScaleBias(scale, bias)));
    }

    [Fact]
    public void NothingPassesAShieldThatCannotBePenetrated()
    {
        var solid = RecordTests.Read<DefenseCardData>("cards/defence", """{ @, "shield": { "percent": 0.5 } }""");
        var thin = RecordTests.Read<DefenseCardData>("cards/defence", """{ @, "shield": { "percent": 0.5, "penetrable": true } }""");
        Assert.Equal((float.MaxValue, 0.5f), (solid.Shield.Armor, thin.Shield.Armor));
    }

    [Fact]
    public void ANewSkillChangesNothing()
    {
        var skill = new SkillData();
        Assert.Equal(
            (TankData.AttributesChange.One, ScaleBias.One, 1),
            (skill.Modifiers.Attributes, skill.Modifiers.MapFOV, skill.Modifiers.MaxAccumulated));
        Assert.True(skill.EnergyRange.Contains(1));
        Assert.Empty(skill.DescriptionBullets);
        // The override names only the upper bound, so the lower bound has to keep its default of
        // 0.
        skill.Overwrite(new SimpleJsonOverride("""{ "_cd": { "_cdTime": 12 }, "_energyRange": { "_max": 0.5 } }"""));
        Assert.Equal((12, new FloatRange(0, 0.5f)), (skill.cdTime.ColdTime, skill.EnergyRange));
    }

    [Fact]
    public void APlayOpensWithTheHigherOfItsLevels()
    {
        // The level with more battlesNeeded wins, whichever side it comes from, and a missing
        // level loses to a present one. In the last pair both need 5 battles, and the map's level
        // is taken.
        Assert.Equal(["12", "12", "10", null, "other"], new[] { ("10", "12"), ("12", "10"), ("10", null), (null, null), ("same", "other") }
            .Select(pair => Level(pair.Item1, pair.Item2)));

        static string? Level(string? mode, string? map)
        {
            // New records for each pair keep one case from seeing another's mode or map. The play
            // refers to both by name, "M" and "P".
            var records = new Records();
            records.Load(
            [
                ("player-levels.json", """
                    {
                      "10": { "uniqueId": "00000000-0000-0000-0000-00000000000a", "battlesNeeded": 10 },
                      "12": { "uniqueId": "00000000-0000-0000-0000-00000000000b", "battlesNeeded": 12 },
                      "same": { "uniqueId": "00000000-0000-0000-0000-00000000000c", "battlesNeeded": 5 },
                      "other": { "uniqueId": "00000000-0000-0000-0000-00000000000d", "battlesNeeded": 5 }
                    }
                    """),
                ("modes.json", $$"""{ "M": { "uniqueId": "00000000-0000-0000-0000-000000000001", "unlockedLevel": {{Text(mode)}} } }"""),
                ("maps.json", $$"""{ "P": { "uniqueId": "00000000-0000-0000-0000-000000000001", "unlockedLevel": {{Text(map)}} } }"""),
                ("plays.json", """{ "X": { "uniqueId": "00000000-0000-0000-0000-000000000001", "mode": "M", "mapSceneData": "P" } }"""),
            ]);
            return records.All<PlayData>().Single().UnlockedLevel?.Name;
        }

        // A missing level must be the bare JSON null, since a quoted one would be looked up as a
        // level's name.
        static string Text(string? name) => name == null ? "null" : $"\"{name}\"";
    }

    [Fact]
    public void ChangedTimesReachTheMatchAndNotTheStoredRules()
    {
        var mode = RecordTests.Read<ModeData>("modes", """{ @, "gameMode": "HardcoreDeathMatch" }""");
        (mode.BattleTimeSeconds, mode.PossibleMaps) = (240, []);
        // The mode shows the changed 240 seconds while its Rules still hold 180, so a change can't
        // leak into the stored rules.
        Assert.Equal((240, 0, 180, true), (mode.BattleTimeSeconds, mode.WaitTimeSeconds, mode.Rules.BattleTimeSeconds, mode.IsTeam));
    }

    /// <summary>An item reads its record's current values; a pack keeps those from its creation.</summary>
    [Fact]
    public void OverridesReachItemsThatWereMadeBeforeButNotPacks()
    {
        var currency = new CurrencyFactoryData();
        var item = Assert.IsType<CurrencyFactoryData.Item>(currency.GetClaimables().Single());
        currency.SoftCurrency = 250;
        Assert.Equal((250, 0), (item.SoftCurrency, item.HardCurrency));
        // Each call to GetClaimables makes its own item.
        Assert.NotSame(item, currency.GetClaimables().Single());

        var ammo = new AmmoFactoryData { Ammo = RecordTests.Read<AmmoData>("ammo", "{ @ }"), Amount = 3 };
        var claimables = ammo.GetClaimables();
        var pack = Assert.IsType<AmmoFactoryData.InventoryPack>(claimables.Single());
        ammo.Amount = 8;
        // The sequence is lazy: enumerating it again makes a second pack with the current amount
        // of 8, while the first pack keeps its 3.
        Assert.Equal((3, 8), (pack.Amount, ((AmmoFactoryData.InventoryPack)claimables.Single()).Amount));
        // Count enumerates the sequence, so the missing ammo is reported even if the check runs
        // only then.
        Assert.Throws<InvalidOperationException>(() => new AmmoFactoryData().GetClaimables().Count());
    }
}
