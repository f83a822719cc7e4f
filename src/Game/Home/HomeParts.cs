using System.Reflection;
using Duskroll.Engine.Interface;
using Duskroll.Players;

namespace Duskroll.Home;

/// What all subsystems together bring to one edge of the home screen. What has nothing to offer now is gone, and the others
/// close the gap.
internal sealed class HomeParts(HomeEdge edge)
{
    private static readonly Lazy<ILookup<HomeEdge, Type>> _classes = new(static () => typeof(IHomePart).Assembly.GetTypes()
        .Select(static type => (Type: type, Place: type.GetCustomAttribute<HomePartAttribute>()))
        .Where(static part => part.Place != null)
        .OrderBy(static part => part.Place!.Order)
        .ToLookup(static part => part.Place!.Edge, static part => part.Type));

    private readonly Widget[] _widgets = [.. _classes.Value[edge].Select(static type => (Widget)Activator.CreateInstance(type)!)];

    private LocalProfile? _shown;
    private int _revision;

    public IReadOnlyList<Widget> Widgets => _widgets;

    /// Whether something new waits behind one of those that are there.
    public bool HasNews
    {
        get
        {
            foreach (var widget in _widgets)
            {
                if (widget.Active && ((IHomePart)widget).HasNews)
                    return true;
            }
            return false;
        }
    }

    /// Answers how many are there.
    public int Update(int most = int.MaxValue)
    {
        if (App.UserProfile is not { } profile)
            return 0;
        var isChanged = profile != _shown || profile.Revision != _revision;
        (_shown, _revision) = (profile, profile.Revision);
        var count = 0;
        foreach (var widget in _widgets)
        {
            var part = (IHomePart)widget;
            if (isChanged)
                part.Refresh(profile);
            var isThere = count < most && part.IsThere;
            if (widget.Active != isThere)
                widget.Active = isThere;
            count += isThere ? 1 : 0;
        }
        return count;
    }
}
