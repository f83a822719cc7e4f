namespace Duskroll.Data;

/// <summary>Names for bots.</summary>
[RecordFolder("bot-names")]
public sealed class NameDatabase : DataRecord
{
    private const int HighestNumber = 99999;

    private List<string> _names = [];

    public IReadOnlyList<string> All => _names;

    /// <summary>Returns a random name, or with the given probability one like those of players who haven't chosen any.</summary>
    public string GetName(float npcNameChance)
    {
        var random = RandomGenerator.Shared;
        return npcNameChance > random.Value ? $"Player{random.Range(0, HighestNumber + 1)}" : GetNameNoNPC();
    }

    public string GetNameNoNPC() => _names.RandomElement();
}
