namespace Duskroll.Data;

/// <summary>A medal that players win, and that tanks may require.</summary>
[RecordFolder("medals")]
public sealed class MedalData : DataRecord, ITitled, IUniquelyIdentified, IOverridable
{
    private Picture? _sprite;
    private UniqueId _uniqueId;
    private LocalizationKey? _title;
    private Tunable<bool> _resetByLeague;
    private List<MedalData> _parentMedals = [];

    public Picture? Sprite => _sprite;

    public UniqueId UniqueId => _uniqueId;

    public string Title => TextOf(_title);

    /// <summary>Whether the medal lasts for one cycle of the leagues only.</summary>
    public bool ResetByLeague
    {
        get => _resetByLeague.Value;
        set => _resetByLeague.Value = value;
    }

    /// <summary>The medals that count as this one where it is required.</summary>
    public IReadOnlyList<MedalData> ParentMedals => _parentMedals;
}
