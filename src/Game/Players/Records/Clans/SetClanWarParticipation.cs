namespace Duskroll.Players.Records.Clans;

/// <summary>Whether the clan takes part in the war after the change.</summary>
public sealed class SetClanWarParticipation
{
    public bool participating;
}
