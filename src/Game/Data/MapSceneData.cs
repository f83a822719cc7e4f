using Duskroll.Core.Assets;
using Duskroll.Events;

namespace Duskroll.Data;

/// A map and the scenes that make it up.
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

    /// The scene that the map is built on.
    public SceneAssetId? BaseScene => _baseScene;

    /// The scene of the battle interface.
    public SceneAssetId? HudScene => _hudScene;

    /// The title that players read; the record's own name is the base's.
    public new string Name => TextOf(_name);

    /// By which those find it who speak to players of several languages.
    public LocalizationKey? NameKey => _name;

    public Picture? Thumbnail => _thumbnail;

    public Picture? BlurredThumbnail => _blurredThumbnail;

    public PlayerLevelData? UnlockedLevel
    {
        get => _unlockedLevel.Value;
        set => _unlockedLevel.Replace(value);
    }
}
