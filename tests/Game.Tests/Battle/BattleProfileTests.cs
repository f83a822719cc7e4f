/*
 * Checks what a player brings into a battle: tank, deck, ammo and statistics, both after a trip
 * over the network and while they are used up. The constructor fills a small data set with known
 * ids, and the tests refer to its records by position or through Id. Sent serializes a profile,
 * reads it back and then gives the copy the same data set, from which its records are looked up.
 */
using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;
using Duskroll.Players;

namespace Duskroll.Tests.Battle;

public sealed class BattleProfileTests : IDisposable
{
    private readonly Host _host = new(new ManualTime());
    private readonly NoData _data = new();

    public BattleProfileTests()
    {
        _host.Put(new Records());
        // The order matters: the first tank is what a profile without one falls back to, so the
        // round trip uses the second to tell a real result from the fallback.
        _data.Duroz.Add(Make<TankData>(1));
        _data.Duroz.Add(Make<TankData>(2));
        _data.PowerUpCards.Add(Make<PowerUpCardData>(3));
        // The extra text starts with a comma because Make puts it straight behind the id.
        _data.Ammo.Add(Make<AmmoData>(4, """, "_limit": 5"""));
        _data.Ammo.Add(Make<AmmoData>(5, """, "_standard": true"""));
    }

    private AmmoData Special => _data.Ammo[Id(4)];

    public void Dispose() => _host.Dispose();

    [Fact]
    public void AProfileComesBackWithWhatTheDataKnows()
    {
        var profile = new Profile(_data, Id(9))
        {
            Nickname = "Ada",
            ClanName = "Dusk",
            EquippedTank = _data.Duroz[1].CreateItem(),
            BattleDeck = [null, _data.PowerUpCards[0], null],
            Stats = new Profile.BattleStats(1, 2, 3, 4, 5, 6, 7, 8, 9),
        };
        profile.Ammo[Special] = 3;
        // Ammo 77 is not in the data set, so the copy must come back without it.
        profile.Ammo[Make<AmmoData>(77)] = 1;

        var copy = Sent(new BattleProfile(7, profile, GameTeam.B));
        Assert.Equal((7, GameTeam.B, Id(9), "Ada", "Dusk"), (copy.PlayerId, copy.Team, copy.PublicId, copy.Nickname, copy.ClanName));
        Assert.Equal(_data.Duroz[1], copy.EquippedTank!.Data);
        Assert.Equal([null, _data.PowerUpCards[0], null], copy.BattleDeck);
        Assert.Equal(profile.Stats, copy.Profile.Stats);
        Assert.Equal([new(Special, 3)], copy.Ammo);
    }

    /// <summary>
    /// An empty deck arrives as three empty slots and a missing tank as the first one in the data,
    /// so readers of the copy find a tank even here.
    /// </summary>
    [Fact]
    public void WhoHasNothingIsSentToo()
    {
        var copy = Sent(new BattleProfile(1, new Profile(_data, UniqueId.Empty), GameTeam.None));
        Assert.Equal((UniqueId.Empty, GameTeam.None), (copy.PublicId, copy.Team));
        Assert.Equal([null, null, null], copy.BattleDeck);
        Assert.Equal(_data.Duroz[0], copy.EquippedTank!.Data);
        Assert.Null(copy.EquippedDecal);
    }

    [Fact]
    public void TheStockStaysBetweenNothingAndItsLimit()
    {
        var profile = new BattleProfile(1, new Profile(_data, UniqueId.Empty), GameTeam.None);
        // Adding succeeds if anything fits: of 99 rounds 5 are kept, the limit of this ammo. Only
        // a full stock gives false.
        Assert.True(profile.AddAmmo(Special, 99));
        Assert.Equal(5, profile.GetAmmoAmount(Special));
        Assert.False(profile.AddAmmo(Special, 1));
        for (var i = 0; i < 5; i++)
            Assert.Equal(Special, profile.ConsumeAmmo(Special));
        Assert.Null(profile.ConsumeAmmo(Special));
        Assert.False(profile.HasAmmo(Special));

        // Standard ammo isn't counted: its amount reads as int.MaxValue and ConsumeAmmo gives
        // null. A null therefore doesn't prove that the player has run out.
        var standard = _data.Ammo[UniqueId.Empty];
        Assert.Equal(int.MaxValue, profile.GetAmmoAmount(standard));
        Assert.Null(profile.ConsumeAmmo(standard));
    }

    /// <summary>Counts from a room server aren't trusted: a huge one must not overflow.</summary>
    [Fact]
    public void PacksBeyondCountingAreVeryMany()
    {
        // A plain int sum would wrap round to -2147483644; the total stops at int.MaxValue
        // instead.
        var stats = new BattleStats { CollectedPacks = { [ItemType.GasItem] = int.MaxValue, [ItemType.ScoreItem] = 5 } };
        Assert.Equal(int.MaxValue, stats.TotalPacks);
    }

    [Fact]
    public void ACardIsPlayedOnce()
    {
        var card = _data.PowerUpCards[0];
        var profile = new BattleProfile(1, new Profile(_data, UniqueId.Empty) { BattleDeck = [card, null, null] }, GameTeam.None);
        // The statistics note the deck when the battle profile is made, slot by slot, with the
        // empty id for an empty slot.
        Assert.Equal([card.UniqueId, UniqueId.Empty, UniqueId.Empty], profile.Stats.OriginalCards);
        // Index 3 is one past the last slot and yields null rather than an exception.
        Assert.Null(profile.ConsumeCard(3));
        Assert.Equal(card, profile.ConsumeCard(0));
        Assert.Null(profile.ConsumeCard(0));
    }

    private BattleProfile Sent(BattleProfile profile)
    {
        var writer = new NetworkWriter();
        profile.Serialize(writer);
        var reader = new NetworkReader(writer);
        var copy = reader.Read<BattleProfile>();
        Assert.Equal(0, reader.Left);
        // Reading creates the profile without any data set, so it has to be assigned before tanks,
        // cards or ammo are asked for.
        copy.Data = _data;
        return copy;
    }

    /// <summary>
    /// The number becomes twelve hex digits, so 77 ends in 00000000004d.
    /// </summary>
    private static UniqueId Id(int number) => UniqueId.Parse($"00000000-0000-4000-8000-{number:x12}");

    /// <summary>
    /// Sets fields by their names in JSON. For number 4 with a limit the text is an object with
    /// "_uniqueId" and "_limit": 5; without extra text it holds the id alone.
    /// </summary>
    private static T Make<T>(int id, string more = "") where T : new()
    {
        var record = new T();
        new SimpleJsonOverride($$"""{"_uniqueId": "{{Id(id)}}"{{more}}}""").Overwrite(record);
        return record;
    }
}
