namespace Duskroll.Battle.Net;

// Error codes of a refused join. Codes below 1 mean success.
public sealed partial class TankNetworkManager
{
    public const short ErrorNone = 0;
    public const short ErrorInvalidToken = 1;
    public const short ErrorServerNotReady = 2;
    public const short ErrorMatchNotReady = 3;

    /// <summary>No answer within the timeout.</summary>
    public const short ErrorTimeout = 4;

    public const short ErrorLostConnection = 5;

    /// <summary>The reconnection timeout has passed.</summary>
    public const short ErrorReconnectionTimeout = 6;
}
