namespace Duskroll.Data;

/// <summary>A medal that players can win and tanks may require.</summary>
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

    /// <summary>True when the medal is lost at the end of the league week.</summary>
    public bool ResetByLeague
    {
        get => _resetByLeague.Value;
        set => _resetByLeague.Value = value;
    }

    /// <summary>Medals that also fulfil a requirement for this one.</summary>
    public IReadOnlyList<MedalData> ParentMedals => _parentMedals;

    /// <summary>Returns whether a player's medal fulfils a requirement for this one.</summary>
    public bool IsFulfilledBy(UniqueId held) => held == UniqueId || ParentMedals.Any(medal => medal.UniqueId == held);
}
