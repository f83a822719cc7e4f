/*
 * Counts what one player does in a battle and carries the totals over the network. Game code
 * raises the counters through the setters and the Add methods, and shots, hits and purchases are
 * kept per ammo id in one dictionary from which the overall figures are summed when read.
 * Serialize and Deserialize walk the same values in the same order without field names, so a new
 * value has to go into both at the same place. Copy relies on that pair too.
 */
using System.Runtime.InteropServices;
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Net;

/// <summary>Statistics of one player in one battle.</summary>
public sealed partial class BattleStats : INetworkRecord
{
    /// <summary>Number of pickups by kind.</summary>
    public Dictionary<ItemType, int> CollectedPacks { get; init; } = [];

    /// <summary>The deck at the start of the battle, by slot; the empty id for an empty slot.</summary>
    public List<UniqueId> OriginalCards { get; init; } = [];

    /// <summary>The cards played, in order.</summary>
    public List<PowerUpCard> ConsumedCards { get; init; } = [];

    /// <summary>
    /// Keyed by ammo id. Holds ammo the player brought, even if it is never fired, as well as ammo
    /// first seen through a shot, hit or purchase, which starts with an Original of 0.
    /// </summary>
    public Dictionary<UniqueId, Ammo> ConsumedAmmo { get; init; } = [];

    /// <summary>Kills during a running combo.</summary>
    public int Combos { get; set; }

    public int MaxComboMultiplier { get; set; }

    /// <summary>Kills of a tank at full health by a single hit.</summary>
    public int OneShotKills { get; set; }

    /// <summary>Number of times that this player destroyed the tank that had last killed him.</summary>
    public int RevengeKills { get; set; }

    public int Kills { get; set; }

    public int Deaths { get; set; }

    public int Score { get; set; }

    public int FrontHits { get; set; }

    public int SideHits { get; set; }

    public int BackHits { get; set; }

    public float DistanceDriven { get; set; }

    public int DamageInflicted { get; set; }

    /// <summary>True for the first kill of the match.</summary>
    public bool HasFirstKill { get; set; }

    /// <summary>
    /// Summed from the ammo entries on each read, so it needs no place in the serialized data and
    /// can't differ from them.
    /// </summary>
    public int Shots
    {
        get
        {
            var sum = 0;
            foreach (var ammo in ConsumedAmmo.Values)
                sum += ammo.Shots;
            return sum;
        }
    }

    public int Hits
    {
        get
        {
            var sum = 0;
            foreach (var ammo in ConsumedAmmo.Values)
                sum += ammo.Hits;
            return sum;
        }
    }

    /// <summary>
    /// Hits per shot, 0 before the first shot to avoid dividing by zero. The cast keeps the
    /// fraction: 3 hits from 4 shots give 0.75, where integer division would give 0.
    /// </summary>
    public float Accuracy => Shots < 1 ? 0 : (float)Hits / Shots;

    /// <summary>
    /// Sums as long because Sum over int throws on overflow. Two counts of 2,000,000,000 thus give
    /// int.MaxValue instead of an exception.
    /// </summary>
    public int TotalPacks => (int)Math.Clamp(CollectedPacks.Values.Sum(count => (long)count), int.MinValue, int.MaxValue);

    public int GetCollected(ItemType kind) => CollectedPacks.GetValueOrDefault(kind);

    /// <summary>
    /// A kind without an entry counts as 0, so its first pickup stores 1.
    /// </summary>
    public void AddCollected(ItemType kind) => CollectedPacks[kind] = GetCollected(kind) + 1;

    public void AddCard(UniqueId cardId, int slot) => ConsumedCards.Add(new PowerUpCard(slot, cardId));

    public void AddShot(UniqueId ammoId) => AmmoOf(ammoId).Shots++;

    public void AddHit(UniqueId ammoId, float distance)
    {
        // The ref points into the dictionary, so both changes reach the stored struct. Without it
        // they would only alter a local copy.
        ref var ammo = ref AmmoOf(ammoId);
        ammo.Hits++;
        ammo.Distance += distance;
    }

    public void AddPurchasedAmmo(UniqueId ammoId, int amount) => AmmoOf(ammoId).Purchased += amount;

    /// <summary>A copy for the result: the battle goes on until the account server has it.</summary>
    public BattleStats Copy()
    {
        // The round trip builds new collections, so later changes to this instance don't reach the
        // copy. A property left out of Serialize would be lost here.
        var writer = new NetworkWriter();
        Serialize(writer);
        return new NetworkReader(writer).Read<BattleStats>();
    }

    public void Serialize(NetworkWriter writer)
    {
        writer.Write(Combos);
        writer.Write(MaxComboMultiplier);
        writer.Write(OneShotKills);
        writer.Write(RevengeKills);
        writer.Write(Kills);
        writer.Write(Deaths);
        writer.Write(Score);
        writer.Write(FrontHits);
        writer.Write(SideHits);
        writer.Write(BackHits);
        writer.Write(DistanceDriven);
        writer.Write(DamageInflicted);
        writer.Write(HasFirstKill);
        writer.Write(OriginalCards.Count);
        foreach (var card in OriginalCards)
            writer.Write(card);
        writer.Write(ConsumedCards.Count);
        foreach (var card in ConsumedCards)
        {
            writer.Write(card.CardId);
            writer.Write(card.Slot);
        }
        // Writes only the five stored numbers; the derived ones are computed again by the
        // receiver.
        writer.Write(ConsumedAmmo.Count);
        foreach (var (id, ammo) in ConsumedAmmo)
        {
            writer.Write(id);
            writer.Write(ammo.Original);
            writer.Write(ammo.Distance);
            writer.Write(ammo.Hits);
            writer.Write(ammo.Shots);
            writer.Write(ammo.Purchased);
        }
        writer.Write(CollectedPacks.Count);
        foreach (var (kind, count) in CollectedPacks)
        {
            writer.WriteEnum(kind);
            writer.Write(count);
        }
    }

    /// <summary>Adds to the existing collections.</summary>
    public void Deserialize(NetworkReader reader)
    {
        Combos = reader.ReadInt32();
        MaxComboMultiplier = reader.ReadInt32();
        OneShotKills = reader.ReadInt32();
        RevengeKills = reader.ReadInt32();
        Kills = reader.ReadInt32();
        Deaths = reader.ReadInt32();
        Score = reader.ReadInt32();
        FrontHits = reader.ReadInt32();
        SideHits = reader.ReadInt32();
        BackHits = reader.ReadInt32();
        DistanceDriven = reader.ReadFloat();
        DamageInflicted = reader.ReadInt32();
        HasFirstKill = reader.ReadBool();
        for (var left = reader.ReadCount(16); left > 0; left--)
            OriginalCards.Add(reader.ReadUniqueId());
        // 20 is a 16-byte id plus the 4-byte slot, so it has to follow the entry's layout.
        for (var left = reader.ReadCount(20); left > 0; left--)
        {
            // Read into a local first because the id precedes the slot in the data.
            var cardId = reader.ReadUniqueId();
            AddCard(cardId, reader.ReadInt32());
        }
        for (var left = reader.ReadCount(36); left > 0; left--)
        {
            var id = reader.ReadUniqueId();
            // Initializers run in written order, so these lines must keep the order used by
            // Serialize. An entry with the same id is replaced, whereas the card lists grow.
            ConsumedAmmo[id] = new Ammo
            {
                Original = reader.ReadInt32(),
                Distance = reader.ReadFloat(),
                Hits = reader.ReadInt32(),
                Shots = reader.ReadInt32(),
                Purchased = reader.ReadInt32(),
            };
        }
        for (var left = reader.ReadCount(6); left > 0; left--)
        {
            var kind = reader.ReadEnum<ItemType>();
            CollectedPacks[kind] = reader.ReadInt32();
        }
    }

    /// <summary>
    /// Adds a zeroed entry for an unknown id and returns a reference to the stored value. Use it at
    /// once: adding or removing entries can leave the reference pointing at outdated storage.
    /// </summary>
    private ref Ammo AmmoOf(UniqueId id) => ref CollectionsMarshal.GetValueRefOrAddDefault(ConsumedAmmo, id, out _)!;

    public struct Ammo
    {
        /// <summary>Amount at the start of the battle.</summary>
        public int Original { get; set; }

        /// <summary>Sum of the hits' distances in metres.</summary>
        public float Distance { get; set; }

        public int Hits { get; set; }

        public int Shots { get; set; }

        public int Purchased { get; set; }

        /// <summary>
        /// Returns -1 without hits, which tells "no hits" apart from a real average of 0.
        /// </summary>
        public readonly float AverageDistance => Hits < 1 ? -1 : Distance / Hits;

        /// <summary>
        /// Net change during the battle, negative when more was fired than bought: 5 bought and 8
        /// fired give -3, so an Original of 10 leaves a Final of 7.
        /// </summary>
        public readonly int Diff => Purchased - Shots;

        /// <summary>Amount left.</summary>
        public readonly int Final => Original + Diff;
    }

    public record struct PowerUpCard(int Slot, UniqueId CardId);
}
