namespace Duskroll.Battle.Net;

// Why a room server doesn't let a player in. All codes below 1 mean that it does.
public sealed partial class TankNetworkManager
{
    public const short ErrorNone = 0;
    public const short ErrorInvalidToken = 1;
    public const short ErrorServerNotReady = 2;
    public const short ErrorMatchNotReady = 3;

    /// <summary>No answer came in time.</summary>
    public const short ErrorTimeout = 4;

    public const short ErrorLostConnection = 5;

    /// <summary>The player took too long to come back.</summary>
    public const short ErrorReconnectionTimeout = 6;
}
