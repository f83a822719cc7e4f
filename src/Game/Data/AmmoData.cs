/*
 * Holds the values of an ammo record and turns them into the damage change of a hit. The damage
 * path starts at CalculateChanges, which calls CalculateModifier; that multiplies the fixed factor
 * by the one DistanceBias.From computes for the distance. CreateItem wraps the record in an Item,
 * which reads limit, id and texts from the record and stores no copies. Overwrite changes the
 * record in place, so existing items show the new values.
 */
using System.Globalization;
using Duskroll.Core.Audio;
using Duskroll.Data.Modifiers;
using Duskroll.Engine.Assets;
using Duskroll.Engine.Sound;
using Duskroll.Garage;
using Duskroll.Shop;

namespace Duskroll.Data;

/// <summary>One kind of ammunition.</summary>
[RecordFolder("ammo")]
public sealed partial class AmmoData :
    DataRecord, IItemData<AmmoData, AmmoData.Item>, IUniquelyIdentified, IThumbnail, ITitled, IOverridable
{
    /// <summary>The standard ammo's id is always empty, whatever its record says.</summary>
    public static readonly UniqueId StandardAmmoId = UniqueId.Empty;

    private UniqueId _uniqueId;
    private LocalizationKey? _title;
    private LocalizationKey? _titleUpper;
    private LocalizationKey? _description;
    private LocalizationKey? _acronym;
    private bool _standard;
    private Picture? _thumbnail;
    private Picture? _thumbnail3D;
    private Color _color;
    private Color _ingameColor;
    private Color _backgroundColor;
    private Color _outlineColor;
    private ScaleBias _damageMultiplier = ScaleBias.One;
    /// <summary>
    /// Left at its default, the range is None and distance has no effect. With Long, base distance
    /// 100, coefficient 0.01 and exponent 1, a hit at 150 gives 0.5 and so a factor of 1.5; one at
    /// 50 gives -0.5 and so 0.5. The minimum and maximum limit the signed change before 1 is added,
    /// so a minimum of 0 rules out any loss.
    /// </summary>
    private DistanceBias _distanceMultiplier;
    private float _armorPenetration;
    private Tunable<int> _limit;
    private Template? _hitEffect;
    private Template? _shootEffect;
    private List<string> _hitClips = [];
    private List<string> _shootClips = [];
    private string _addVersion = "";
    private SkillData? _skillData;
    private int _priority;

    /// <summary>
    /// GameData.StandardAmmo finds its record by this id, so the flag must win over the stored id.
    /// </summary>
    public UniqueId UniqueId => _standard ? StandardAmmoId : _uniqueId;

    public string Title => TextOf(_title);

    public string TitleZhs => ChineseTextOf(_title);

    [Unused]
    public string TitleUpper => TextOf(_titleUpper);

    public string Description => TextOf(_description);

    public string Acronym => TextOf(_acronym);

    public bool Standard => _standard;

    public Picture? Thumbnail => _thumbnail;

    public Picture? Thumbnail3D => _thumbnail3D;

    public Color Color => _color;

    public Color IngameColor => _ingameColor;

    public Color BackgroundColor => _backgroundColor;

    [Unused]
    public Color OutlineColor => _outlineColor;

    public ScaleBias DamageMultiplier => _damageMultiplier;

    [Unused]
    public DistanceBias DistanceMultiplier => _distanceMultiplier;

    public float ArmorPenetration => _armorPenetration;

    /// <summary>Maximum amount that a player can have.</summary>
    public int Limit
    {
        get => _limit.Value;
        set => _limit.Value = value;
    }

    public Template? HitEffect => _hitEffect;

    public Template? ShootEffect => _shootEffect;

    /// <summary>
    /// Each read loads the clips by name from the current host's asset store and builds a new
    /// array, so keep the result when reading it repeatedly.
    /// </summary>
    public IReadOnlyList<AudioClipInfo> HitClips => Clips(_hitClips);

    public IReadOnlyList<AudioClipInfo> ShootClips => Clips(_shootClips);

    /// <summary>Version of the game that introduced the ammo.</summary>
    [Unused]
    public string AddVersion => _addVersion;

    /// <summary>
    /// A result of exactly 0 from the version check still counts as new.
    /// </summary>
    public bool IsNewAdd => Utils.CheckAddVersion(_addVersion) >= 0;

    /// <summary>Additional effect of a special ammo.</summary>
    public SkillData? AmmoSkill => _skillData;

    public int Priority => _priority;

    public Item CreateItem() => new(this);

    /// <summary>Returns the damage factor of a hit at a distance.</summary>
    public ScaleBias CalculateModifier(float hitDistance) => _damageMultiplier * _distanceMultiplier.From(hitDistance);

    /// <summary>
    /// Starts from the neutral change and replaces only the base damage; armour penetration is not
    /// part of the result.
    /// </summary>
    public TankData.AttributesChange CalculateChanges(float hitDistance) =>
        TankData.AttributesChange.One with { BaseDamage = CalculateModifier(hitDistance) };

    public void Overwrite(SimpleJsonOverride content) => WriteOver(content);

    /// <summary>
    /// The invariant culture keeps the decimal point in numbers the same on every machine.
    /// </summary>
    public override string ToString() =>
        string.Create(
            CultureInfo.InvariantCulture,
            $"{base.ToString()}, Name: {Name}, DamageMultiplier: {_damageMultiplier}, DistanceMultiplier: {_distanceMultiplier}, "
            + $"ArmorPenetration: {_armorPenetration}");

    /// <summary>The asset store creates a clip on first use and caches it.</summary>
    private static AudioClipInfo[] Clips(List<string> names) =>
        [.. names.Select(name => new AudioClipInfo(Host.Current.Get<AssetStore>().Load<AudioClip>(name)))];

    public sealed class Item(AmmoData data) :
        IDataItem<AmmoData, Item>, Inventory.IItem, IUniquelyIdentified, ITitled, INamed, Store.IClaimable
    {
        public AmmoData Data { get; } = data;

        public int Limit => Data.Limit;

        public UniqueId UniqueId => Data.UniqueId;

        public string Title => Data.Title;

        public string Name => Data.Name;
    }
}
