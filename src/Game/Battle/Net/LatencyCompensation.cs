using Duskroll.Battle.Sim;

namespace Duskroll.Battle.Net;

/// <summary>What players see of the others is a little old. A shot that misses now is tried at where the others were within the last
/// second.</summary>
internal sealed class LatencyCompensation
{
    private const int MostRewinds = 10;

    private readonly List<TankController> _others = [];

    public Shot FireAgain(TankController who, Dictionary<int, TankNetworkManager.Client>.ValueCollection clients)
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
        for (var attempt = 0; attempt < MostRewinds && shot.Missed; attempt++)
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
