namespace Duskroll.Players.Records;

/// The configuration as the server's client hands it over.
public sealed class MetagameFile
{
    public Metagame? metagame;

    /// False when the game already runs with the server's configuration.
    public bool requiresInject;
}
