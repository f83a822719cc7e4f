using Duskroll.Battle.Net.Messages;
using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Players;

namespace Duskroll.Battle.Net;

/// <summary>An offline battle of a player against bots, without the menus. The caller advances the host and has registered the map's
/// scene.</summary>
[ForTests]
public sealed class OfflineBattle
{
    private readonly TankNetworkManager _manager;

    private OfflineBattle(TankNetworkManager manager) => _manager = manager;

    /// <summary>The player's tank while it exists.</summary>
    public TankController? Player => _manager.LocalController;

    /// <summary>The result, or null during the battle.</summary>
    public MatchResult? Result => _manager.Result;

    public bool IsOver => Result != null;

    /// <summary>Map of the player's next battle: maps alternate, beginning with the play's own.</summary>
    public static MapSceneData NextMap(LocalProfile profile, PlayData play)
    {
        var maps = GameData.Current.Maps.ToList();
        return maps[(Math.Max(maps.IndexOf(play.MapSceneData), 0) + profile.Stats.Battles) % maps.Count];
    }

    /// <summary>Starts a battle, on the play's own map by default.</summary>
    public static OfflineBattle Start(Host host, LocalProfile profile, PlayData play, MapSceneData? map = null)
    {
        using var _ = host.Enter();
        App.UserProfile = profile;
        BattleScenes.Register(host);
        var manager = App.NetworkManager;
        manager.StartOfflineClient(new MatchInfo(play.UniqueId), map);
        return new OfflineBattle(manager);
    }
}
