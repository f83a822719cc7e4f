namespace Duskroll.Players.Records;

/// <summary>Configuration of a medal.</summary>
public sealed class Medal
{
    public bool resetByLeague;
}
