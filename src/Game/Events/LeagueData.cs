using Duskroll.Data;

namespace Duskroll.Events;

/// A weekly league and what its battles pay.
[RecordFolder("leagues")]
public sealed class LeagueData : LadderRecord<LeagueData>, IUniquelyIdentified
{
    private Picture? _spritePath;
    private Picture? _numberSpritePath;
    private UniqueId _uniqueId;
    private LocalizationKey? _title;
    private string _displayLabel = "";
    private int _level;
    private int _rewardWin;
    private int _rewardLose;
    private int _rewardDropSoft;
    private int _rewardDropHard;
    private int _rewardDropScore;
    private int _rewardDropGas;
    private int _techPointsLose;
    private int _techPointsWin;
    private int _scoreToRise;
    private MedalData? _medal;
    [NonSerialized]
    private Overrides _overrides;

    public Picture? Sprite => _spritePath;

    public Picture? NumberSprite => _numberSpritePath;

    public UniqueId UniqueId => _uniqueId;

    public override string Title => TextOf(_title);

    public string DisplayLabel => _displayLabel;

    /// The score in one week that leads to the next league; none above the last one.
    public int ScoreToRise => _scoreToRise;

    /// What reaching the league is remembered by.
    public MedalData? Medal => _medal;

    /// Order of the leagues.
    public int Level
    {
        get => _overrides.Level ?? _level;
        set => _overrides.Level = value;
    }

    /// Soft currency for a won battle; also the league's threshold in the look-up.
    public int RewardWin
    {
        get => _overrides.RewardWin ?? _rewardWin;
        set => _overrides.RewardWin = value;
    }

    /// Soft currency for a lost battle.
    public int RewardLose
    {
        get => _overrides.RewardLose ?? _rewardLose;
        set => _overrides.RewardLose = value;
    }

    /// Multiplies the soft currency found in battle; hard currency, score and fuel likewise.
    public int RewardDropSoft
    {
        get => _overrides.RewardDropSoft ?? _rewardDropSoft;
        set => _overrides.RewardDropSoft = value;
    }

    public int RewardDropHard
    {
        get => _overrides.RewardDropHard ?? _rewardDropHard;
        set => _overrides.RewardDropHard = value;
    }

    public int RewardDropScore
    {
        get => _overrides.RewardDropScore ?? _rewardDropScore;
        set => _overrides.RewardDropScore = value;
    }

    public int RewardDropGas
    {
        get => _overrides.RewardDropGas ?? _rewardDropGas;
        set => _overrides.RewardDropGas = value;
    }

    public int TechPointsLose
    {
        get => _overrides.TechPointsLose ?? _techPointsLose;
        set => _overrides.TechPointsLose = value;
    }

    public int TechPointsWin
    {
        get => _overrides.TechPointsWin ?? _techPointsWin;
        set => _overrides.TechPointsWin = value;
    }

    private protected override int Order => Level;

    public struct Overrides
    {
        public int? Level;
        public int? RewardWin;
        public int? RewardLose;
        public int? RewardDropSoft;
        public int? RewardDropHard;
        public int? RewardDropScore;
        public int? RewardDropGas;
        public int? TechPointsLose;
        public int? TechPointsWin;
    }
}
