using Duskroll.Data;

namespace Duskroll.Tests.Data;

/// <summary>Records as they are read from files, and as the server's configuration changes them.</summary>
public sealed class RecordTests : IDisposable
{
    private const string Id = "\"uniqueId\": \"a3d281e1-df6a-59fe-a3bc-56ad756e1539\"";

    private readonly Host _host = new();
    private readonly Host.Scope _scope;

    public RecordTests() => _scope = _host.Enter();

    public void Dispose()
    {
        _scope.Dispose();
        _host.Dispose();
    }

    [Theory]
    [InlineData("tokens.json", "{ \"A\": { \"uniqueId\": 7 } }", "tokens.json: A.uniqueId: 7 is no UniqueId")]
    [InlineData("tokens.json", "{ \"A\": { @, \"limit\": 1.5 } }", "tokens.json: A.limit: 1.5 is no whole number")]
    [InlineData("tokens.json", "{ \"A\": { @, \"limits\": 5 } }", "tokens.json: A.limits: TankTokenData has no such field")]
    [InlineData("tokens.json", "{ \"A\": { @, \"limit\": 5, \"limit\": 6 } }", "tokens.json: A.limit: it is there twice")]
    [InlineData("tokens.json", "{ \"A\": { } }", "tokens.json: A.uniqueId: it has no identifier")]
    [InlineData("tokens.json", "{ \"A\": { @ }, \"B\": { @ } }",
        "tokens.json: B.uniqueId: a3d281e1-df6a-59fe-a3bc-56ad756e1539 is also that of tokens.json: A")]
    [InlineData("tokens.json", "{ \"A\": { @ }, \"A\": { @ } }", "tokens.json: A: there is another TankTokenData of this name")]
    [InlineData("tokens.json", "{ \"A\": 3 }", "tokens.json: A: a record is an object")]
    [InlineData("tanks/one.json", "{ \"A\": { @, \"unlockedRank\": \"Kaiser\" } }",
        "tanks/one.json: A.unlockedRank: there is no RankData called \"Kaiser\"")]
    [InlineData("tanks/one.json",
        "{ \"A\": { @, \"parts\": { \"engine\": { \"upgrades\": [{}, { \"storeInfo\": { \"softCurrencyCost\": \"much\" } }] } } } }",
        "tanks/one.json: A.parts.engine.upgrades[1].storeInfo.softCurrencyCost: \"much\" is no Int32")]
    [InlineData("planes.json", "{}", "planes.json: no class of records lives here")]
    public void FaultsNameFileRecordAndField(string place, string text, string fault)
    {
        var error = Assert.Throws<RecordException>(() => new Records().Load([(place, text.Replace("@", Id))]));
        Assert.Equal(fault, error.Faults[0]);
    }

    [Fact]
    public void RecordsReferToOneAnotherInCircles()
    {
        var records = new Records();
        records.Load([("flags.json", """
            {
              "North": { "uniqueId": "a3d281e1-df6a-59fe-a3bc-56ad756e1539", "enemys": ["South"] },
              "South": { "uniqueId": "284e1680-cc98-501d-ada4-27184822caca", "enemys": ["North"] },
            }
            """)]);
        var north = records.All<FlagData>().First();
        Assert.Same(north, north.Enemys[0].Enemys[0]);
    }

    [Fact]
    public void TheServerOverwritesByExactStoredName()
    {
        var ammo = Read<AmmoData>("ammo", """{ @, "limit": 5, "armorPenetration": 0.25, "damageMultiplier": 1.2 }""");
        ammo.Overwrite(new SimpleJsonOverride("""
            {
              "_limit": 9.0, "armorPenetration": 1, "_damageMultiplier": { "_bias": 3 }, "_distanceMultiplier": { "range": "Long" },
              "_color": 5, "_new": {}
            }
            """));
        Assert.Equal((9, 0.25f), (ammo.Limit, ammo.ArmorPenetration));
        Assert.Equal(new(1.2f, 3), ammo.DamageMultiplier);
        Assert.Equal(AmmoData.DistanceBias.RangeType.Long, ammo.DistanceMultiplier.range);
        ammo.Overwrite(new SimpleJsonOverride());
        ammo.Overwrite(new SimpleJsonOverride("no object"));
        Assert.Equal(9, ammo.Limit);
    }

    [Fact]
    public void OverridesHideTheStoredValuesEvenWhenEmpty()
    {
        var tank = Read<TankData>(
            "tanks", """{ @, "tier": 3, "unlockedRank": "Major", "medalRequirements": ["Star"], "startTime": "2020-01-01" }""");
        Assert.Equal((3, "Major", 1), (tank.Tier, tank.UnlockedRank!.Name, tank.MedalsRequirements.Count));
        (tank.Tier, tank.UnlockedRank, tank.MedalsRequirements, tank.StartTime) = (0, null, [], "");
        Assert.Equal((0, null, 0, ""), (tank.Tier, tank.UnlockedRank, tank.MedalsRequirements.Count, tank.StartTime));

        var token = Read<TankTokenData>("tokens", """{ @, "resetTime": "2020-01-01", "limit": 5 }""");
        (token.ResetTimestr, token.Limit) = ("", 0);
        Assert.Equal(("2020-01-01", 0), (token.ResetTimestr, token.Limit));

        var energy = new UnlimitedEnergyFactoryData
        {
            UnlimitedEnergyData = Read<UnlimitedEnergyData>("unlimited-energy", """{ @, "duration": "1.12:00:00" }"""),
        };
        energy.UnlimitedEnergyData = null;
        Assert.Throws<InvalidOperationException>(() => energy.GetClaimables().Count());
    }

    /// <summary>Reads one record, together with a rank and a medal that it may refer to.</summary>
    internal static T Read<T>(string folder, string json)
        where T : DataRecord
    {
        var records = new Records();
        records.Load(
        [
            (folder + "/test.json", $"{{ \"Test\": {json.Replace("@", Id)} }}"),
            ("ranks.json", "{ \"Major\": { \"uniqueId\": \"284e1680-cc98-501d-ada4-27184822caca\" } }"),
            ("medals.json", "{ \"Star\": { \"uniqueId\": \"284e1680-cc98-501d-ada4-27184822caca\" } }"),
        ]);
        return records.All<T>().First(record => record.Name == "Test");
    }
}
