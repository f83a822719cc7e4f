
namespace Duskroll.Data;

/// The sign on a legion's badge.
[RecordFolder("clans/badge-signs")]
public sealed class ClanBadgePatternData : DataRecord, IUniquelyIdentified
{
    private UniqueId _uniqueId;
    private Picture? _spritePath;

    public UniqueId UniqueId => _uniqueId;

    public Picture? Sprite => _spritePath;
}
