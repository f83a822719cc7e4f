using Duskroll.Data;

namespace Duskroll.Career;

/// <summary>A daily mission. The day's missions of a player are one of each slot, from those for his level.</summary>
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

        /// <summary>Done or not done.</summary>
        OneTime,
    }

    /// <summary>What a mission counts.</summary>
    public enum Deed
    {
        Battle,
        Win,
        Kill,
        Hit,
        Pickup,
        Upgrade,
        Crate,

        /// <summary>Metres.</summary>
        Drive,
        RearHit,

        /// <summary>One of the first three.</summary>
        Place,
        Card,

        /// <summary>Rare or legendary.</summary>
        RareCard,

        /// <summary>With other than the plain shells.</summary>
        SpecialHit,
        Combo,
    }

    public UniqueId UniqueId => _uniqueId;

    public Picture? Sprite => _rewardSprite;

    /// <summary>With a placeholder for the goal.</summary>
    public string Description => TextOf(_description);

    public Progression ProgressionType => _progressionType;

    /// <summary>Whether it belongs to the token shop's time instead of to the day.</summary>
    public bool IsEvent => _isEvent;

    /// <summary>The gold that players read beside it, and by which missions are sorted.</summary>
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

    /// <summary>Only battles of this mode count.</summary>
    public ModeData? Mode => _mode;

    /// <summary>Only battles in such a tank count: "scout", "all-rounder" or "heavy". Empty for all.</summary>
    public string TankType => _tankType;

    /// <summary>The best battle so far counts, not all of them together.</summary>
    public bool IsInOneBattle => _isInOneBattle;

    public bool IsFor(int playerLevel) => playerLevel >= _fromLevel && playerLevel <= _toLevel;
}
