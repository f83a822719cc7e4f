namespace Duskroll.Battle.Maps.Motion;

/// <summary>Shows one of several snow effects: each new instance within a run shows the next child, and none after the last.</summary>
public sealed class SnowController : Component
{
    protected override void OnCreated()
    {
        var counter = Host.Get<Counter>();
        var kinds = Object.Children;
        for (var i = 0; i < kinds.Count; i++)
            kinds[i].Active = i == counter.Value;
        counter.Value++;
    }

    private sealed class Counter
    {
        public int Value { get; set; }
    }
}
