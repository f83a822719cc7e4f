using System.Globalization;

namespace Duskroll.Data;

/// <summary>A tournament for tanks of one tier: a series of battles with a number of wins as its goal, and a medal as its reward.</summary>
[RecordFolder("tournaments")]
public sealed class TournamentData : DataRecord, IUniquelyIdentified, ITitled, IThumbnail, IOverridable
{
    private UniqueId _uniqueId;
    private LocalizationKey? _title;
    private Picture? _thumbnail;
    private Tunable<int> _tier;
    private Tunable<int> _entryPrice;
    private Tunable<int> _rewardSoft;
    private Tunable<int> _rewardCards;
    private Tunable<int> _minRewardSoft;
    private Tunable<int> _minRewardCards;
    private Tunable<int> _minWins;
    private Tunable<int> _winsNeeded;
    private Tunable<int> _maxLoses;
    private Tunable<TournamentData?> _requiredTournament;
    private Tunable<TimeSpan> _freeWaitTime;
    private Tunable<MedalData?> _medal;

    public UniqueId UniqueId => _uniqueId;

    public string Title => TextOf(_title, Number(Tier));

    public Picture? Thumbnail => _thumbnail;

    /// <summary>Tier of the tanks that may take part.</summary>
    public int Tier
    {
        get => _tier.Value;
        set => _tier.Value = value;
    }

    /// <summary>Price of the first paid entry, in gold.</summary>
    public int EntryPrice
    {
        get => _entryPrice.Value;
        set => _entryPrice.Value = value;
    }

    /// <summary>Silver for a complete run.</summary>
    public int RewardSoft
    {
        get => _rewardSoft.Value;
        set => _rewardSoft.Value = value;
    }

    public int RewardCards
    {
        get => _rewardCards.Value;
        set => _rewardCards.Value = value;
    }

    /// <summary>Silver for the minimum number of wins.</summary>
    public int MinRewardSoft
    {
        get => _minRewardSoft.Value;
        set => _minRewardSoft.Value = value;
    }

    public int MinRewardCards
    {
        get => _minRewardCards.Value;
        set => _minRewardCards.Value = value;
    }

    public int MinWins
    {
        get => _minWins.Value;
        set => _minWins.Value = value;
    }

    public int WinsNeeded
    {
        get => _winsNeeded.Value;
        set => _winsNeeded.Value = value;
    }

    /// <summary>Number of losses that ends the run.</summary>
    public int MaxLoses
    {
        get => _maxLoses.Value;
        set => _maxLoses.Value = value;
    }

    /// <summary>The tournament that has to be won first.</summary>
    public TournamentData? RequiredTournament
    {
        get => _requiredTournament.Value;
        set => _requiredTournament.Value = value;
    }

    /// <summary>Time between two free entries.</summary>
    public TimeSpan FreeWaitTime
    {
        get => _freeWaitTime.Value;
        set => _freeWaitTime.Value = value;
    }

    public MedalData? Medal
    {
        get => _medal.Value;
        set => _medal.Value = value;
    }

    /// <summary>Price of a paid entry. Doubles after each complete run, until the next free entry.</summary>
    public int GetEntryPrice(int timesWon) => (int)(EntryPrice * Math.Pow(2, timesWon));
}
