/*
 * Pins down how Json maps text to objects and back. Read fills a new record by its public fields,
 * and Overwrite changes a living object by the names of its stored fields, private ones included.
 * The other tests cover error messages, the form of written text, and Tunable members, whose
 * current value can differ from the stored one. The private classes at the end are the targets,
 * and their initial values show which members were left alone.
 */
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Duskroll.Engine.Tests;

public class JsonTests
{
    private enum Rank { Private, General = 7 }

    [Fact]
    public void ARecordIsFilledByTheNamesOfItsPublicFields()
    {
        // Names are matched by exact case, so "Name" is skipped like "unknown". The total is 2^53
        // + 1, which a double can't hold, so it would come out wrong if it were read through one.
        var clan = Json.Read<Clan>("""
            {
                "name": "Dusk", "Name": "other case", "unknown": { "a": [1] }, "level": 3.0, "share": 0.1, "total": 9007199254740993,
                "founded": "2024-02-29T23:30:00.5+01:00", "rank": "General", "bonus": 2, "limit": null, "kept": null,
                "members": [{ "name": "A", "level": 1 }, null, { "name": "B" }],
                "byRank": { "General": [1, 2], "0": [] }, "byNumber": { "-4": "x" }, "raw": { "z": 1, "a": [true] }
            }
            """)!;

        Assert.Equal(("Dusk", 3, 0.1f, 9007199254740993), (clan.name, clan.level, clan.share, clan.total));
        // 23:30 at an offset of +01:00 is 22:30 UTC.
        Assert.Equal(new DateTime(2024, 2, 29, 22, 30, 0, 500, DateTimeKind.Utc), clan.founded);
        // Equality of DateTime ignores the kind, so it needs its own check.
        Assert.Equal(DateTimeKind.Utc, clan.founded.Kind);
        // A null replaces the initial 4 of the nullable limit, but leaves the plain int kept at 5.
        Assert.Equal((Rank.General, 2, null, 5), (clan.rank, clan.bonus, clan.limit, clan.kept));
        Assert.Equal(["A", null, "B"], clan.members!.Select(m => m?.name));
        // Nested records keep their initial values too: 5 + 7 = 12.
        Assert.Equal(12, clan.members![2]!.kept + 7);
        // A key can be the name or the number of an enum value; "0" is read as Private.
        Assert.Equal([Rank.General, Rank.Private], clan.byRank.Keys);
        Assert.Equal("x", clan.byNumber[-4]);
        Assert.Equal("""{"z":1,"a":[true]}""", clan.raw!.ToJsonString());
        Assert.Equal("absent", clan.absent);
    }

    /// <summary>
    /// The expected messages name the path from the outside in: type and field, then the index in a
    /// list counted from 0, then the inner field. 3000000000 fails because an int ends at
    /// 2147483647.
    /// </summary>
    [Theory]
    [InlineData("""{ "members": [{}, { "level": "high" }] }""", "Clan.members: [1]: Clan.level: \"high\" is no Int32")]
    [InlineData("""{ "rank": "Corporal" }""", "Clan.rank: \"Corporal\" is no Rank")]
    [InlineData("""{ "level": 3000000000 }""", "Clan.level: 3000000000 is no Int32")]
    [InlineData("""{ "founded": "yesterday" }""", "Clan.founded: \"yesterday\" is no DateTime")]
    [InlineData("""{ "name": { "a": 1 } }""", "Clan.name: {\"a\":1} is no String")]
    public void WhatDoesNotFitIsTold(string json, string error) =>
        Assert.Equal(error, Assert.Throws<InvalidCastException>(() => Json.Read<Clan>(json)).Message);

    /// <summary>
    /// Lines and bytes are counted from 1: in the second case the text's opening quote has index 16
    /// and is told as byte 17. The last two cases hold half a surrogate pair, which is valid as an
    /// escape but not as text.
    /// </summary>
    [Theory]
    [InlineData("{\"a\": \"x\",\n secret}", "This is no JSON from line 2, byte 2 on")]
    [InlineData("{\"a\": \"x\", \"b\": \"secret\\udc00\"}", "The text that begins at byte 17 can't be read")]
    [InlineData("{\"a\": \"x\", \"secret\\ud800\": 1}", "The text that begins at byte 12 can't be read")]
    public void WhatIsUnreadableIsToldByItsPlaceAlone(string json, string error) =>
        Assert.Equal(error, Assert.Throws<JsonException>(() => Json.Parse(json)).ToString().Split(": ")[1].Split('\n')[0].Trim());

    [Fact]
    public void ValuesKeepTheirOrderAndTheLastOfTwoCounts()
    {
        var value = Json.Parse("""{ "b": 1.50, "a": "é", "b": 2.50 }""");
        // The repeated name keeps its first place but takes the last value. Numbers keep their
        // digits, as in 2.50, and é is not escaped.
        Assert.Equal("""{"b":2.50,"a":"é"}""", Json.Text(value));
    }

    [Fact]
    public void ARecordIsWrittenLikeItIsRead()
    {
        var clan = new Clan
        {
            name = "<Dusk>",
            founded = new DateTime(2024, 1, 2, 3, 4, 5, 120, DateTimeKind.Utc),
            rank = Rank.General,
            byRank = { [Rank.General] = [0.1f] },
        };
        var text = Json.Text(clan);
        // Trailing zeros of the fraction are dropped, so 120 ms becomes .12, and angle brackets
        // stay as they are.
        Assert.StartsWith("""{"name":"<Dusk>","level":0,"share":0,"total":0,"founded":"2024-01-02T03:04:05.12Z","rank":"General",""", text);
        Assert.Contains("\"byRank\":{\"General\":[0.1]}", text);
        // Comparing the texts covers all written fields without needing equality on Clan.
        Assert.Equal(text, Json.Text(Json.Read<Clan>(text)));
    }

    /// <summary>Files read and write the built-in value; the server's overrides it, even with null for members where null is a
    /// value.</summary>
    [Fact]
    public void AServersValueLiesOverTheBuiltInOne()
    {
        var tank = new Tank();
        Json.Overwrite(tank, Json.Parse("""{ "_price": 300, "_crew": { "Kofi": 2 }, "_rank": "Major" }""")!.AsObject());
        Assert.Equal((300, 2, "Major"), (tank._price.Value, tank._crew.Value["Kofi"], tank._rank.Value));
        (tank._price.Value, tank._crew.Value) = (0, []);
        // Replace makes null itself the overriding value, whereas assigning null to Value, as done
        // below for the crew, takes the override away.
        tank._rank.Replace(null);
        Json.Overwrite(tank, Json.Parse("""{ "_price": 500 }""")!.AsObject());
        // The stored price is now 500, but the override of 0 still hides it.
        Assert.Equal((0, 0, null), (tank._price.Value, tank._crew.Value.Count, tank._rank.Value));
        // With stored set, the values from Overwrite are written and the overrides are left out.
        Assert.Equal(
            """{"_price":500,"_crew":{"Kofi":2},"_rank":"Major"}""",
            Json.Strategy.SerializeObject(tank, stored: true)!.ToJsonString());
        tank._crew.Value = null;
        Assert.Equal(2, tank._crew.Value["Kofi"]);
    }

    [Fact]
    public void LivingRecordsAreOverwrittenMemberByMemberByStoredName()
    {
        var gun = new Gun();
        var (barrel, shots) = (gun.Barrel, gun.Shots);
        Json.Overwrite(gun, (JsonObject)Json.Parse("""
            {
              "_limit": 9, "_barrel": { "_length": 4 }, "_size": { "height": 2 }, "_shots": [1, 2], "_cache": 5, "Limit": 1, "_name": 3,
              "_changed": {}, "_base": 6
            }
            """)!);
        // "_cache" is not serialized, "Limit" is a property and "_changed" an event, so none of
        // them is filled. The number given for "_name" doesn't fit a string and leaves it
        // unchanged without an exception.
        Assert.Equal((9, 4, "smooth", "gun", 0, 6), (gun.Limit, gun.Barrel.Length, gun.Barrel.Kind, gun.Name, gun.Cache, gun.Base));
        // Only the height was given, so the struct keeps its width of 1.
        Assert.Equal((1, 2), (gun.Size.width, gun.Size.height));
        // A nested object is filled in place, so references to it stay valid, whereas a list is
        // replaced by a new one.
        Assert.Same(barrel, gun.Barrel);
        Assert.NotSame(shots, gun.Shots);
        Assert.Equal([1, 2], gun.Shots);
    }

#pragma warning disable CS0649, CS0067, IDE1006, IDE0044
    private sealed class Clan
    {
        public string? name;
        public int level;
        public float share;
        public long total;
        public DateTime founded;
        public Rank rank;
        public int? bonus, limit = 4;
        public int kept = 5;
        public List<Clan?>? members;
        public Dictionary<Rank, float[]> byRank = [];
        public Dictionary<int, string> byNumber = [];
        public JsonObject? raw;
        public string absent = "absent";
    }

    private abstract class Weapon
    {
        /// <summary>
        /// Reflection on Gun doesn't list private fields of its base class, so this one is reached
        /// only by looking at Weapon itself.
        /// </summary>
        private int _base = 1;

        public int Base => _base;
    }

    private sealed class Gun : Weapon
    {
        private int _limit = 1;
        private string _name = "gun";
        private Part _barrel = new();
        private Extent _size = new() { width = 1, height = 1 };
        private List<int> _shots = [];

        [NonSerialized]
        private int _cache;

        private event Action? _changed;

        public int Limit => _limit;

        public string Name => _name;

        public Part Barrel => _barrel;

        public Extent Size => _size;

        public List<int> Shots => _shots;

        public int Cache => _cache;
    }

    private sealed class Part
    {
        private int _length = 3;
        private string _kind = "smooth";

        public int Length => _length;

        public string Kind => _kind;
    }

    private struct Extent
    {
        public int width, height;
    }

    private sealed class Tank
    {
        public Tunable<int> _price;
        public Tunable<Dictionary<string, int>> _crew = new([]);
        public Tunable<string?> _rank;
    }
}
