using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Widgets;

/// <summary>A row of tabs, one of which is open. The layout places their <see cref="Pages"/>; tabs without a page only raise
/// <see cref="Changed"/>.</summary>
public sealed class TabBar : HorizontalLayout
{
    private const float SlideTime = 0.15f;
    private const float SlideWay = 40;

    private readonly bool _isWords;
    private readonly List<Tab> _tabs = [];
    private float _left;
    private int _way;

    public TabBar(params Tab[] tabs) : this(false, tabs)
    {
    }

    private TabBar(bool isWords, Tab[] tabs)
    {
        _isWords = isWords;
        Spacing = isWords ? 18 : 12;
        Align = isWords ? Anchor.Left : Anchor.Centre;
        foreach (var tab in tabs)
            Add(tab);
    }

    /// <summary>Called after each change, also by code.</summary>
    public Action<int>? Changed { get; set; }

    /// <summary>Container of all pages; only the open one is active.</summary>
    public Widget Pages { get; } = new() { Anchor = Anchor.Fill };

    public IReadOnlyList<Tab> Tabs => _tabs;

    public Tab OpenTab => _tabs[Open];

    /// <summary>Index of the open tab.</summary>
    public int Open
    {
        get;
        set
        {
            if (field == value)
                return;
            _way = Math.Sign(value - field);
            field = value;
            for (var i = 0; i < _tabs.Count; i++)
                _tabs[i].Show(i == value);
            _left = OpenTab.ActiveInScene ? 1 : 0;
            Slide();
            Changed.Raise(value);
        }
    }

    /// <summary>Creates tabs as underlined text, for use within a panel.</summary>
    public static TabBar OfWords(params Tab[] tabs) => new(true, tabs);

    public void Add(Tab tab)
    {
        var place = _tabs.Count;
        _tabs.Add(tab);
        Object.AddChild(tab.Object);
        if (tab.Page != null)
            Pages.Object.AddChild(tab.Page.Object);
        tab.Arrange(_isWords);
        tab.Show(place == Open);
        tab.Clicked += () =>
        {
            if (tab.Locked is { } tell)
                tell();
            else
                Open = place;
        };
    }

    protected override void OnFrame()
    {
        if (_left <= 0)
            return;
        _left = MathF.Max(0, _left - (Clock.UnscaledDelta / SlideTime));
        Slide();
    }

    /// <summary>Slides the new page in from the side of its tab.</summary>
    private void Slide() => (Pages.Alpha, Pages.Position) = (1 - _left, new(SlideWay * _way * _left, 0));
}
