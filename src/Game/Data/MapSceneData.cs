using Duskroll.Career;
using Duskroll.Core.Assets;
using Duskroll.Events;

namespace Duskroll.Data;

/// <summary>A map and the scenes that make it up.</summary>
[RecordFolder("maps")]
public sealed class MapSceneData : DataRecord, IUniquelyIdentified, PlayerLevelData.IUnlockable, IOverridable
{
    private UniqueId _uniqueId;
    private SceneAssetId? _mapScene;
    private SceneAssetId? _baseScene;
    private SceneAssetId? _hudScene;
    private LocalizationKey? _name;
    private Picture? _thumbnail;
    private Picture? _blurredThumbnail;
    private Tunable<PlayerLevelData?> _unlockedLevel;

    public UniqueId UniqueId => _uniqueId;

    public SceneAssetId? MapScene => _mapScene;

    /// <summary>The scene with the map's environment.</summary>
    public SceneAssetId? BaseScene => _baseScene;

    /// <summary>The scene with the battle interface.</summary>
    public SceneAssetId? HudScene => _hudScene;

    /// <summary>The localized title; <see cref="DataRecord.Name"/> is the record's key.</summary>
    public new string Name => TextOf(_name);

    /// <summary>The title in all languages, for messages to several players.</summary>
    public LocalizationKey? NameKey => _name;

    public Picture? Thumbnail => _thumbnail;

    public Picture? BlurredThumbnail => _blurredThumbnail;

    public PlayerLevelData? UnlockedLevel
    {
        get => _unlockedLevel.Value;
        set => _unlockedLevel.Replace(value);
    }
}
