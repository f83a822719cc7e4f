/*
 * Pins down the byte layout of battle messages and checks that they survive a round trip. Hex and
 * Copy drive the serialization: Hex turns a record's bytes into text for comparison with a fixed
 * layout, Copy reads them back into a new record. Other tests build the bytes by hand, to see how
 * a reader treats batches that are too long and counts that can't be true. The last test needs no
 * network and checks the point tables of ScoresMath.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Net.Messages;
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Tests.Battle;

public sealed class BattleMessageTests
{
    private static readonly UniqueId _id = UniqueId.Parse("00112233-4455-6677-8899-aabbccddeeff");
    private static readonly UniqueId _other = UniqueId.Parse("ffeeddcc-bbaa-9988-7766-554433221100");

    /// <summary>
    /// Convert.ToHexString gives capitals, two digits a byte, so expected layouts must be written
    /// in capitals too.
    /// </summary>
    private static string Hex(INetworkRecord record)
    {
        var writer = new NetworkWriter();
        record.Serialize(writer);
        return Convert.ToHexString(writer.Written);
    }

    /// <summary>
    /// Demands that nothing is left over: a record that reads less than it wrote would shift
    /// whatever follows it in the same buffer.
    /// </summary>
    private static T Copy<T>(T record) where T : INetworkRecord, new()
    {
        var writer = new NetworkWriter();
        record.Serialize(writer);
        var reader = new NetworkReader(writer);
        var copy = reader.Read<T>();
        Assert.Equal(0, reader.Left);
        return copy;
    }

    /// <summary>
    /// Numbers lie with the low byte first: 300 is 2C010000 and the short -2 is FEFF. The first
    /// three groups of an id are turned round in the same way, while its last eight bytes keep
    /// their order. A string is preceded by its length in UTF-8 bytes, not characters: "é" is one
    /// character but gives 0200, then C3A9.
    /// </summary>
    public static TheoryData<INetworkRecord, string> Layouts => new()
    {
        { new JoinMessage { UserPublicId = _id }, "33221100554477668899AABBCCDDEEFF" },
        { new MatchInfo(_id) { BattleId = _other }, "33221100554477668899AABBCCDDEEFF" + "CCDDEEFFAABB88997766554433221100" },
        { new UserInput
        {
            // The ammo id is set here but missing from the bytes, because it is written only with
            // a shot.
            Tick = 7, Direction = new(1, -1), TurretAngle = 2, AmmoId = _id,
        }, "07000000" + "0000803F000080BF" + "00" + "00000040" },
        { new UserInput
        {
            // With Fire set, the flag byte is 01 and the 16 bytes of the ammo id follow the turret
            // angle.
            Tick = 7, Fire = true, AmmoId = _id,
        }, "07000000" + "0000000000000000" + "01" + "00000000" + "33221100554477668899AABBCCDDEEFF" },
        { new PowerUpEvent(3, ItemType.GasItem), "03000600" },
        { new PlayerScore(-2, 1, 2, 3), "FEFF" + "010000000200000003000000" },
        { new NetworkMessageList<PlayerScore>(), "00000000" },
        { new GameRulesInfo(GameMode.LastManStanding, 300, 10), "0400" + "2C010000" + "0A000000" },
        { new NetworkResponseMessage<ConnectionResponse>(null, 3), "000300" },
        { new NetworkResponseMessage<ConnectionResponse>(
            new ConnectionResponse { ReconnectionToken = null }, 0), "01" + "00" + "0000" + "0000" },
        { new RejoinMessage { Token = "é" }, new string('0', 64) + "0200C3A9" },
    };

    [Theory]
    [MemberData(nameof(Layouts))]
    public void ARecordLiesOnTheWireAsAgreed(INetworkRecord record, string bytes) => Assert.Equal(bytes, Hex(record));

    [Fact]
    public void RecordsOfAFixedLengthKeepItAndComeBack()
    {
        var state = new UserState
        {
            Tick = 1, Position = new(1, 2, 3), Rotation = 4, Energy = 5, Reload = 0.5f, Shells = 6, RespawnTime = 7,
        };
        var fired = new WorldEvent
        {
            Kind = WorldEvent.Type.TankShot, WhoId = 1, TargetId = 2, HitArea = 3, HitDamage = 4, Active = true, Ammo = _id,
        };
        var killed = new KillEvent(1, 2) { FirstKill = true, ComboMultiplier = 3, Score = 50 };
        // Two hex digits make one byte, hence the halving.
        Assert.Equal([60, 53, 69], new INetworkRecord[] { state, fired, killed }.Select(r => Hex(r).Length / 2));
        Assert.Equal(state, Copy(state));
        Assert.Equal(fired, Copy(fired));
        Assert.Equal(killed, Copy(killed));
        // A kill without an assistant carries -1, since 0 can be the id of a real player.
        Assert.Equal(-1, killed.AssistId);
    }

    [Fact]
    public void ABatchTakesTwentyAndReadsOnBehindMore()
    {
        using var run = new Host();
        var list = new NetworkMessageList<UserMessage>();
        for (short i = 0; i < 22; i++)
            list.Add(new UserMessage(i));
        Assert.Equal(20, list.Count);

        // Hand-written batch, as the list itself can't hold 21. The reader must keep 20 records
        // but still consume the last one: if it stopped early, the next byte would be 20, the low
        // byte of the last short, and not 99.
        var writer = new NetworkWriter();
        writer.Write(21);
        for (short i = 0; i < 21; i++)
            writer.Write(i);
        writer.Write((byte)99);
        var reader = new NetworkReader(writer);
        Assert.Equal(20, reader.Read<NetworkMessageList<UserMessage>>().Count);
        Assert.Equal(99, reader.ReadByte());
    }

    [Theory]
    [InlineData(-1)]
    [InlineData(1000)]
    [InlineData(int.MaxValue)]
    public void ACountThatCannotBeIsRefused(int count)
    {
        // The count is followed by only 8 bytes, room for four shorts, so 1000 records can't be
        // there. It must be refused, whereas 21 records that are really present are merely cut to
        // 20.
        var batch = new NetworkWriter();
        batch.Write(count);
        batch.Write(0L);
        Assert.Throws<InvalidDataException>(() => new NetworkReader(batch).Read<NetworkMessageList<UserMessage>>());

        // The offsets of the four counts in the serialized statistics.
        for (var at = 49; at <= 61; at += 4)
        {
            // Starts from fresh statistics for each offset, so that just one count is wrong at a
            // time.
            var stats = new NetworkWriter();
            new BattleStats().Serialize(stats);
            // Guards the offsets: the last count starts at 61 and takes 4 bytes, which ends the
            // record at 65. A new field changes the length and fails here first.
            Assert.Equal(65, stats.Length);
            var bytes = stats.ToArray();
            BitConverter.TryWriteBytes(bytes.AsSpan(at), count);
            Assert.Throws<InvalidDataException>(() => new NetworkReader(bytes).Read<BattleStats>());
        }
    }

    [Fact]
    public void StatisticsComeBackWhole()
    {
        var stats = new BattleStats { Kills = 3, DistanceDriven = 12.5f, HasFirstKill = true };
        stats.OriginalCards.AddRange([_id, UniqueId.Empty]);
        stats.AddCard(_id, 2);
        stats.AddShot(_other);
        stats.AddShot(_other);
        stats.AddHit(_other, 30);
        stats.AddPurchasedAmmo(_other, 5);
        stats.AddCollected(ItemType.ScoreItem);

        var copy = Copy(stats);
        Assert.Equal(Hex(stats), Hex(copy));
        Assert.Equal([new BattleStats.PowerUpCard(2, _id)], copy.ConsumedCards);
        Assert.Equal((2, 1, 0.5f, 1), (copy.Shots, copy.Hits, copy.Accuracy, copy.TotalPacks));
        // One hit at 30 gives the average of 30; 5 purchased less 2 fired leaves 3.
        Assert.Equal(
            (30f, 3, 3), (copy.ConsumedAmmo[_other].AverageDistance, copy.ConsumedAmmo[_other].Diff, copy.ConsumedAmmo[_other].Final));
        // Without shots the accuracy is 0 instead of a division by zero, and an average distance
        // of -1 means that there was no hit.
        Assert.Equal((0, -1), (new BattleStats().Accuracy, default(BattleStats.Ammo).AverageDistance));
    }

    [Fact]
    public void DeedsAreWorthTheirPoints()
    {
        Assert.Equal((60, 30), (ScoresMath.KillScore(true, 3), ScoresMath.KillScore(false, 3)));
        // A combo of 4 earns 20, but 15 earns 50 and not 75, so the growth ends at a ceiling;
        // below zero nothing is taken away.
        Assert.Equal([0, 0, 20, 50], new[] { -1, 0, 4, 15 }.Select(ScoresMath.ComboScore));
        // With 2 as the second argument the values go in pairs: 0 and 1 earn 100, 2 and 3 earn 40.
        // The last pair is split: 6 still earns 20, 7 nothing.
        Assert.Equal(
            [100, 100, 40, 40, 20, 20, 0], new[] { 0, 1, 2, 3, 4, 6, 7 }.Select(n => ScoresMath.LastManStandingSurviveScore(n, 2)));
    }
}
