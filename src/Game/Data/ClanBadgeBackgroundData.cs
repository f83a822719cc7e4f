namespace Duskroll.Data;

/// <summary>Background colours of a clan's badge.</summary>
[RecordFolder("clans/badge-colours")]
public sealed class ClanBadgeBackgroundData : DataRecord, IUniquelyIdentified
{
    private UniqueId _uniqueId;
    private Color _color;
    private Color _otherColor;
    private Picture? _spritePath;

    public UniqueId UniqueId => _uniqueId;

    /// <summary>Colour of the left half.</summary>
    public Color Color => _color;

    public Color OtherColor => _otherColor;

    public Picture? Sprite => _spritePath;

    /// <summary>True when a white sign would be hard to see on one of the colours.</summary>
    public bool IsLight => MathF.Max(BrightnessOf(_color), BrightnessOf(_otherColor)) > 0.65f;

    private static float BrightnessOf(Color color) => (0.3f * color.R) + (0.59f * color.G) + (0.11f * color.B);
}
