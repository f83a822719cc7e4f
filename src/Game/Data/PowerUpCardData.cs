using Duskroll.Data.Modifiers;
using Duskroll.Events;

namespace Duskroll.Data;

/// A one-shot effect that a player takes into battle and plays there.
public partial class PowerUpCardData :
    DataRecord, IItemData<PowerUpCardData, PowerUpCardData.Item>, IUniquelyIdentified, IOverridable, RankData.IUnlockable, IThumbnail
{
    private UniqueId _uniqueId;
    private Rarity _rarity;
    private Behaviour _behaviour;
    private int _tier;
    private Picture? _thumbnail;
    private Picture? _minimapIcon;
    private LocalizationKey? _title;
    private LocalizationKey? _description;
    private RankData? _unlockedRank;
    private Template? _toSpawn;
    private bool _requiresPosition;
    private bool _disabled;
    [NonSerialized]
    private Overrides _overrides;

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

    public Behaviour CardBehaviour => _behaviour;

    public Picture? Thumbnail => _thumbnail;

    public Picture? MinimapIcon => _minimapIcon;

    public string Title => TextOf(_title);

    public string TitleKey => _title?.Id ?? "";

    public string Description => TextOf(_description);

    public string DescriptionKey => _description?.Id ?? "";

    /// The object that is created when the card is played.
    public Template? ToSpawn => _toSpawn;

    /// Whether the player chooses where it takes effect.
    public bool RequiresPosition => _requiresPosition;

    public RankData? UnlockedRank
    {
        get => _overrides.UnlockedRankOverriden ? _overrides.UnlockedRank : _unlockedRank;
        set => (_overrides.UnlockedRank, _overrides.UnlockedRankOverriden) = (value, true);
    }

    public Rarity CardRarity
    {
        get => _overrides.CardRarity ?? _rarity;
        set => _overrides.CardRarity = value;
    }

    public int Tier
    {
        get => _overrides.Tier ?? _tier;
        set => _overrides.Tier = value;
    }

    /// Withdrawn from the game.
    public bool Disabled
    {
        get => _overrides.Disabled ?? _disabled;
        set => _overrides.Disabled = value;
    }

    public Item CreateItem() => new(this);

    /// How long the effect lasts for a tank with this change of its power-up times.
    public virtual float GetTime(ScaleBias modifier) => 0;

    public struct Overrides
    {
        public RankData? UnlockedRank;
        public bool UnlockedRankOverriden;
        public Rarity? CardRarity;
        public int? Tier;
        public bool? Disabled;
    }
}
