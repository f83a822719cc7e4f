/*
 * Pairs an error code with data that may be null, so that an answer can do without data. The data
 * goes first, behind the flag that WriteOptional writes, and the code follows even when the data
 * is null.
 */
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Net.Messages;

/// <summary>An answer with optional data and one of the error codes of <see cref="TankNetworkManager"/>.</summary>
public sealed class NetworkResponseMessage<T> : INetworkRecord where T : class, INetworkRecord, new()
{
    public NetworkResponseMessage()
    {
    }

    public NetworkResponseMessage(T? data, short errorCode)
    {
        Data = data;
        ErrorCode = errorCode;
    }

    public T? Data { get; private set; }

    public short ErrorCode { get; private set; }

    public void Serialize(NetworkWriter writer)
    {
        writer.WriteOptional(Data);
        writer.Write(ErrorCode);
    }

    public void Deserialize(NetworkReader reader)
    {
        Data = reader.ReadOptional<T>();
        ErrorCode = reader.ReadInt16();
    }
}
