using Duskroll.Data;
using Duskroll.Players.Records;

namespace Duskroll.Services.Ads;

/// One offer of a rewarded video, and how many of them a cycle of time allows.
public class PlacementData : DataRecord, IUniquelyIdentified, IOverridable
{
    private UniqueId _uniqueId;
    private TimeSpan _cycleDuration;
    private int _cycleLimit;
    private List<AdsCustomCycleLimit> _customCycleLimit = [];
    [NonSerialized]
    private Overrides _overrides;

    public virtual UniqueId UniqueId => _uniqueId;

    public TimeSpan CycleDuration
    {
        get => _overrides.CycleDuration ?? _cycleDuration;
        set => _overrides.CycleDuration = value;
    }

    public int CycleLimit
    {
        get => _overrides.CycleLimit ?? _cycleLimit;
        set => _overrides.CycleLimit = value;
    }

    /// Limits by player level, for callers that ask for them.
    public List<AdsCustomCycleLimit> CustomCycleLimit
    {
        get => _overrides.CustomCycleLimit ?? _customCycleLimit;
        set => _overrides.CustomCycleLimit = value;
    }

    public struct Overrides
    {
        public TimeSpan? CycleDuration;
        public int? CycleLimit;
        public List<AdsCustomCycleLimit>? CustomCycleLimit;
    }
}
