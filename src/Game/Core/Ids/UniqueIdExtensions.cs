/*
 * Lets battle messages write and read ids like built-in values, through UniqueId's own Serialize
 * and reader constructor.
 */
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Core.Ids;

public static class UniqueIdExtensions
{
    public static void Write(this NetworkWriter writer, UniqueId id) => id.Serialize(writer);

    public static UniqueId ReadUniqueId(this NetworkReader reader) => new(reader);

    [Unused]
    public static UniqueId ToUniqueId(this Guid guid) => new(guid);
}
