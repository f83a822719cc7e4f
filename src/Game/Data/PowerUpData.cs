namespace Duskroll.Data;

/// <summary>A temporary boost from a pickup.</summary>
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

    /// <summary>The pickup that activates it.</summary>
    public ItemType ItemType => _itemType;

    /// <summary>Duration in seconds, before the tank's modifiers.</summary>
    public float ActiveTime => _activeTime;

    public TankData.AttributesChange AttributesChange
    {
        get => _attributesChange;
        set => _attributesChange = value;
    }

    public Picture? Icon => _icon;
}
