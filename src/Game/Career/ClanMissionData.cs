using Duskroll.Data;

namespace Duskroll.Career;

/// <summary>A legion's weekly mission. Targets and rewards of its levels follow c + level * (b + level * a).</summary>
[RecordFolder("clans/missions")]
public sealed partial class ClanMissionData : DataRecord, IUniquelyIdentified, IOverridable
{
    private const int DaysOfRest = 7;

    private UniqueId _uniqueId;
    private Picture? _rewardSprite;
    private LocalizationKey? _description;
    private Tunable<int> _aProgressEquationCoefficient;
    private Tunable<int> _bProgressEquationCoefficient;
    private Tunable<int> _cProgressEquationCoefficient;
    private Tunable<int> _aRewardEquationCoefficient;
    private Tunable<int> _bRewardEquationCoefficient;
    private Tunable<int> _cRewardEquationCoefficient;
    private Tunable<int> _beginClaimIsoWeekday;
    private Tunable<int> _maxMissionLevel;
    private MissionData.Deed _deed;

    public UniqueId UniqueId => _uniqueId;

    [Unused]
    public Picture? Sprite => _rewardSprite;

    /// <summary>Contains a placeholder for the goal.</summary>
    public string Description => TextOf(_description);

    public MissionData.Deed Counts => _deed;

    public int AProgressEquationCoefficient
    {
        get => _aProgressEquationCoefficient.Value;
        set => _aProgressEquationCoefficient.Value = value;
    }

    public int BProgressEquationCoefficient
    {
        get => _bProgressEquationCoefficient.Value;
        set => _bProgressEquationCoefficient.Value = value;
    }

    public int CProgressEquationCoefficient
    {
        get => _cProgressEquationCoefficient.Value;
        set => _cProgressEquationCoefficient.Value = value;
    }

    public int ARewardEquationCoefficient
    {
        get => _aRewardEquationCoefficient.Value;
        set => _aRewardEquationCoefficient.Value = value;
    }

    public int BRewardEquationCoefficient
    {
        get => _bRewardEquationCoefficient.Value;
        set => _bRewardEquationCoefficient.Value = value;
    }

    public int CRewardEquationCoefficient
    {
        get => _cRewardEquationCoefficient.Value;
        set => _cRewardEquationCoefficient.Value = value;
    }

    /// <summary>ISO weekday (Monday is 1) from which rewards can be claimed and contributions end.</summary>
    public int BeginClaimIsoWeekday
    {
        get => _beginClaimIsoWeekday.Value;
        set => _beginClaimIsoWeekday.Value = value;
    }

    public int MaxMissionLevel
    {
        get => _maxMissionLevel.Value;
        set => _maxMissionLevel.Value = value;
    }

    /// <summary>Whether a player's battles count for a clan: at once for his first one, after a week without contributions for
    /// others.</summary>
    public static bool IsContributor(UniqueId clan, UniqueId contributesTo, DateTime lastContribution, DateTime now) =>
        contributesTo == clan || contributesTo == UniqueId.Empty || now >= ContributesFrom(lastContribution);

    /// <summary>When a player can contribute to another clan than before.</summary>
    public static DateTime ContributesFrom(DateTime lastContribution) => lastContribution.Date.AddDays(DaysOfRest);

    /// <summary>Progress needed to complete a level; the last level has no target of its own.</summary>
    public int GetLevelTarget(int level)
    {
        var step = Math.Clamp(level, 0, MaxMissionLevel - 1);
        return CProgressEquationCoefficient + (step * (BProgressEquationCoefficient + (step * AProgressEquationCoefficient)));
    }

    /// <summary>Number of targets reached.</summary>
    public int GetLevel(int progress)
    {
        var level = 0;
        while (progress > 0 && level < MaxMissionLevel && GetLevelTarget(level) <= progress)
            level++;
        return level;
    }

    /// <summary>Gold for each contributor. Unlike the targets, it also grows for the last level.</summary>
    public int GetReward(int level)
    {
        var step = Math.Clamp(level, 0, MaxMissionLevel);
        return CRewardEquationCoefficient + (step * (BRewardEquationCoefficient + (step * ARewardEquationCoefficient)));
    }
}
