namespace Duskroll.Players.Records;

/// <summary>The configuration as the server's client hands it over.</summary>
public sealed class MetagameFile
{
    public Metagame? metagame;

    /// <summary>False when the game already runs with the server's configuration.</summary>
    public bool requiresInject;
}
