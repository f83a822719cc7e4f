using Duskroll.Data;

namespace Duskroll.Events;

/// A daily mission. The day's missions of a player are one of each slot, from those for his level.
[RecordFolder("missions")]
public sealed partial class MissionData : DataRecord, IUniquelyIdentified, IOverridable
{
    private UniqueId _uniqueId;
    private Picture? _rewardSprite;
    private LocalizationKey? _description;
    private Tunable<int> _rewardValue;
    private Progression _progressionType;
    private Tunable<MissionReward> _rewards = new(new());
    private bool _isEvent;
    private Deed _deed;
    private int _goal = 1;
    private int _slot;
    private ModeData? _mode;
    private string _tankType = "";
    private bool _isInOneBattle;
    private int _fromLevel = 1;
    private int _toLevel = int.MaxValue;

    public enum Progression
    {
        Additive,

        /// Done or not done.
        OneTime,
    }

    /// What a mission counts.
    public enum Deed
    {
        Battle,
        Win,
        Kill,
        Hit,
        Pickup,
        Upgrade,
        Crate,

        /// Metres.
        Drive,
        RearHit,

        /// One of the first three.
        Place,
        Card,

        /// Rare or legendary.
        RareCard,

        /// With other than the plain shells.
        SpecialHit,
        Combo,
    }

    public UniqueId UniqueId => _uniqueId;

    public Picture? Sprite => _rewardSprite;

    /// With a placeholder for the goal.
    public string Description => TextOf(_description);

    public Progression ProgressionType => _progressionType;

    /// Whether it belongs to the token shop's time instead of to the day.
    public bool IsEvent => _isEvent;

    /// The gold that players read beside it, and by which missions are sorted.
    public int RewardValue
    {
        get => _rewardValue.Value;
        set => _rewardValue.Value = value;
    }

    public MissionReward Rewards
    {
        get => _rewards.Value;
        set => _rewards.Value = value;
    }

    public Deed Counts => _deed;

    public int Goal => _goal;

    public int Slot => _slot;

    /// Only battles of this mode count.
    public ModeData? Mode => _mode;

    /// Only battles in such a tank count: "scout", "all-rounder" or "heavy". Empty for all.
    public string TankType => _tankType;

    /// The best battle so far counts, not all of them together.
    public bool IsInOneBattle => _isInOneBattle;

    public bool IsFor(int playerLevel) => playerLevel >= _fromLevel && playerLevel <= _toLevel;
}
