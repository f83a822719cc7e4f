using Duskroll.Data;

namespace Duskroll.Career;

/// <summary>A weekly league with its battle rewards.</summary>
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

    /// <summary>Score in one week that promotes to the next league; 0 in the last one.</summary>
    public int ScoreToRise => _scoreToRise;

    /// <summary>Medal for reaching the league.</summary>
    public MedalData? Medal => _medal;

    public int Level
    {
        get => _level.Value;
        set => _level.Value = value;
    }

    /// <summary>Silver for a victory; also the threshold of <see cref="LeagueDataCollection.GetByScore"/>.</summary>
    public int RewardWin
    {
        get => _rewardWin.Value;
        set => _rewardWin.Value = value;
    }

    /// <summary>Silver for a defeat.</summary>
    public int RewardLose
    {
        get => _rewardLose.Value;
        set => _rewardLose.Value = value;
    }

    /// <summary>Silver per pickup in battle; the next three are for gold, score and fuel.</summary>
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
