/*
 * Describes one rank: its texts, picture and medal, the score it takes and what reaching it pays.
 * ScoreNeeded is both the threshold and the sort key by which RankDataCollection finds ranks.
 * Rewards turns the gold and an energy refill into profile changes.
 */
using Duskroll.Data;
using Duskroll.Players;

namespace Duskroll.Career;

/// <summary>A rank, reached by total battle score.</summary>
[RecordFolder("ranks")]
public sealed class RankData : LadderRecord<RankData>, IUniquelyIdentified
{
    private Picture? _sprite;
    private UniqueId _uniqueId;
    private LocalizationKey? _title;
    private LocalizationKey? _abbreviation;
    private Tunable<int> _scoreNeeded;
    /// <summary>
    /// Starts at 5, which holds until another value is set.
    /// </summary>
    private Tunable<int> _hardCurrencyReward = new(5);
    private bool _freeEnergy;
    private MedalData? _medal;

    /// <summary>Something that a rank unlocks.</summary>
    public interface IUnlockable
    {
        RankData? UnlockedRank { get; }
    }

    public Picture? Sprite => _sprite;

    public UniqueId UniqueId => _uniqueId;

    public override string Title => TextOf(_title);

    public LocalizationKey? TitleKey => _title;

    /// <summary>
    /// Reads the same key as Title, but through the Chinese lookup.
    /// </summary>
    public string TitleZhs => ChineseTextOf(_title);

    [Unused]
    public string Abbreviation => TextOf(_abbreviation);

    public int ScoreNeeded
    {
        get => _scoreNeeded.Value;
        set => _scoreNeeded.Value = value;
    }

    public int HardCurrencyReward
    {
        get => _hardCurrencyReward.Value;
        set => _hardCurrencyReward.Value = value;
    }

    /// <summary>True when fuel and respawns are free.</summary>
    public bool FreeEnergy => _freeEnergy;

    /// <summary>Medal for reaching the rank.</summary>
    public MedalData? Medal => _medal;

    /// <summary>Rewards for reaching the rank.</summary>
    public IEnumerable<LocalProfile.IProfileChange> Rewards
    {
        // The medal isn't among these changes, so code that grants a rank has to read Medal
        // separately.
        get
        {
            yield return new LocalProfile.CurrencyChange(0, HardCurrencyReward);
            yield return new LocalProfile.EnergyChange(maxOut: true, 0);
        }
    }

    /// <summary>
    /// A changed ScoreNeeded doesn't move a rank within a collection that is already sorted.
    /// </summary>
    private protected override int Order => ScoreNeeded;
}
