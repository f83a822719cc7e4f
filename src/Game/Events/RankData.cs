/*
 * Describes one rank: the score it takes, how it is shown and what it grants. Only ScoreNeeded and
 * HardCurrencyReward can be overridden at run time; the title, pictures, medal and FreeEnergy come
 * straight from the record. Rewards is built anew on each enumeration, so it pays the gold that is
 * in force at that moment.
 */
using Duskroll.Data;
using Duskroll.Players;

namespace Duskroll.Events;

/// A rank, reached by the total battle score.
[RecordFolder("ranks")]
public sealed class RankData : LadderRecord<RankData>, IUniquelyIdentified
{
    private Picture? _sprite;
    private UniqueId _uniqueId;
    private LocalizationKey? _title;
    private LocalizationKey? _abbreviation;
    private int _scoreNeeded;
    /// <summary>
    /// Remains 5 when the record gives no value of its own.
    /// </summary>
    private int _hardCurrencyReward = 5;
    private bool _freeEnergy;
    private MedalData? _medal;
    /// <summary>
    /// Not serialized, so values set at run time stay out of the record's saved form.
    /// </summary>
    [NonSerialized]
    private Overrides _overrides;

    /// Whatever a rank unlocks.
    public interface IUnlockable
    {
        RankData? UnlockedRank { get; }
    }

    public Picture? Sprite => _sprite;

    public UniqueId UniqueId => _uniqueId;

    public override string Title => TextOf(_title);

    public string TitleZhs => ChineseTextOf(_title);

    public string Abbreviation => TextOf(_abbreviation);

    public int ScoreNeeded
    {
        get => _overrides.ScoreNeeded ?? _scoreNeeded;
        set => _overrides.ScoreNeeded = value;
    }

    public int HardCurrencyReward
    {
        get => _overrides.HardCurrencyReward ?? _hardCurrencyReward;
        set => _overrides.HardCurrencyReward = value;
    }

    /// Whether fuel and respawns cost nothing.
    public bool FreeEnergy => _freeEnergy;

    /// What reaching the rank is remembered by.
    public MedalData? Medal => _medal;

    /// What reaching the rank grants.
    public IEnumerable<LocalProfile.IProfileChange> Rewards
    {
        get
        {
            yield return new LocalProfile.CurrencyChange(0, HardCurrencyReward);
            yield return new LocalProfile.EnergyChange(maxOut: true, 0);
        }
    }

    /// <summary>
    /// Uses the property and not the field, so that a rank with an overridden threshold is ordered
    /// by the score that players really need.
    /// </summary>
    private protected override int Order => ScoreNeeded;

    public struct Overrides
    {
        public int? HardCurrencyReward;
        public int? ScoreNeeded;
    }
}
