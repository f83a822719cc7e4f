using Duskroll.Career;
using Duskroll.Data.Modifiers;
using Duskroll.Events;

namespace Duskroll.Data;

/// <summary>A card that a player takes into battle and uses up there.</summary>
public partial class PowerUpCardData :
    DataRecord, IItemData<PowerUpCardData, PowerUpCardData.Item>, IUniquelyIdentified, IOverridable, RankData.IUnlockable, IThumbnail,
    ITitled
{
    private UniqueId _uniqueId;
    private Tunable<Rarity> _rarity;
    private Behaviour _behaviour;
    private Tunable<int> _tier;
    private Picture? _thumbnail;
    private Picture? _minimapIcon;
    private LocalizationKey? _title;
    private LocalizationKey? _description;
    private Tunable<RankData?> _unlockedRank;
    private Template? _toSpawn;
    private bool _requiresPosition;
    private Tunable<bool> _disabled;

    public enum Type
    {
        Attack,
        Support,
        Defense,
    }

    public enum Behaviour
    {
        Area,
        AreaAI,
        TankAttribute,
        Gameplay,
        Healing,
    }

    public enum Rarity
    {
        Common,
        Rare,
        Legendary,
    }

    public UniqueId UniqueId => _uniqueId;

    public virtual Type CardType => Type.Attack;

    [Unused]
    public Behaviour CardBehaviour => _behaviour;

    public Picture? Thumbnail => _thumbnail;

    public Picture? MinimapIcon => _minimapIcon;

    public string Title => TextOf(_title);

    [Unused]
    public string TitleKey => _title?.Id ?? "";

    public string Description => TextOf(_description);

    [Unused]
    public string DescriptionKey => _description?.Id ?? "";

    /// <summary>Created when the card is played.</summary>
    public Template? ToSpawn => _toSpawn;

    /// <summary>True when the player chooses the position of the effect.</summary>
    public bool RequiresPosition => _requiresPosition;

    /// <summary>In metres; 0 for cards without an area.</summary>
    public virtual float AreaRadius => 0;

    public RankData? UnlockedRank
    {
        get => _unlockedRank.Value;
        set => _unlockedRank.Replace(value);
    }

    public Rarity CardRarity
    {
        get => _rarity.Value;
        set => _rarity.Value = value;
    }

    public int Tier
    {
        get => _tier.Value;
        set => _tier.Value = value;
    }

    /// <summary>True when the card has been removed from the game.</summary>
    public bool Disabled
    {
        get => _disabled.Value;
        set => _disabled.Value = value;
    }

    public Item CreateItem() => new(this);

    /// <summary>Duration of the effect in seconds, for a tank with this modifier.</summary>
    public virtual float GetTime(ScaleBias modifier) => 0;
}
