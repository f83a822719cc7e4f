/*
 * Pairs a badge sign's picture with the id by which lists of game data find it.
 */
namespace Duskroll.Data;

/// <summary>The sign on a clan's badge.</summary>
[RecordFolder("clans/badge-signs")]
public sealed class ClanBadgePatternData : DataRecord, IUniquelyIdentified
{
    private UniqueId _uniqueId;
    private Picture? _spritePath;

    public UniqueId UniqueId => _uniqueId;

    public Picture? Sprite => _spritePath;
}
