using Duskroll.Battle.Sim;

namespace Duskroll.Battle.Net;

/// <summary>Lag compensation: a shot that hits no enemy is tried again against the other tanks' past positions, up to a second back, since
/// players see others with a delay: the enemy, and a teammate who has come between.</summary>
internal sealed class LatencyCompensation
{
    private const int MaxRewinds = 10;

    private readonly List<TankController> _others = [];

    /// <summary>The first shot that <paramref name="isHit"/> accepts, or null.</summary>
    public Shot? FireWithRewind(
        TankController who, Dictionary<int, TankNetworkManager.Client>.ValueCollection clients, Predicate<Shot> isHit)
    {
        _others.Clear();
        foreach (var client in clients)
        {
            if (client.IsValid && client.TankController != who && client.TankController!.IsAlive)
                _others.Add(client.TankController);
        }
        who.History.SaveSnaphot();
        foreach (var other in _others)
            other.History.SaveSnaphot();
        Shot? hit = null;
        for (var attempt = 0; attempt < MaxRewinds && hit == null; attempt++)
        {
            foreach (var other in _others)
                other.History.Rewind();
            who.History.Resume();
            var shot = who.Fire();
            if (isHit(shot))
                hit = shot;
        }
        foreach (var other in _others)
            other.History.Resume();
        return hit;
    }
}
