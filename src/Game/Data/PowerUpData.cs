namespace Duskroll.Data;

/// <summary>A boost that a pickup gives for a time.</summary>
[RecordFolder("power-ups")]
public sealed class PowerUpData : DataRecord, IUniquelyIdentified
{
    private string _title = "";
    private UniqueId _uniqueId;
    private ItemType _itemType;
    private float _activeTime;
    private TankData.AttributesChange _attributesChange = TankData.AttributesChange.One;
    private Picture? _icon;

    [Unused]
    public string Title => _title;

    public UniqueId UniqueId => _uniqueId;

    /// <summary>The pickup that starts it.</summary>
    public ItemType ItemType => _itemType;

    /// <summary>Seconds, before the tank's own change of such times.</summary>
    public float ActiveTime => _activeTime;

    public TankData.AttributesChange AttributesChange
    {
        get => _attributesChange;
        set => _attributesChange = value;
    }

    public Picture? Icon => _icon;
}
