/*
 * Extends the common ranking row with a legion's badge and an arrow for its change of rank, all
 * set anew by SetUp because the list reuses its rows.
 */
using System.Collections;
using Duskroll.Engine.Interface;
using Duskroll.Players.Records;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Social.Windows;

/// <summary>A legion in a ranking, with its change since the last war.</summary>
internal sealed class LegionRankItem : RankingRow
{
    private readonly Image _change = new(Icons.Get("arrow-down"))
    {
        Anchor = Anchor.Right, Pivot = new(0.5f), Position = new(-264, 0), Size = new(28), StopsPointer = false,
    };
    private readonly BadgeItemUI _badge = new(46) { Anchor = Anchor.Left, Position = new(112, 0) };
    private UniqueId _id;

    public LegionRankItem()
    {
        NameRoom = (176, 330);
        Object.AddChild(_badge.Object);
        Object.AddChild(_change.Object);
        // Reads _id at the time of the click, so a reused row opens the legion it shows now.
        Run = () => Open?.Invoke(_id);
    }

    /// <summary>Called by a click; returns a routine to wait for, or null.</summary>
    public Func<UniqueId, IEnumerator?>? Open { get; init; }

    public void SetUp(Rankings.LegionInfoInRank legion, bool isOwn)
    {
        _id = legion.clanId;
        _badge.UpdateBadge(legion.metadata?.icon?.background ?? default, legion.metadata?.icon?.pattern ?? default);
        Show(legion.rank, legion.name ?? "", legion.score, isOwn);
        // From 8th to 5th gives 3: the arrow turns upwards in the good colour. A negative previous
        // rank counts as no change, which hides the arrow.
        var change = legion.previousRank < 0 ? 0 : legion.previousRank - legion.currentRank;
        (_change.Active, _change.Color, _change.Angle) = (change != 0, change > 0 ? Look.Good : Look.Bad, change > 0 ? 180 : 0);
    }
}
