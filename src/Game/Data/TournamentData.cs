using System.Globalization;

namespace Duskroll.Data;

/// <summary>A run of battles with tanks of one tier, towards a number of wins and a medal.</summary>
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

    /// <summary>The tier of the tanks that may play in it.</summary>
    public int Tier
    {
        get => _tier.Value;
        set => _tier.Value = value;
    }

    /// <summary>The first price of an entry in hard currency.</summary>
    public int EntryPrice
    {
        get => _entryPrice.Value;
        set => _entryPrice.Value = value;
    }

    /// <summary>What a complete run pays.</summary>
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

    /// <summary>What the minimum of wins pays.</summary>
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

    /// <summary>The losses that end the run.</summary>
    public int MaxLoses
    {
        get => _maxLoses.Value;
        set => _maxLoses.Value = value;
    }

    /// <summary>The tournament whose medal unlocks this one.</summary>
    public TournamentData? RequiredTournament
    {
        get => _requiredTournament.Value;
        set => _requiredTournament.Value = value;
    }

    /// <summary>From one free entry to the next.</summary>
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

    /// <summary>What an entry costs between two free ones: twice as much after each complete run.</summary>
    public int GetEntryPrice(int timesWon) => (int)(EntryPrice * Math.Pow(2, timesWon));
}
