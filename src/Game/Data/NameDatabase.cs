namespace Duskroll.Data;

/// <summary>Names that bots play under.</summary>
[RecordFolder("bot-names")]
public sealed class NameDatabase : DataRecord
{
    private const int HighestNumber = 99999;

    private List<string> _names = [];

    public IReadOnlyList<string> All => _names;

    /// <summary>One of the names, or by this chance the one of somebody who never chose any.</summary>
    public string GetName(float npcNameChance)
    {
        var random = RandomGenerator.Shared;
        return npcNameChance > random.Value ? $"Player{random.Range(0, HighestNumber + 1)}" : GetNameNoNPC();
    }

    public string GetNameNoNPC() => _names.RandomElement();
}
