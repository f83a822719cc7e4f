namespace Duskroll.Battle.Maps.Motion;

/// <summary>Several kinds of snow below one object: each one that is made in a run of the game shows the next kind, and none after the
/// last.</summary>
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
