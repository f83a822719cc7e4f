namespace Duskroll.Battle.Maps.Motion;

/// Shows one of its children: each time it is there in a run the next one, and none when all have been.
public sealed class SnowController : Component
{
    protected override void OnStart()
    {
        var shown = Host.Get<Count>().Next++;
        for (var i = 0; i < Object.Children.Count; i++)
            Object.Children[i].Active = i == shown;
    }

    private sealed class Count
    {
        public int Next { get; set; }
    }
}
