using Duskroll.Battle.Sim;

namespace Duskroll.Tests.Battle;

/// <summary>A kill camera that only records its calls; the test decides when a shell arrives.</summary>
internal sealed class FlightLog : Component, IKillCam
{
    public List<(bool Follows, Action Arrive)> Flights { get; } = [];

    public void StartKillCam(Vector3 from, Vector3 to, bool showKill, Action onFinish) => Flights.Add((showKill, onFinish));
}
