/*
 * Draws the clashes of a war as a row of square cells. ResultsOf turns the war's result string
 * into a list of fixed length; Setup keeps a copy of such a list and sets the size, and Paint
 * draws it.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;
using Duskroll.Players.Records;
using Duskroll.Ui;

namespace Duskroll.Social.Legions.Windows;

/// <summary>Results of a war's clashes: won, lost or still to come.</summary>
public sealed class ClanWarSyncBattleBar : Widget
{
    /// <summary>
    /// Setup cuts longer lists to this number of cells.
    /// </summary>
    private const int UpperLimit = 20;
    private const float CellSize = 27;
    private const float Gap = 5;

    private static readonly PanelStyle _cell = new(Color.White) { Cut = 6 };

    private IReadOnlyList<ResultType> _results = [];

    public enum ResultType { Win, Loss, Empty }

    /// <summary>Returns <paramref name="most"/> results, of which those to come are empty.</summary>
    public static List<ResultType> ResultsOf(UserProfile.ClanWar? war, int most)
    {
        var results = war?.syncBattle?.results ?? "";
        // "WL" with a length of 4 gives Win, Loss, Empty, Empty. Any character but 'W' counts as a
        // loss, and without a war all are empty.
        return [.. Enumerable.Range(0, most)
            .Select(i => i >= results.Length ? ResultType.Empty : results[i] == 'W' ? ResultType.Win : ResultType.Loss)];
    }

    [Unused]
    public static T GetRandomEnum<T>() where T : struct, Enum => Enum.GetValues<T>().RandomElement();

    public void Setup(IReadOnlyList<ResultType> results)
    {
        _results = [.. results.Take(UpperLimit)];
        Size = new((_results.Count * (CellSize + Gap)) - Gap, CellSize);
        Repaint();
    }

    /// <summary>
    /// The last cell has no gap after it: three cells take 3 * 32 - 5 = 91. An empty row would give
    /// -5, hence the limit at 0.
    /// </summary>
    protected override float MeasureWidth() => MathF.Max(0, (_results.Count * (CellSize + Gap)) - Gap);

    protected override void Paint(Painter painter)
    {
        for (var i = 0; i < _results.Count; i++)
        {
            var rect = new Rect(Rect.X + (i * (CellSize + Gap)), Rect.Centre.Y - (CellSize / 2), CellSize, CellSize);
            painter.Panel(rect, _cell, _results[i] switch { ResultType.Win => Look.Ally, ResultType.Loss => Look.Enemy, _ => Look.Line });
            if (_results[i] != ResultType.Empty)
                painter.Picture(rect.Inset(5), Icons.Get(_results[i] == ResultType.Win ? "tick" : "close"), Look.Night);
        }
    }
}
