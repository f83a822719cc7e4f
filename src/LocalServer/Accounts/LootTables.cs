using Duskroll.Core;
using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts;

/// <summary>Loot tables of the lucky draw and the tower. Never sent to games.</summary>
public sealed class LootTables
{
    /// <summary>Relative weights of the wheel's prizes, by rarity.</summary>
    public int[] draw = [];

    /// <summary>Cards of the tower: on plain floors, safe floors and the top.</summary>
    public List<Card> floors = [];

    public List<Card> safeFloors = [];

    public List<Card> topFloor = [];

    public static LootTables Read() =>
        Json.Read<LootTables>(Json.Parse(File.ReadAllText(Path.Combine(ContentFolder.Find("server") ?? "", "chances.json"))))!;

    public sealed class Card
    {
        public int weight;
        public Email.Annex rewards = new();
    }
}
