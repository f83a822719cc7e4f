namespace Duskroll.Battle.Net;

/// <summary>Always connected: for offline matches, and after an online match has ended.</summary>
public sealed class ImmutableClientState : ClientState
{
    public override StatusType Status
    {
        get => StatusType.Connected;
        set { }
    }
}
