
namespace Duskroll.Data;

/// The colours of a legion's badge, which its sign stands on.
[RecordFolder("clans/badge-colours")]
public sealed class ClanBadgeBackgroundData : DataRecord, IUniquelyIdentified
{
    private UniqueId _uniqueId;
    private Color _color;
    private Color _otherColor;
    private Picture? _spritePath;

    public UniqueId UniqueId => _uniqueId;

    /// Of the left half.
    public Color Color => _color;

    public Color OtherColor => _otherColor;

    public Picture? Sprite => _spritePath;
}
