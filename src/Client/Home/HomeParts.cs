using System.Reflection;
using Duskroll.Engine.Interface;
using Duskroll.Players;

namespace Duskroll.Home;

/// <summary>All widgets at one position of the home screen, from all subsystems. Hides those that aren't available now.</summary>
internal sealed class HomeParts(HomeEdge edge)
{
    private static readonly Lazy<ILookup<HomeEdge, Type>> _classes = new(static () => typeof(IHomePart).Assembly.GetTypes()
        .Select(static type => (Type: type, Place: type.GetCustomAttribute<HomePartAttribute>()))
        .Where(static part => part.Place != null)
        .OrderBy(static part => part.Place!.Order)
        .ToLookup(static part => part.Place!.Edge, static part => part.Type));

    private readonly object[] _sources = [.. _classes.Value[edge].Select(static type => Activator.CreateInstance(type)!)];
    private readonly List<Widget> _widgets = [];

    private Widget? _ground;
    private LocalProfile? _shown;
    private int _revision;

    /// <summary>All widgets in order, including hidden ones.</summary>
    public IReadOnlyList<Widget> Widgets => _widgets;

    /// <summary>Number of visible widgets.</summary>
    public int Count { get; private set; }

    public Widget? First => _widgets.Find(static widget => widget.Active);

    /// <summary>Number of new things behind the visible widgets.</summary>
    public int News
    {
        get
        {
            var news = 0;
            foreach (var widget in _widgets)
                news += widget.Active ? ((IHomePart)widget).News : 0;
            return news;
        }
    }

    /// <summary>Highest discount among the visible widgets, as a fraction.</summary>
    public float Saving
    {
        get
        {
            var saving = 0f;
            foreach (var widget in _widgets)
                saving = widget.Active ? MathF.Max(saving, ((IHomePart)widget).Saving) : saving;
            return saving;
        }
    }

    /// <summary>Sets the parent of the widgets, usually a layout, and creates them.</summary>
    public T On<T>(T ground) where T : Widget
    {
        _ground = ground;
        foreach (var source in _sources)
        {
            if (source is Widget widget)
                Add(widget);
        }
        return ground;
    }

    /// <summary>Updates the widgets and shows at most <paramref name="most"/>. Returns the number of visible ones.</summary>
    public int Update(int most = int.MaxValue)
    {
        if (App.UserProfile is not { } profile)
            return 0;
        if (profile != _shown || profile.Revision != _revision)
        {
            (_shown, _revision) = (profile, profile.Revision);
            Refresh(profile);
        }
        var all = 0;
        foreach (var widget in _widgets)
            all += ((IHomePart)widget).IsThere ? 1 : 0;
        Count = 0;
        foreach (var widget in _widgets)
        {
            var isThere = Count < most && ((IHomePart)widget).IsThere && all <= ((IHomePart)widget).MaxTogether;
            if (widget.Active != isThere)
                widget.Active = isThere;
            Count += isThere ? 1 : 0;
        }
        return Count;
    }

    /// <summary>Sorts widgets with news first, then free ones, then the others.</summary>
    public void Sort()
    {
        var sorted = _widgets.OrderBy(static widget => (IHomePart)widget is var part && part.News > 0 ? 0 : part.IsFree ? 1 : 2).ToList();
        _widgets.Clear();
        _widgets.AddRange(sorted);
        Arrange();
    }

    private void Refresh(LocalProfile profile)
    {
        _widgets.Clear();
        foreach (var source in _sources)
        {
            if (source is Widget single)
                _widgets.Add(single);
            else
                _widgets.AddRange(((HomeList)source).Update(profile));
        }
        var isNew = false;
        foreach (var widget in _widgets)
        {
            if (widget.Object.Parent == null)
            {
                Add(widget);
                isNew = true;
            }
            ((IHomePart)widget).Refresh(profile);
        }
        if (edge == HomeEdge.Event)
        {
            var sorted = _widgets.OrderByDescending(static widget => ((IHomePart)widget).Start ?? DateTime.MinValue).ToList();
            _widgets.Clear();
            _widgets.AddRange(sorted);
            isNew = true;
        }
        if (isNew)
            Arrange();
    }

    private void Add(Widget widget) => _ground!.Object.AddChild(widget.Object);

    private void Arrange()
    {
        for (var i = 0; i < _widgets.Count; i++)
            _widgets[i].Object.SiblingIndex = i;
    }
}
