using Duskroll.Career;
using Duskroll.Core.Assets;
using Duskroll.Events;

namespace Duskroll.Data;

/// <summary>One mode on one map, with the scene that holds the mode's play logic.</summary>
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

    /// <summary>Whether the map is on this machine.</summary>
    public bool Ready => AssetManager.AreAssetIdsAvailable(SceneToDownload);

    public new string Name => MapSceneData.Name;

    public Picture? Thumbnail => MapSceneData.Thumbnail;

    [Unused]
    public Picture? BlurredThumbnail => MapSceneData.BlurredThumbnail;

    public UniqueId ModeId => Mode.UniqueId;

    public UniqueId MapSceneId => MapSceneData.UniqueId;

    public string BattleObjectiveMessage => TextOf(_battleObjectiveMessage);

    /// <summary>The higher of the levels that unlock the mode and the map.</summary>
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
