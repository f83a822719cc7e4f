using Duskroll.Career;
using Duskroll.Core.Assets;
using Duskroll.Events;

namespace Duskroll.Data;

/// <summary>A combination of mode and map, with the scene that contains the mode's objects.</summary>
[RecordFolder("plays")]
public sealed class PlayData : DataRecord, IUniquelyIdentified, IThumbnail, PlayerLevelData.IUnlockable
{
    private UniqueId _uniqueId;
    private ModeData _mode = null!;
    private SceneAssetId? _playScene;
    private MapSceneData _mapSceneData = null!;
    private LocalizationKey? _battleObjectiveMessage;

    public UniqueId UniqueId => _uniqueId;

    public ModeData Mode => _mode;

    public SceneAssetId? PlayScene => _playScene;

    public MapSceneData MapSceneData => _mapSceneData;

    public SceneAssetId? SceneToDownload => MapSceneData.MapScene;

    /// <summary>True when the map is installed or downloaded.</summary>
    public bool Ready => AssetManager.AreAssetIdsAvailable(SceneToDownload);

    public new string Name => MapSceneData.Name;

    public Picture? Thumbnail => MapSceneData.Thumbnail;

    [Unused]
    public Picture? BlurredThumbnail => MapSceneData.BlurredThumbnail;

    public UniqueId ModeId => Mode.UniqueId;

    public UniqueId MapSceneId => MapSceneData.UniqueId;

    public string BattleObjectiveMessage => TextOf(_battleObjectiveMessage);

    /// <summary>The higher one of the levels that unlock mode and map.</summary>
    public PlayerLevelData? UnlockedLevel
    {
        get
        {
            var (mode, map) = (Mode.UnlockedLevel, MapSceneData.UnlockedLevel);
            return mode == null ? map : map == null || mode.CompareTo(map) >= 1 ? mode : map;
        }
    }

    public GameRulesInfo GetGameRulesInfo() => new(Mode.GameMode, Mode.BattleTimeSeconds, Mode.WaitTimeSeconds);
}
