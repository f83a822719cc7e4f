using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Ui.Widgets;

/// <summary>A row of a table: a text in each column, or whatever else is put there.</summary>
public class TableRow : Button
{
    private static readonly ButtonStyle _plain = new(new(Look.Night.Fade(0.92f)) { Cut = Look.CutSmall }, Look.Ink);
    private static readonly ButtonStyle _marked = new(Look.GoldPlate with { Cut = Look.CutSmall }, Look.Gold);

    private readonly Label[] _labels;

    public TableRow(IReadOnlyList<TableColumn> columns) : base(_plain)
    {
        Height = 66;
        _labels =
        [
            .. columns.Select(
                column => new Label(Look.Strong) { Anchor = Anchor.Fill, Align = column.Align, Wraps = false, HasMarkup = false }),
        ];
        Components.Add(TableColumn.MakeLayout());
        Children = [.. columns.Select((column, i) => column.MakeCell(_labels[i]))];
    }

    /// <summary>The player's own row stands out.</summary>
    public bool IsMarked
    {
        get => Style == _marked;
        set
        {
            Style = value ? _marked : _plain;
            foreach (var label in _labels)
                label.Color = Style.Text;
        }
    }

    /// <summary>A line along the left edge, such as a team's colour.</summary>
    public Color Edge { get; set => SetPainted(ref field, value); }

    public Label this[int column] => _labels[column];

    protected override bool IsLive => Clicked != null;

    public void Show(params ReadOnlySpan<string> texts)
    {
        for (var i = 0; i < texts.Length; i++)
            _labels[i].Text = texts[i];
    }

    /// <summary>Shows a picture in a column, such as a flag or a rank.</summary>
    public void Show(int column, Picture picture)
    {
        var image = _labels[column].Object.Parent!.GetBelow<Image>() ?? Put(
            column, new Image { Anchor = Anchor.Fill, Margins = new(0, 12), StopsPointer = false });
        image.Picture = picture;
    }

    /// <summary>Puts something into a column in place of its text.</summary>
    public T Put<T>(int column, T content) where T : Widget
    {
        _labels[column].Object.Parent!.AddChild(content.Object);
        _labels[column].Active = false;
        return content;
    }

    protected override void Paint(Painter painter)
    {
        base.Paint(painter);
        painter.Fill(new(Rect.X, Rect.Y + 10, 6, Rect.Height - 10), Edge);
    }
}
