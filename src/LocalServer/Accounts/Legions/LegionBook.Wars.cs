using System.Globalization;
using Duskroll.LocalServer.Accounts.People;
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;

namespace Duskroll.LocalServer.Accounts.Legions;

// The weekly wars. The part of simulated players in them is computed from the time, so wars also go on, end and begin while the server is
// down.
public sealed partial class LegionBook
{
    private const int WarsRemembered = 10;

    /// <summary>Weeks for which a war's crates are kept.</summary>
    private const int SpoilsRemembered = 104;
    private const long FirstMedals = 500;

    /// <summary>Elo rating: medals at stake in a war between equals, and the lead with which the stronger side is expected to win ten of
    /// eleven.</summary>
    private const int MedalsAtStake = 40;
    private const double MedalsOfTen = 800;

    /// <summary>Added to the difference in medals for the opponents of the last two wars, so that they rarely meet again.</summary>
    private const long FoughtLately = 300;

    private bool IsDefinitionDay => Now.DayOfWeek == DayOfWeek.Monday;

    public ClanWarDate Date
    {
        get
        {
            var week = Player.LeagueWeekOf(Now);
            return new()
            {
                isWarDefinitionDay = IsDefinitionDay,
                isWarBattleDay = !IsDefinitionDay,
                nextClanWarStartingDate = LegionWar.StartOf(IsDefinitionDay ? week : week + 1),
            };
        }
    }

    /// <summary>The running war of a legion, or null.</summary>
    public LegionWar? WarOf(UniqueId legion)
    {
        CatchUp();
        return _wars.Find(war => war.Concerns(legion) && war.Start <= Now && Now < war.End);
    }

    /// <summary>The running war that a player fights in; null when he joined his legion after its beginning.</summary>
    public LegionWar? FoughtBy(UniqueId publicId) =>
        Of(publicId) is { } legion && WarOf(legion.Id) is { } war && war.SideOf(legion.Id).Fighters.Contains(publicId) ? war : null;

    /// <summary>The war that a player's game shows, from his side: the last one while its crates wait for him, even if he has changed his
    /// legion, otherwise the newest.</summary>
    public UserProfile.ClanWar? ShownTo(Player player) =>
        WarShownTo(player) is var (war, side) ? Describe(war, Find(side.Legion) ?? side.Recall()) : null;

    /// <summary>Each member's kills in the war that the player's game shows. Members who joined later fight in the next one.</summary>
    public ClanWarContributions ContributionsOf(Player player, UniqueId clanId)
    {
        CatchUp();
        if (WarOf(player, clanId) is not { } war)
            return new() { contributions = [] };
        var (side, kills) = (war.SideOf(clanId), KillsOf(war, clanId, Now));
        var late = (Find(clanId)?.Members ?? []).Select(static member => member.PublicId).Except(side.Fighters);
        return new()
        {
            contributions = [.. side.Fighters.Concat(late).Select(id => (Id: id, User: _server.FindUser(id)))
                .Where(static entry => entry.User != null).Select(entry => new ClanWarContribution
            {
                publicId = entry.Id,
                name = entry.User!.name,
                countryFlagId = entry.User.countryFlagId,
                rankId = entry.User.rankId,
                contribution = kills.GetValueOrDefault(entry.Id),
                timeout = !side.Fighters.Contains(entry.Id),
            })],
        };
    }

    /// <summary>The last wars of a legion, the running one first.</summary>
    public ClanWarResults ResultsOf(UniqueId clanId, int offset, int limit)
    {
        CatchUp();
        if (Find(clanId) is not { } legion)
            return new() { clanWarBattles = [] };
        var running = _wars.Where(war => !war.IsOver && war.Concerns(clanId)).Select(war => ResultOf(war, legion));
        return new()
        {
            clanWarBattles = [.. running.Concat(legion.Wars).Skip(Math.Max(0, offset)).Take(Math.Clamp(limit, 0, WarsRemembered))],
        };
    }

    /// <summary>The crates that a player can claim from the last war, with his part in it; null when there are none. They can be claimed
    /// until the next war ends, and are mailed afterwards.</summary>
    public (Account.ClanWork Work, List<UniqueId> Crates)? RewardsOf(Player player)
    {
        CatchUp();
        return player.Legion != null
            && player.Account.ClanWeeks.Find(work => work is { Kills: > 0, IsWarClaimed: false } && FindEnded(work) != null) is { } work
            && CratesOf(FindEnded(work)!, work.Legion) is { Count: > 0 } crates ? (work, crates) : null;
    }

    /// <summary>The crates that a player has earned in a war, however long ago it was.</summary>
    public List<UniqueId> SpoilsOf(Account.ClanWork work)
    {
        CatchUp();
        return FindEnded(work) is { } war
            ? CratesOf(war, work.Legion)
            : ReadSpoils(work.Week).GetValueOrDefault(work.Legion) ?? [];
    }

    /// <summary>Bonus on crates for the legion's place.</summary>
    public float BonusOf(UniqueId clanId)
    {
        var place = Find(clanId) is { } legion ? PlaceOf(legion) : int.MaxValue;
        return _server.Data.ClanWarRankRewards.FirstOrDefault(band => band.From <= place && place <= band.To)?.Amount ?? 0;
    }

    internal static string WarListOf(UniqueId legion, int week) => string.Create(CultureInfo.InvariantCulture, $"war {week} {legion}");

    /// <summary>A small crate for more than a third of both legions' score, a big one for more than half, another small one for more than
    /// two thirds. Their kind depends on the legion's own score.</summary>
    private List<UniqueId> CratesOf(LegionWar war, UniqueId clanId)
    {
        var (own, others) = (ScoreWithClashes(war, clanId, Now), ScoreWithClashes(war, war.AgainstIt(clanId).Legion, Now));
        var reached = _server.Data.ClanWars.ChestRewards.TakeWhile(tier => tier.minScore <= own).ToList();
        if (reached.Count == 0 || own == 0)
            return [];
        var (tier, share) = (reached[^1], (double)own / (own + others));
        return [.. new[] { (1.0 / 3, tier.smallChestId), (0.5, tier.bigChestId), (2.0 / 3, tier.smallChestId) }
            .Where(mark => share > mark.Item1).Select(static mark => mark.Item2)];
    }

    private LegionWar? FindEnded(Account.ClanWork work) =>
        _wars.Find(war => war.IsOver && war.Week == work.Week && war.Concerns(work.Legion));

    /// <summary>The war, with the side on which the player fights or fought.</summary>
    private (LegionWar War, LegionWar.Side Side)? WarShownTo(Player player)
    {
        var collected = RewardsOf(player)?.Work;
        var legion = collected?.Legion ?? player.Legion?.Id ?? default;
        var war = _wars.Where(war => war.Concerns(legion) && war.Week == (collected?.Week ?? war.Week)).MaxBy(static war => war.Week);
        return war == null ? null : (war, war.SideOf(legion));
    }

    private LegionWar? WarOf(Player player, UniqueId clanId) =>
        WarShownTo(player) is { War: var shown } && shown.Concerns(clanId)
            ? shown
            : _wars.Where(war => war.Concerns(clanId)).MaxBy(static war => war.Week);

    private Dictionary<UniqueId, int> KillsOf(LegionWar war, UniqueId clanId, DateTime now)
    {
        var until = now < war.End ? now : war.End;
        var kills = _file.Rank(WarListOf(clanId, war.Week)).ToDictionary(
            static standing => standing.PublicId,
            static standing => (int)standing.Score);
        foreach (var id in war.SideOf(clanId).Fighters)
        {
            if (_server.People.Find(id) is { } person)
                kills[id] = person.KillsForLegion(war.Start, until);
        }
        return kills;
    }

    private long ScoreOf(LegionWar war, UniqueId clanId, DateTime now) =>
        war.SideOf(clanId).Score ?? KillsOf(war, clanId, now).Sum(static entry => (long)entry.Value);

    /// <summary>The score with the bonus for won clashes.</summary>
    private long ScoreWithClashes(LegionWar war, UniqueId clanId, DateTime now) =>
        (long)MathF.Round(
            ScoreOf(war, clanId, now) * (1 + (war.WinsOf(clanId) * _server.Data.ClanWars.SyncBattleWinBonusPercentage / 100f)));

    private UserProfile.ClanWar Describe(LegionWar war, Legion own)
    {
        var other = war.AgainstIt(own.Id).Legion;
        var result = ResultOf(war, own);
        return new()
        {
            clanId = own.Id,
            clanName = own.Name,
            clanMedals = own.Medals,
            clanScore = result.clanScore,
            opponentId = other,
            opponentName = result.opponentName,
            opponentMedals = Find(other)?.Medals ?? 0,
            opponentScore = result.opponentScore,
            endDate = war.End,
            clanBadgeBg = own.Colours,
            clanBadgePattern = own.Sign,
            opponentBadgeBg = result.opponentBadgeBg,
            opponentBadgePattern = result.opponentBadgePattern,
            valid = result.valid,
            chatId = war.Id,
            syncBattle = DescribeClash(war, own.Id),
            clanSyncBattleWins = result.clanSyncBattleWins,
            opponentSyncBattleWins = result.opponentSyncBattleWins,
        };
    }

    private ClanWarResult ResultOf(LegionWar war, Legion own) =>
        ResultOf(war, own, Find(war.AgainstIt(own.Id).Legion) ?? war.AgainstIt(own.Id).Recall());

    /// <summary>A war's result, from one side.</summary>
    private ClanWarResult ResultOf(LegionWar war, Legion own, Legion other)
    {
        var enemy = war.AgainstIt(own.Id);
        return new()
        {
            id = war.Id,
            clanId = own.Id,
            clanName = own.Name,
            clanBadgeBg = own.Colours,
            clanBadgePattern = own.Sign,
            clanScore = (int)ScoreOf(war, own.Id, Now),
            clanDeltaMedals = war.SideOf(own.Id).MedalsWon,
            clanSyncBattleWins = war.WinsOf(own.Id),
            opponentId = enemy.Legion,
            opponentName = other.Name,
            opponentBadgeBg = other.Colours,
            opponentBadgePattern = other.Sign,
            opponentScore = (int)ScoreOf(war, enemy.Legion, Now),
            opponentDeltaMedals = enemy.MedalsWon,
            opponentSyncBattleWins = war.WinsOf(enemy.Legion),
            startDate = war.Start,
            endDate = war.End,
            createdAt = war.Start,
            updatedAt = war.IsOver ? war.End : Now,
            valid = !war.IsOver,
        };
    }

    /// <summary>Catches up on everything that has happened since the last change, in order.</summary>
    private void Advance(Draft draft)
    {
        while (true)
        {
            if (draft.Wars.FirstOrDefault(war => !war.IsOver && war.End <= Now) is { Week: var ended })
                End(draft, ended);
            else if (LegionWar.StartOf(draft.Week + 1) <= Now)
                Begin(draft, ++draft.Week);
            else
                break;
        }
        foreach (var war in draft.Wars.Where(static war => !war.IsOver))
            FightWithoutPlayers(war, Now);
        SimulatePeople(draft);
    }

    /// <summary>Begins a week's wars: each legion meets the one with the nearest number of medals. Legions that don't take part lose
    /// some.</summary>
    private void Begin(Draft draft, int week)
    {
        var (takers, running) = (new List<Legion>(), draft.Wars.FindAll(war => war.Week == week));
        // After a restore some wars are missing, and begin again. Members who joined later fight in the next one.
        var others = draft.All.FindAll(legion => !running.Exists(war => war.Concerns(legion.Id))
            && legion.Members.Exists(member => member.Since <= LegionWar.StartOf(week)));
        foreach (var legion in others.Where(legion => !legion.TakesPart && running.Count == 0))
        {
            var idle = draft.Edit(legion);
            idle.Medals = Math.Max(0, idle.Medals - _server.Data.ClanWars.LeavePenalty);
        }
        // Legions with players come first, so that each has an opponent.
        takers.AddRange(
            others.Where(static legion => legion.TakesPart).OrderByDescending(HasPlayers).ThenByDescending(static legion => legion.Medals));
        while (takers is [var own, ..])
        {
            takers.RemoveAt(0);
            var lately = own.Wars.Take(2).Select(static war => war.opponentId).ToList();
            var enemy = takers.MinBy(other => Math.Abs(other.Medals - own.Medals) + (lately.Contains(other.Id) ? FoughtLately : 0))
                ?? (HasPlayers(own) ? CreateOpponent(draft, own) : null);
            if (enemy == null)
                break;
            takers.Remove(enemy);
            draft.Wars.Add(new() { Id = UniqueId.Generate(), Week = week, One = SideOf(own), Other = SideOf(enemy) });
        }

        LegionWar.Side SideOf(Legion legion) => new()
        {
            Legion = legion.Id,
            Name = legion.Name,
            Colours = legion.Colours,
            Sign = legion.Sign,
            Fighters =
            [
                .. legion.Members.Where(member => member.Since <= LegionWar.StartOf(week)).Select(static member => member.PublicId),
            ],
        };
    }

    /// <summary>Ends a week's wars. Their crates can be claimed until the next ones end.</summary>
    private void End(Draft draft, int week)
    {
        var places = draft.All.OrderByDescending(static legion => legion.Medals).Select((legion, i) => (legion.Id, Place: i + 1)).ToList();
        foreach (var (id, place) in places)
        {
            var legion = draft.Edit(id);
            legion.FormerPlace = place;
            Remember(legion, week);
        }
        var spoils = draft.Spoils[week] = ReadSpoils(week);
        foreach (var war in draft.Wars.Where(war => !war.IsOver && war.Week == week))
        {
            FightWithoutPlayers(war, war.End);
            var (one, other) = (war.One, war.Other);
            (one.Score, other.Score) = (ScoreOf(war, one.Legion, war.End), ScoreOf(war, other.Legion, war.End));
            (war.IsOver, war.Battle) = (true, null);
            foreach (var side in new[] { one, other }.Where(side => !side.Fighters.TrueForAll(IsPerson)))
                spoils[side.Legion] = CratesOf(war, side.Legion);
            // A legion may have ended with its last member.
            var (first, second) = (draft.Find(one.Legion) ?? one.Recall(), draft.Find(other.Legion) ?? other.Recall());
            var won = Math.Sign(ScoreWithClashes(war, one.Legion, war.End) - ScoreWithClashes(war, other.Legion, war.End));
            var expected = 1 / (1 + Math.Pow(10, (second.Medals - first.Medals) / MedalsOfTen));
            one.MedalsWon = (int)Math.Round(MedalsAtStake * (((won + 1) / 2.0) - expected));
            other.MedalsWon = -one.MedalsWon;
            foreach (var (legion, enemy) in new[] { (first, second), (second, first) })
            {
                // After a restore, a legion may already know the result.
                if (legion.Members.Count == 0 || legion.Wars.Exists(past => past.id == war.Id))
                    continue;
                var own = draft.Edit(legion);
                own.Medals = Math.Max(0, own.Medals + war.SideOf(own.Id).MedalsWon);
                own.Wars.Insert(0, ResultOf(war, own, enemy));
                if (own.Wars.Count > WarsRemembered)
                    own.Wars.RemoveAt(WarsRemembered);
                PromoteBest(draft, own, war);
            }
        }
        draft.Wars.RemoveAll(war => war.Week < week);
        draft.IsWarOver = true;
    }

    private bool HasPlayers(Legion legion) => legion.Members.Exists(member => !IsPerson(member.PublicId));

    /// <summary>Simulates clashes, so that there is at least one a day even if no player starts one.</summary>
    private void FightWithoutPlayers(LegionWar war, DateTime now)
    {
        var most = Math.Min((now - war.Start).Days, _server.Data.ClanWars.SyncBattleMaxBattles);
        while (war.Clashes.Length < most)
        {
            var (one, other) = (1.0 + ScoreOf(war, war.One.Legion, now), 1.0 + ScoreOf(war, war.Other.Legion, now));
            war.Clashes += Random.Shared.NextDouble() < one / (one + other) ? 'W' : 'L';
        }
    }

    private DateTime NextSimulatedClash(LegionWar war) =>
        war.Clashes.Length < _server.Data.ClanWars.SyncBattleMaxBattles ? war.Start.AddDays(war.Clashes.Length + 1) : war.End;
}
