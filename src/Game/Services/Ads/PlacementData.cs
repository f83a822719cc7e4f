using System.Diagnostics.CodeAnalysis;
using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.Services.Ads;

/// <summary>A place in the game that offers a rewarded video, with the limit of views in a cycle.</summary>
public class PlacementData : DataRecord, IUniquelyIdentified, IOverridable
{
    private UniqueId _uniqueId;
    private Tunable<TimeSpan> _cycleDuration;
    private Tunable<int> _cycleLimit;
    private Tunable<List<AdsCustomCycleLimit>> _customCycleLimit = new([]);

    public virtual UniqueId UniqueId => _uniqueId;

    public TimeSpan CycleDuration
    {
        get => _cycleDuration.Value;
        set => _cycleDuration.Value = value;
    }

    public int CycleLimit
    {
        get => _cycleLimit.Value;
        set => _cycleLimit.Value = value;
    }

    /// <summary>Limits by player level, which only some placements use.</summary>
    [AllowNull]
    public List<AdsCustomCycleLimit> CustomCycleLimit
    {
        get => _customCycleLimit.Value;
        set => _customCycleLimit.Value = value;
    }

    /// <summary>Limit for the signed-in player's level.</summary>
    public int CustomCycleLimitCount => GetCustomLimit(App.UserProfile?.PlayerLevel.Level ?? 0);

    /// <summary>Returns the limit of the first entry with at least this level; 0 beyond the last entry.</summary>
    public int GetCustomLimit(int level) => CustomCycleLimit.Find(limit => limit.level >= level)?.limit ?? 0;
}
