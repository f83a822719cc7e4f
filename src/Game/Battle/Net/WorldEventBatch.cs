using Duskroll.Battle.Net.Messages;
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Net;

/// <summary>Collects events between tanks and sends them to all clients in batches. Discards them in offline matches.</summary>
internal sealed class WorldEventBatch
{
    /// <summary>Seconds between two batches.</summary>
    private const float SendEventsRate = 0.1f;

    private readonly NetworkMessageList<WorldEvent> _events = new();
    private float _elapsed;

    public void Add(in WorldEvent report) => _events.Add(report);

    public void Clear() => _events.Clear();

    public void Step(NetworkServer? server)
    {
        _elapsed += Clock.PhysicsDelta;
        if (_elapsed <= SendEventsRate)
            return;
        _elapsed = 0;
        if (_events.Count == 0)
            return;
        server?.SendToAll(BattleMessages.WorldEvents, _events, BattleMessages.StateChannel);
        _events.Clear();
    }
}
