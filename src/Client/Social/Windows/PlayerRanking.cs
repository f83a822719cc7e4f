using System.Collections;
using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Players.Records;
using static Duskroll.Social.Windows.PlayerLeaderboardItem;

namespace Duskroll.Social.Windows;

/// <summary>The best players of a league, of a week or of all time.</summary>
internal sealed class PlayerRanking(
    Func<LocalProfile, int, Task<Rankings?>> askBest, Func<LocalProfile, Task<Rankings.UserInRank?>> askOwn,
    Func<UniqueId, IEnumerator?> open)
        : Ranking
{
    private readonly PlayerLeaderboardItem _ownRow = new() { IsPinned = true, EventItemClicked = open };
    private List<PlayerLeaderboardInfo> _rows = [];
    private PlayerLeaderboardInfo? _own;

    /// <summary>Where the player stands; none while that isn't known.</summary>
    public int OwnPlace => int.TryParse(_own?.position, System.Globalization.CultureInfo.InvariantCulture, out var place) ? place : 0;

    /// <summary>Whoever didn't fight is told how to take part.</summary>
    public bool AsksToPlay { get; init; }

    /// <summary>Whether the player is marked also where he isn't among the best.</summary>
    public bool MarksPlayer { get; init; }

    public override int RowCount => _rows.Count;

    public override Widget? OwnRow => _own == null ? null : _ownRow;

    public override Widget GetRow(RecyclingList list, int index)
    {
        var row = list.Take(static () => new PlayerLeaderboardItem());
        row.EventItemClicked = open;
        row.SetUp(_rows[index]);
        return row;
    }

    public override void Forget()
    {
        base.Forget();
        _own = null;
    }

    protected override void ShowOn(BestBanner banner, int index) => banner.Show(_rows[index], open);

    protected override IEnumerator Ask(LocalProfile profile)
    {
        var best = askBest(profile, Places - 1);
        yield return best;
        if (best.Valid && best.Result!.ranking is { Count: > 0 } ranking)
        {
            var infos = App.GetPlayersInfosRanking([.. ranking.Values.Select(static place => place.userId.ToString())]);
            yield return infos;
            if (infos.Valid)
                FillUpList(ranking.Values, infos.Result!.users ?? [], profile);
        }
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

    /// <summary>In the order in which the server tells them. Whom it doesn't describe has no row.</summary>
    private void FillUpList(IEnumerable<Rankings.PlayerStats> ranking, List<Rankings.PlayerInfoInRank> infos, LocalProfile profile)
    {
        var known = infos.DistinctBy(static info => info.publicId).ToDictionary(static info => info.publicId);
        var flags = GameData.Current.Flags;
        _rows = [];
        foreach (var entry in ranking)
        {
            if (!known.TryGetValue(entry.userId, out var info))
                continue;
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
        _own = OwnIndex < 0 ? null : _rows[OwnIndex];
        if (_own == null && _rows.Count >= Places)
            _rows.Add(new() { isOffsetItem = true });
    }

    private void ShowOwn(Rankings.UserInRank place, LocalProfile profile)
    {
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
