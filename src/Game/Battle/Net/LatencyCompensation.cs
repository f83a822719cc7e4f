using Duskroll.Battle.Sim;

namespace Duskroll.Battle.Net;

/// <summary>Lag compensation: a missed shot is tried again against the other tanks' past positions, up to a second back, since players see
/// others with a delay.</summary>
internal sealed class LatencyCompensation
{
    private const int MaxRewinds = 10;

    private readonly List<TankController> _others = [];

    public Shot FireWithRewind(TankController who, Dictionary<int, TankNetworkManager.Client>.ValueCollection clients)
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
        Shot shot = default;
        for (var attempt = 0; attempt < MaxRewinds && shot.Missed; attempt++)
        {
            foreach (var other in _others)
                other.History.Rewind();
            who.History.Resume();
            shot = who.Fire();
        }
        foreach (var other in _others)
            other.History.Resume();
        return shot;
    }
}
