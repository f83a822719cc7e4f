using System.Diagnostics.CodeAnalysis;
using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.Services.Ads;

/// <summary>One offer of a rewarded video, and how many of them a cycle of time allows.</summary>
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

    /// <summary>Limits by player level, for callers that ask for them.</summary>
    [AllowNull]
    public List<AdsCustomCycleLimit> CustomCycleLimit
    {
        get => _customCycleLimit.Value;
        set => _customCycleLimit.Value = value;
    }

    /// <summary>The limit of the signed-in player's level.</summary>
    public int CustomCycleLimitCount => GetCustomLimit(App.UserProfile?.PlayerLevel.Level ?? 0);

    /// <summary>The first entry up to whose level the player has not grown counts; grown beyond all, he gets none.</summary>
    public int GetCustomLimit(int level) => CustomCycleLimit.Find(limit => limit.level >= level)?.limit ?? 0;
}
