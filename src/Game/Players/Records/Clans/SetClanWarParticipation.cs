namespace Duskroll.Players.Records.Clans;

/// Whether the clan takes part in the war now.
public sealed class SetClanWarParticipation
{
    public bool participating;
}
