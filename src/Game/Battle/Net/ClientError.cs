namespace Duskroll.Battle.Net;

/// <summary>Why a connection ended, with the error code of the network or the room server.</summary>
public readonly record struct ClientError(ClientError.ErrorType Type, int Code)
{
    public enum ErrorType
    {
        Unknown = 0,
        Disconnection = 1,
        Error = 2,
    }
}
