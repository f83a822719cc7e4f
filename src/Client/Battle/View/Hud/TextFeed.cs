using Duskroll.Engine.Interface;

namespace Duskroll.Battle.View.Hud;

/// <summary>A fixed number of short-lived lines, the oldest first. When one goes, those after it move up.</summary>
public sealed class TextFeed(int lines, Func<TextFeedLine> make) : Widget
{
    private const float LineTime = 5;

    private readonly TextFeedLine[] _lines = new TextFeedLine[lines];
    private VerticalLayout _layout = null!;

    /// <summary>Where shorter lines lie.</summary>
    public Anchor Align
    {
        get => _layout.Align;
        set => _layout.Align = value;
    }

    [ForTests]
    public IReadOnlyList<TextFeedLine> Lines => _lines;

    /// <summary>What the lines cover on the screen; empty without any.</summary>
    public Rect Covered
    {
        get
        {
            var (min, max) = (new Vector2(float.PositiveInfinity), new Vector2(float.NegativeInfinity));
            foreach (var line in _lines)
            {
                if (!line.InUse)
                    continue;
                var bounds = line.Placement.GetBounds();
                (min, max) = (Vector2.Min(min, bounds.Min), Vector2.Max(max, bounds.Max));
            }
            return max.X < min.X ? default : Rect.Between(min, max);
        }
    }

    /// <summary>Adds one finished line, which may have markup. A full feed lets go of its oldest one.</summary>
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

    /// <summary>Lines that go together leave no gap, or the next one would stand before those that stay.</summary>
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
