namespace Duskroll.Players.Records;

/// The configured part of one medal.
public sealed class Medal
{
    public bool resetByLeague;
}
