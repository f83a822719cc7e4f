namespace Duskroll.Data;

/// A boost that a pickup gives for a time.
[RecordFolder("power-ups")]
public sealed class PowerUpData : DataRecord, IUniquelyIdentified
{
    private string _title = "";
    private UniqueId _uniqueId;
    private ItemType _itemType;
    private float _activeTime;
    private TankData.AttributesChange _attributesChange = TankData.AttributesChange.One;
    private Picture? _icon;

    public string Title => _title;

    public UniqueId UniqueId => _uniqueId;

    /// The pickup that starts it.
    public ItemType ItemType => _itemType;

    /// Seconds, before the tank's own change of such times.
    public float ActiveTime => _activeTime;

    public TankData.AttributesChange AttributesChange
    {
        get => _attributesChange;
        set => _attributesChange = value;
    }

    public Picture? Icon => _icon;
}
