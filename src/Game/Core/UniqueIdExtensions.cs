using System.Runtime.InteropServices;
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Core;

public static class UniqueIdExtensions
{
    /// The id's first three fields least significant byte first, then its other eight bytes: as it lies in memory.
    public static void Write(this NetworkWriter writer, UniqueId id) =>
        writer.Write(MemoryMarshal.AsBytes(new ReadOnlySpan<UniqueId>(in id)));

    public static UniqueId ReadUniqueId(this NetworkReader reader) => MemoryMarshal.Read<UniqueId>(reader.ReadBytes(16));
}
