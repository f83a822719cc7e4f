/*
 * Loads the top legions and supplies their rows, banners and the pinned row of the player's own
 * legion. Ask takes the own legion from the list if it is there and otherwise requests its place
 * separately. Forget withdraws the own row before a reload, but leaves the old rows until new ones
 * arrive.
 */
using System.Collections;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.Social.Windows;

/// <summary>Ranking of the best legions.</summary>
internal sealed class LegionRanking(Func<UniqueId, IEnumerator?> open) : Ranking
{
    private readonly LegionRankItem _ownRow = new() { IsPinned = true, Open = open };
    private List<Rankings.LegionInfoInRank> _rows = [];
    private UniqueId? _own;
    /// <summary>
    /// The row object outlives reloads; this flag decides whether OwnRow offers it.
    /// </summary>
    private bool _hasOwnRow;

    public override int RowCount => _rows.Count;

    public override Widget? OwnRow => _hasOwnRow ? _ownRow : null;

    public override Widget GetRow(RecyclingList list, int index)
    {
        var row = list.Take(() => new LegionRankItem { Open = open });
        row.SetUp(_rows[index], _rows[index].clanId == _own);
        return row;
    }

    public override void Forget()
    {
        base.Forget();
        (_own, _hasOwnRow) = (null, false);
    }

    protected override void ShowOn(BestBanner banner, int index) => banner.Show(_rows[index], open);

    protected override IEnumerator Ask(LocalProfile profile)
    {
        var best = App.GetTopLegions(Places);
        yield return best;
        if (!best.Valid || best.Result!.clans is not { } legions)
            yield break;
        var clan = profile.PlayerClan?.Clan;
        _rows = legions;
        _own = clan?.publicId;
        // Without a legion _own is null, which matches no row and gives -1.
        OwnIndex = _rows.FindIndex(legion => legion.clanId == _own);
        if (clan == null)
            yield break;
        if (OwnIndex >= 0)
        {
            ShowOwn(_rows[OwnIndex]);
            yield break;
        }
        // Reached only by a legion outside the list; if this request fails, no own row is shown.
        var place = App.GetPlayerLegionInBestLegions(clan.publicId.ToString());
        yield return place;
        if (place.Valid)
            ShowOwn(new()
            {
                clanId = clan.publicId, name = clan.name, rank = place.Result!.rank, score = place.Result.score,
                metadata = place.Result.metadata,
            });
    }

    private void ShowOwn(Rankings.LegionInfoInRank own)
    {
        _hasOwnRow = true;
        _ownRow.SetUp(own, isOwn: true);
    }
}
