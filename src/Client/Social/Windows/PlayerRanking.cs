/*
 * Loads one ranking of players, which the two request functions choose, and supplies its rows and
 * banners. Ask fetches the best places, then these players' details, and FillUpList joins both by
 * id. If the player isn't among the rows, a further request gets the own place for ShowOwn. Both
 * ways set _own, which feeds the pinned row and OwnPlace.
 */
using System.Collections;
using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Players.Records;
using static Duskroll.Social.Windows.PlayerLeaderboardItem;

namespace Duskroll.Social.Windows;

/// <summary>Ranking of the best players in a league, a week or of all time.</summary>
internal sealed class PlayerRanking(
    Func<LocalProfile, int, Task<Rankings?>> askBest, Func<LocalProfile, Task<Rankings.UserInRank?>> askOwn,
    Func<UniqueId, IEnumerator?> open)
        : Ranking
{
    private readonly PlayerLeaderboardItem _ownRow = new() { IsPinned = true, EventItemClicked = open };
    private List<PlayerLeaderboardInfo> _rows = [];
    private PlayerLeaderboardInfo? _own;

    /// <summary>The player's place; 0 while it is unknown.</summary>
    public int OwnPlace => int.TryParse(_own?.position, System.Globalization.CultureInfo.InvariantCulture, out var place) ? place : 0;

    /// <summary>Shows how to take part when the player hasn't fought.</summary>
    public bool AsksToPlay { get; init; }

    /// <summary>Highlights the player also when the place is below the list.</summary>
    public bool MarksPlayer { get; init; }

    public override int RowCount => _rows.Count;

    public override Widget? OwnRow => _own == null ? null : _ownRow;

    public override Widget GetRow(RecyclingList list, int index)
    {
        var row = list.Take(static () => new PlayerLeaderboardItem());
        // Set on each use, not on creation: the window's player rankings share one list, so the
        // row may come from another ranking.
        row.EventItemClicked = open;
        row.SetUp(_rows[index]);
        return row;
    }

    public override void Forget()
    {
        base.Forget();
        // Withdraws the own row, resets OwnPlace to 0 and lets Ask request the place again.
        _own = null;
    }

    protected override void ShowOn(BestBanner banner, int index) => banner.Show(_rows[index], open);

    protected override IEnumerator Ask(LocalProfile profile)
    {
        // The functions take the last index, counted from 0, hence one less than the number of
        // places.
        var best = askBest(profile, Places - 1);
        yield return best;
        if (best.Valid && best.Result!.ranking is { Count: > 0 } ranking)
        {
            var infos = App.GetPlayersInfosRanking([.. ranking.Values.Select(static place => place.userId.ToString())]);
            yield return infos;
            if (infos.Valid)
                FillUpList(ranking.Values, infos.Result!.users ?? [], profile);
        }
        // Also true when one of the requests above has failed, so the own place can appear without
        // a list.
        if (_own == null)
        {
            var own = askOwn(profile);
            yield return own;
            if (own.Valid)
                ShowOwn(own.Result!, profile);
        }
        if (_own != null)
            _ownRow.SetUp(_own);
    }

    /// <summary>Fills the list in the server's order. Players without details are skipped.</summary>
    private void FillUpList(IEnumerable<Rankings.PlayerStats> ranking, List<Rankings.PlayerInfoInRank> infos, LocalProfile profile)
    {
        // ToDictionary throws on a repeated key, so duplicates are dropped first.
        var known = infos.DistinctBy(static info => info.publicId).ToDictionary(static info => info.publicId);
        var flags = GameData.Current.Flags;
        _rows = [];
        foreach (var entry in ranking)
        {
            if (!known.TryGetValue(entry.userId, out var info))
                continue;
            // Numbers the rows that are kept: if the second of three entries is skipped, the third
            // gets position 2.
            _rows.Add(new()
            {
                publicId = entry.userId,
                position = $"{_rows.Count + 1}",
                name = info.name,
                score = entry.score,
                flag = (flags.Get(info.countryFlagId) ?? flags[0]).Sprite,
                rank = App.Ranks.Get(info.rankId)?.Sprite,
                isPlayer = entry.userId == profile.PublicId,
            });
        }
        OwnIndex = _rows.FindIndex(static row => row.isPlayer);
        // The same object as the list's row, so the pinned row shows the same data.
        _own = OwnIndex < 0 ? null : _rows[OwnIndex];
        // Added after the search for the player, and counted by RowCount like the other rows.
        if (_own == null && _rows.Count >= Places)
            _rows.Add(new() { isOffsetItem = true });
    }

    private void ShowOwn(Rankings.UserInRank place, LocalProfile profile)
    {
        // A negative index makes PlaceOwnRow keep the pinned row visible while this ranking is
        // shown.
        OwnIndex = -1;
        _own = new()
        {
            publicId = profile.PublicId,
            position = place.position,
            name = profile.Nickname,
            score = place.score,
            flag = profile.CountryFlag?.Sprite,
            rank = profile.Rank.Sprite,
            isPlayer = MarksPlayer,
            showTournamentMessage = AsksToPlay && place.position?.Contains("-1", StringComparison.Ordinal) == true,
        };
    }
}
