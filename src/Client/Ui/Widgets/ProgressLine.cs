using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Widgets;

/// <summary>How far it is to the next reward: what it is about, how much there is of how much, the bar, and at its end the
/// reward.</summary>
public sealed class ProgressLine : Widget
{
    private const float TileSize = 96;

    private readonly Label _title = new(Look.Strong) { Anchor = Anchor.TopEdge, Height = 34, Wraps = false };
    private readonly Label _numbers = new(Look.Strong with { Size = 22 }) { Anchor = Anchor.BottomEdge, Height = 30, Wraps = false };
    private readonly Label _gain = new(Look.Strong with { Size = 22, Color = Look.Good })
    {
        Anchor = Anchor.BottomEdge, Height = 30, Align = Anchor.Right, Wraps = false,
    };
    private readonly Widget _room;
    private RewardTile? _tile;

    public ProgressLine(string title = "")
    {
        Size = new(440, 92);
        Children = [_room = new Widget
        {
            Anchor = Anchor.Fill,
            Children = [_title, Meter = new Meter { Anchor = Anchor.TopEdge, Margins = new(0, 42, 0, 0), Height = 14 }, _numbers, _gain],
        }];
        _title.Text = title;
    }

    public Meter Meter { get; }

    public string Title
    {
        get => _title.Text;
        set => _title.Text = value;
    }

    /// <summary>What waits at the end.</summary>
    public Reward? Next
    {
        set
        {
            _tile ??= Add();
            _tile.Active = value != null;
            _room.Margins = new(0, 0, value == null ? 0 : TileSize + 20, 0);
            if (value != null)
                _tile.Show(value);
        }
    }

    /// <summary>The bar begins where the way to this goal began.</summary>
    public void Show(long value, long goal, long gain = 0, long from = 0)
    {
        var scale = 1f / Math.Max(1, goal - from);
        // What was gained before that belongs to the former goal.
        var before = Math.Max(value - gain, from);
        (Meter.Value, Meter.Gain) = ((before - from) * scale, (value - before) * scale);
        Meter.Color = value >= goal ? Look.Good : null;
        // What is full says so, and what is empty, too.
        _numbers.Text = $"{value - from:N0} / {goal - from:N0}";
        _gain.Text = gain > 0 ? $"+{gain:N0}" : "";
    }

    private RewardTile Add()
    {
        var tile = new RewardTile { Anchor = Anchor.Right, Size = new(TileSize) };
        Object.AddChild(tile.Object);
        return tile;
    }
}
