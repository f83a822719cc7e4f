using Duskroll.Data;

namespace Duskroll.Career;

/// <summary>A weekly league and what its battles pay.</summary>
[RecordFolder("leagues")]
public sealed class LeagueData : LadderRecord<LeagueData>, IUniquelyIdentified
{
    private Picture? _spritePath;
    private Picture? _numberSpritePath;
    private UniqueId _uniqueId;
    private LocalizationKey? _title;
    private string _displayLabel = "";
    private Tunable<int> _level;
    private Tunable<int> _rewardWin;
    private Tunable<int> _rewardLose;
    private Tunable<int> _rewardDropSoft;
    private Tunable<int> _rewardDropHard;
    private Tunable<int> _rewardDropScore;
    private Tunable<int> _rewardDropGas;
    private Tunable<int> _techPointsLose;
    private Tunable<int> _techPointsWin;
    private int _scoreToRise;
    private MedalData? _medal;

    public Picture? Sprite => _spritePath;

    [Unused]
    public Picture? NumberSprite => _numberSpritePath;

    public UniqueId UniqueId => _uniqueId;

    public override string Title => TextOf(_title);

    public string DisplayLabel => _displayLabel;

    /// <summary>The score in one week that leads to the next league; none above the last one.</summary>
    public int ScoreToRise => _scoreToRise;

    /// <summary>What reaching the league is remembered by.</summary>
    public MedalData? Medal => _medal;

    /// <summary>Order of the leagues.</summary>
    public int Level
    {
        get => _level.Value;
        set => _level.Value = value;
    }

    /// <summary>Soft currency for a won battle; also the league's threshold in the look-up.</summary>
    public int RewardWin
    {
        get => _rewardWin.Value;
        set => _rewardWin.Value = value;
    }

    /// <summary>Soft currency for a lost battle.</summary>
    public int RewardLose
    {
        get => _rewardLose.Value;
        set => _rewardLose.Value = value;
    }

    /// <summary>Multiplies the soft currency found in battle; hard currency, score and fuel likewise.</summary>
    public int RewardDropSoft
    {
        get => _rewardDropSoft.Value;
        set => _rewardDropSoft.Value = value;
    }

    public int RewardDropHard
    {
        get => _rewardDropHard.Value;
        set => _rewardDropHard.Value = value;
    }

    public int RewardDropScore
    {
        get => _rewardDropScore.Value;
        set => _rewardDropScore.Value = value;
    }

    public int RewardDropGas
    {
        get => _rewardDropGas.Value;
        set => _rewardDropGas.Value = value;
    }

    public int TechPointsLose
    {
        get => _techPointsLose.Value;
        set => _techPointsLose.Value = value;
    }

    public int TechPointsWin
    {
        get => _techPointsWin.Value;
        set => _techPointsWin.Value = value;
    }

    private protected override int Order => Level;
}
