using Duskroll.Data;

namespace Duskroll.Career;

/// <summary>A daily mission. Players get one mission per slot each day, chosen by their level.</summary>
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

        /// <summary>Either done or not, without partial progress.</summary>
        OneTime,
    }

    /// <summary>The action that a mission counts.</summary>
    public enum Deed
    {
        Battle,
        Win,
        Kill,
        Hit,
        Pickup,
        Upgrade,
        Crate,

        /// <summary>Distance in metres.</summary>
        Drive,
        RearHit,

        /// <summary>A place among the first three.</summary>
        Place,
        Card,

        /// <summary>Rare or legendary cards.</summary>
        RareCard,

        /// <summary>Hits with special ammo.</summary>
        SpecialHit,
        Combo,
    }

    public UniqueId UniqueId => _uniqueId;

    public Picture? Sprite => _rewardSprite;

    /// <summary>Contains a placeholder for the goal.</summary>
    public string Description => TextOf(_description);

    public Progression ProgressionType => _progressionType;

    /// <summary>True for missions of the season's shop instead of the day.</summary>
    public bool IsEvent => _isEvent;

    /// <summary>Gold shown with the mission; also the sort key.</summary>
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

    /// <summary>Limits the mission to this mode; null for all.</summary>
    public ModeData? Mode => _mode;

    /// <summary>Limits the mission to a tank class: "scout", "all-rounder" or "heavy". Empty for all.</summary>
    public string TankType => _tankType;

    /// <summary>True when only the best single battle counts, not the sum.</summary>
    public bool IsInOneBattle => _isInOneBattle;

    public bool IsFor(int playerLevel) => playerLevel >= _fromLevel && playerLevel <= _toLevel;
}
