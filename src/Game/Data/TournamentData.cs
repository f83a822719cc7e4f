using System.Globalization;

namespace Duskroll.Data;

/// A run of battles with tanks of one tier, towards a number of wins and a medal.
[RecordFolder("tournaments")]
public sealed class TournamentData : DataRecord, IUniquelyIdentified, ITitled, IThumbnail, IOverridable
{
    private UniqueId _uniqueId;
    private LocalizationKey? _title;
    private Picture? _thumbnail;
    private int _tier;
    private int _entryPrice;
    private int _rewardSoft;
    private int _rewardCards;
    private int _minRewardSoft;
    private int _minRewardCards;
    private int _minWins;
    private int _winsNeeded;
    private int _maxLoses;
    private TournamentData? _requiredTournament;
    private TimeSpan _freeWaitTime;
    private MedalData? _medal;
    [NonSerialized]
    private Overrides _overrides;

    public UniqueId UniqueId => _uniqueId;

    public string Title => TextOf(_title, Number(Tier));

    public Picture? Thumbnail => _thumbnail;

    /// The tier of the tanks that may play in it.
    public int Tier
    {
        get => _overrides.Tier ?? _tier;
        set => _overrides.Tier = value;
    }

    /// The first price of an entry in hard currency.
    public int EntryPrice
    {
        get => _overrides.EntryPrice ?? _entryPrice;
        set => _overrides.EntryPrice = value;
    }

    /// What a complete run pays.
    public int RewardSoft
    {
        get => _overrides.RewardSoft ?? _rewardSoft;
        set => _overrides.RewardSoft = value;
    }

    public int RewardCards
    {
        get => _overrides.RewardCards ?? _rewardCards;
        set => _overrides.RewardCards = value;
    }

    /// What the minimum of wins pays.
    public int MinRewardSoft
    {
        get => _overrides.MinRewardSoft ?? _minRewardSoft;
        set => _overrides.MinRewardSoft = value;
    }

    public int MinRewardCards
    {
        get => _overrides.MinRewardCards ?? _minRewardCards;
        set => _overrides.MinRewardCards = value;
    }

    public int MinWins
    {
        get => _overrides.MinWins ?? _minWins;
        set => _overrides.MinWins = value;
    }

    public int WinsNeeded
    {
        get => _overrides.WinsNeeded ?? _winsNeeded;
        set => _overrides.WinsNeeded = value;
    }

    /// The losses that end the run.
    public int MaxLoses
    {
        get => _overrides.MaxLoses ?? _maxLoses;
        set => _overrides.MaxLoses = value;
    }

    /// The tournament whose medal unlocks this one.
    public TournamentData? RequiredTournament
    {
        get => _overrides.RequiredTournament ?? _requiredTournament;
        set => _overrides.RequiredTournament = value;
    }

    /// From one free entry to the next.
    public TimeSpan FreeWaitTime
    {
        get => _overrides.FreeWaitTime ?? _freeWaitTime;
        set => _overrides.FreeWaitTime = value;
    }

    public MedalData? Medal
    {
        get => _overrides.Medal ?? _medal;
        set => _overrides.Medal = value;
    }

    public struct Overrides
    {
        public int? Tier;
        public int? EntryPrice;
        public int? RewardSoft;
        public int? RewardCards;
        public int? MinRewardSoft;
        public int? MinRewardCards;
        public int? MinWins;
        public int? WinsNeeded;
        public int? MaxLoses;
        public TournamentData? RequiredTournament;
        public TimeSpan? FreeWaitTime;
        public MedalData? Medal;
    }
}
