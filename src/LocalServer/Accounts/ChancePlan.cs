using Duskroll.Core;
using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts;

/// <summary>How often the lucky draw and the tower give what. Games don't learn of it.</summary>
public sealed class ChancePlan
{
    /// <summary>For the wheel's prizes by their rarity, against each other.</summary>
    public int[] draw = [];

    /// <summary>What lies under the tower's cards: on its plain floors, the safe ones and the top.</summary>
    public List<Card> floors = [];

    public List<Card> safeFloors = [];

    public List<Card> topFloor = [];

    public static ChancePlan Read() =>
        Json.Read<ChancePlan>(Json.Parse(File.ReadAllText(Path.Combine(ContentFolder.Find("server") ?? "", "chances.json"))))!;

    public sealed class Card
    {
        public int weight;
        public Email.Annex rewards = new();
    }
}
