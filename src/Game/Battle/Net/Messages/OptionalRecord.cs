/*
 * Lets a null record cross the network: WriteOptional sends only false for null, and ReadOptional
 * reads fields only after true, so both must be used together.
 */
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Net.Messages;

/// <summary>Serialises a nullable record: a flag, then its fields.</summary>
internal static class OptionalRecord
{
    public static void WriteOptional<T>(this NetworkWriter writer, T? record) where T : class, INetworkRecord
    {
        writer.Write(record != null);
        record?.Serialize(writer);
    }

    public static T? ReadOptional<T>(this NetworkReader reader) where T : class, INetworkRecord, new() =>
        reader.ReadBool() ? reader.Read<T>() : null;
}
