/*
 * Advances components in the order they were enabled, called by the host once per animation phase;
 * one that throws is logged and the rest still advance.
 */
namespace Duskroll.Engine.Animation;

/// <summary>Advances all enabled <see cref="Animated"/> components once a frame.</summary>
internal sealed class AnimationRound
{
    private readonly Host _host;
    private readonly List<Animated?> _items = [];

    public AnimationRound(Host host)
    {
        _host = host;
        host.Hook(FramePhase.Animation, Run);
    }

    public void Add(Animated item) => _items.Add(item);

    public void Remove(Animated item)
    {
        var place = _items.IndexOf(item);
        // Blanking the slot keeps the indexes steady if this happens during Run, which drops nulls
        // after its loop.
        if (place >= 0)
            _items[place] = null;
    }

    private void Run()
    {
        // With the count fixed here, items added during the loop wait for the next frame.
        for (int i = 0, count = _items.Count; i < count; i++)
        {
            if (_items[i] is not { Destroyed: false } item)
                continue;
            try
            {
                item.Advance(_host.Clock.Delta);
            }
            catch (Exception e)
            {
                Log.Error($"Error in the animation of {item}", e);
            }
        }
        _items.RemoveAll(static i => i == null);
    }
}
