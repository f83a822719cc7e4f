using Duskroll.Engine.Interface;

namespace Duskroll.Battle.View.Hud;

/// <summary>A fixed number of temporary lines, the oldest on top. When a line disappears, the next ones move up.</summary>
public sealed class TextFeed(int lines, Func<TextFeedLine> make) : Widget
{
    private const float LineTime = 5;

    private readonly TextFeedLine[] _lines = new TextFeedLine[lines];
    private VerticalLayout _layout = null!;

    /// <summary>Horizontal alignment of the lines.</summary>
    public Anchor Align
    {
        get => _layout.Align;
        set => _layout.Align = value;
    }

    [ForTests]
    public IReadOnlyList<TextFeedLine> Lines => _lines;

    /// <summary>Screen area of the visible lines; empty when there are none.</summary>
    public Rect Covered
    {
        get
        {
            var area = default(Rect);
            foreach (var line in _lines)
                area = line.InUse ? area.Union(line.Placement.GetBounds()) : area;
            return area;
        }
    }

    /// <summary>Adds a line, which may contain markup. When the feed is full, the oldest line is removed.</summary>
    public void AddLine(string info)
    {
        foreach (var line in _lines)
        {
            if (line.InUse)
                continue;
            line.Show(info, LineTime);
            return;
        }
        OnFadeEnd(_lines[0]);
        _lines[^1].Show(info, LineTime);
    }

    protected override void Build()
    {
        for (var i = 0; i < _lines.Length; i++)
        {
            _lines[i] = make();
            _lines[i].FadeEndEvent += OnFadeEnd;
        }
        Components.Add(_layout = new VerticalLayout { Spacing = 8, Stretch = false });
        Children = _lines;
    }

    /// <summary>Moves up until the line is in use again, since several lines may end at the same time.</summary>
    private void OnFadeEnd(TextFeedLine ended)
    {
        var from = Array.IndexOf(_lines, ended);
        do
            MoveUp(from);
        while (!ended.InUse && _lines.Skip(from).Any(line => line.InUse));
    }

    private void MoveUp(int from)
    {
        for (var i = from; i + 1 < _lines.Length; i++)
            _lines[i].Continue(_lines[i + 1]);
        _lines[^1].Clear();
    }
}
