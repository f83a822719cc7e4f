namespace Duskroll.Battle.Net;

/// <summary>The state of a match that needs no connection.</summary>
public sealed class ImmutableClientState : ClientState
{
    public override StatusType Status
    {
        get => StatusType.Connected;
        set { }
    }
}
