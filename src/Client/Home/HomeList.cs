using Duskroll.Engine.Interface;
using Duskroll.Players;

namespace Duskroll.Home;

/// <summary>Brings as many parts to one place of the home screen as there are things now: offers, banners of events. Its class says
/// where, with a <see cref="HomePartAttribute"/>.</summary>
public abstract class HomeList
{
    /// <summary>The parts for what there is now, in their order.</summary>
    internal abstract IReadOnlyList<Widget> Update(LocalProfile profile);
}

/// <inheritdoc/>
public abstract class HomeList<T> : HomeList where T : notnull
{
    private readonly Dictionary<T, Widget> _parts = [];
    private readonly List<Widget> _shown = [];

    /// <summary>What there is now. Asked at first and after any change of the player.</summary>
    protected abstract IEnumerable<T> Find(LocalProfile profile);

    /// <summary>The part for one thing, an <see cref="IHomePart"/>. It stays as long as the thing does.</summary>
    protected abstract Widget Make(T thing);

    internal override IReadOnlyList<Widget> Update(LocalProfile profile)
    {
        _shown.Clear();
        var things = Find(profile).Distinct().ToList();
        foreach (var gone in _parts.Keys.Except(things).ToList())
        {
            if (_parts.Remove(gone, out var part) && part.Exists())
                part.Object.Destroy();
        }
        foreach (var thing in things)
        {
            if (!_parts.TryGetValue(thing, out var part))
                _parts.Add(thing, part = Make(thing));
            _shown.Add(part);
        }
        return _shown;
    }
}
