using Duskroll.Battle.Net.Messages;
using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Players;

namespace Duskroll.Battle.Net;

/// <summary>A battle of the signed-in player against bots, from its start to its result. Whoever steps the host runs it, with a
/// window or without; the map's scene has to be registered there.</summary>
[ForTests]
public sealed class OfflineBattle
{
    private readonly TankNetworkManager _manager;

    private OfflineBattle(TankNetworkManager manager) => _manager = manager;

    /// <summary>The player's tank, from when it stands on the map until the battle is over.</summary>
    public TankController? Player => _manager.LocalController;

    /// <summary>How the battle ended, once it has.</summary>
    public MatchResult? Result => _manager.Result;

    public bool IsOver => Result != null;

    /// <summary>The map of the player's next battle: each is on another one, the first on the play's own.</summary>
    public static MapSceneData NextMap(LocalProfile profile, PlayData play)
    {
        var maps = GameData.Current.Maps.ToList();
        return maps[(Math.Max(maps.IndexOf(play.MapSceneData), 0) + profile.Stats.Battles) % maps.Count];
    }

    /// <summary>Begins a battle. A map other than the play's own can be chosen.</summary>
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
