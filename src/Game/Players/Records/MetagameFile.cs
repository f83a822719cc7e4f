namespace Duskroll.Players.Records;

/// <summary>A downloaded configuration.</summary>
public sealed class MetagameFile
{
    public Metagame? metagame;

    /// <summary>False when the game's data are already up to date.</summary>
    public bool requiresInject;
}
