using Duskroll.Engine.Interface;
using Duskroll.Players;

namespace Duskroll.Home;

/// <summary>Creates a home screen widget for each item of a changing list, like offers or event banners. Subclasses set the position with a
/// <see cref="HomePartAttribute"/>.</summary>
public abstract class HomeList
{
    /// <summary>Returns the widgets of the current items, in order.</summary>
    internal abstract IReadOnlyList<Widget> Update(LocalProfile profile);
}

/// <inheritdoc/>
public abstract class HomeList<T> : HomeList where T : notnull
{
    private readonly Dictionary<T, Widget> _parts = [];
    private readonly List<Widget> _shown = [];

    /// <summary>Returns the current items. Called after any change of the profile.</summary>
    protected abstract IEnumerable<T> Find(LocalProfile profile);

    /// <summary>Creates an item's widget, which implements <see cref="IHomePart"/>. It is kept as long as the item.</summary>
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
