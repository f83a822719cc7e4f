namespace Duskroll.Players.Records;

/// <summary>The configured part of one medal.</summary>
public sealed class Medal
{
    public bool resetByLeague;
}
