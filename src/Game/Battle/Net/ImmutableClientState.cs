namespace Duskroll.Battle.Net;

/// The state of a match that needs no connection.
public sealed class ImmutableClientState : ClientState
{
    public override StatusType Status
    {
        get => StatusType.Connected;
        set { }
    }
}
