using Duskroll.Career;
using Duskroll.Core.Assets;
using Duskroll.Events;
using Duskroll.Shop;

namespace Duskroll.Data;

/// <summary>Definition of a tank model.</summary>
[RecordFolder("tanks")]
public sealed partial class TankData :
    DataRecord, IItemData<TankData, TankData.Item>, IUniquelyIdentified, RankData.IUnlockable, ITitled, IThumbnail, IOverridable
{
    /// <summary>Factor that converts top speed to the movement value in the garage.</summary>
    public static readonly float SpeedToMovement = 6.547619f;

    private LocalizationKey? _title;
    private LocalizationKey? _tankOrigin;
    private LocalizationKey? _tankType;
    private UniqueId _uniqueId;
    private Tunable<int> _tier;
    private ObjectTemplateId? _prefabVisual;
    private ObjectTemplateId? _garagePrefab;
    private Picture? _thumbnail;
    private Picture? _thumbnailPack;
    private Tunable<bool> _new;
    private Tunable<string> _startTime = new("2019-01-01 00:00:00");
    private CamDistance _garageCamera;
    private CamDistance _inGameCamera;
    private Tunable<Attributes> _baseAttributes;
    private Tunable<int> _power;
    private float _mass = 30;
    private Tunable<RankData?> _unlockedRank;
    private Tunable<List<MedalData>> _medalRequirements = new([]);
    private Tunable<bool> _requiresPremium;
    private Tunable<bool> _requiresMilitaryToken;
    private Tunable<int> _requireMilitaryNumber;
    private float _shieldSize = 4;
    private Vector3 _shieldOffset;
    private Tunable<Store.BuyableInfo> _storeInfo;
    private PartCollection _parts = new();
    private TechTree _techTree = new();
    private Template? _techTreePanel;
    private string? _prefabPath;
    private Guid _prefabAssetId;

    public UniqueId UniqueId => _uniqueId;

    public string Title => TextOf(_title);

    /// <summary>The title in all languages, for messages to several players.</summary>
    public LocalizationKey? TitleKey => _title;

    public string TitleZhs => ChineseTextOf(_title);

    [Unused]
    public string Origin => TextOf(_tankOrigin);

    /// <summary>The tank's role: "scout", "all-rounder" or "heavy".</summary>
    public string Role => _tankOrigin?.Id.Split("origin-")[^1] ?? "";

    public string TypeDescription => TextOf(_tankType);

    /// <summary>The tank's model in battle.</summary>
    public ObjectTemplateId? PrefabVisual => _prefabVisual;

    public ObjectTemplateId? GaragePrefab => _garagePrefab;

    /// <summary>Id of the battle object's template for spawning over the network.</summary>
    public Guid PrefabAssetId => _prefabAssetId;

    /// <summary>The battle object's template; null when it isn't registered.</summary>
    public Template? Prefab => _prefabPath == null ? null : Host.Current.Get<Templates>().Find(_prefabPath);

    /// <summary>Assets that are downloaded in the background after the start.</summary>
    public IEnumerable<AssetId?> AssetsToDownload
    {
        get
        {
            yield return GaragePrefab;
            yield return PrefabVisual;
        }
    }

    public Picture? Thumbnail => _thumbnail;

    [Unused]
    public Picture? ThumbnailPack => _thumbnailPack;

    public CamDistance GarageCamera => _garageCamera;

    public CamDistance InGameCamera => _inGameCamera;

    public float Mass => _mass;

    public float ShieldSize => _shieldSize;

    public Vector3 ShieldOffset => _shieldOffset;

    public PartCollection Parts => _parts;

    public TechTree TechTreeInfo => _techTree;

    [Unused]
    public Template? TechTreePanel => _techTreePanel;

    /// <summary>Current price in military tokens, including discounts.</summary>
    public int RequireMilitaryNumber
    {
        get => App.IsValid && App.ActivityData is { } activity ? activity.PriceInTokens(this) : OriginalRequireMilitaryNumber;
        set => _requireMilitaryNumber.Value = value;
    }

    [Unused]
    public float MaxSpeed => BaseAttributes.Force / (BaseAttributes.ForwardFriction * Mass);

    /// <summary>Speed after accelerating from rest for a time in seconds.</summary>
    [Unused]
    public float EvaluateSpeedAtTime(float t) => MaxSpeed * (1 - MathF.Exp(-BaseAttributes.ForwardFriction * t));

    public Item CreateItem() => new(this);

    /// <summary>Time for reloading a number of shells, in seconds.</summary>
    public static float RpmToReloadTime(float rpm, float shells) => 60 / rpm * shells;

    /// <summary>Camera distances and offset for a tank.</summary>
    public readonly struct CamDistance
    {
        private readonly float _minDistance, _maxDistance, _minYDistance, _maxYDistance;
        private readonly Vector3 _posOffset;

        public float MinDistance => _minDistance;

        public float MaxDistance => _maxDistance;

        public float MinYDistance => _minYDistance;

        public float MaxYDistance => _maxYDistance;

        public Vector3 PosOffset => _posOffset;
    }
}
