using System.Globalization;
using Duskroll.LocalServer.Accounts.People;
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;

namespace Duskroll.LocalServer.Accounts.Legions;

// Each week's wars. What the people of this server do in them follows from the time that passed, so that a war goes on, ends
// and is followed by the next one while the server sleeps.
public sealed partial class LegionBook
{
    private const int WarsRemembered = 10;

    /// <summary>Who stays away for longer has no crates of that time.</summary>
    private const int SpoilsRemembered = 104;
    private const long FirstMedals = 500;

    /// <summary>What a war between equals is worth, and by how many medals the stronger one has to be ahead to win ten times out of
    /// eleven.</summary>
    private const int MedalsAtStake = 40;
    private const double MedalsOfTen = 800;

    /// <summary>Two legions that have just fought meet again only when no other is near.</summary>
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

    /// <summary>The war that a legion is in now.</summary>
    public LegionWar? WarOf(UniqueId legion)
    {
        BringUpToNow();
        return _wars.Find(war => war.Concerns(legion) && war.Start <= Now && Now < war.End);
    }

    /// <summary>The war that somebody fights in now: he was in the legion when it began.</summary>
    public LegionWar? FoughtBy(UniqueId publicId) =>
        Of(publicId) is { } legion && WarOf(legion.Id) is { } war && war.SideOf(legion.Id).Fighters.Contains(publicId) ? war : null;

    /// <summary>The war that a player looks at, from his side: the last one as long as its crates wait for him, also when he has changed
    /// his legion since, else the newest.</summary>
    public UserProfile.ClanWar? ShownTo(Player player) =>
        WarShownTo(player) is var (war, side) ? Describe(war, Find(side.Legion) ?? side.Recall()) : null;

    /// <summary>What each of a legion has done in the war that the player looks at. Who came later fights in the next one.</summary>
    public ClanWarContributions ContributionsOf(Player player, UniqueId clanId)
    {
        BringUpToNow();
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

    /// <summary>The last wars of a legion, the running one on top.</summary>
    public ClanWarResults ResultsOf(UniqueId clanId, int offset, int limit)
    {
        BringUpToNow();
        if (Find(clanId) is not { } legion)
            return new() { clanWarBattles = [] };
        var running = _wars.Where(war => !war.IsOver && war.Concerns(clanId)).Select(war => ResultOf(war, legion));
        return new()
        {
            clanWarBattles = [.. running.Concat(legion.Wars).Skip(Math.Max(0, offset)).Take(Math.Clamp(limit, 0, WarsRemembered))],
        };
    }

    /// <summary>The crates that the last war won for him, with his part in it. They wait until the next war ends, and then go after
    /// him.</summary>
    public (Account.ClanWork Work, List<UniqueId> Crates)? RewardsOf(Player player)
    {
        BringUpToNow();
        return player.Legion != null
            && player.Account.ClanWeeks.Find(work => work is { Kills: > 0, IsWarClaimed: false } && FindEnded(work) != null) is { } work
            && CratesOf(FindEnded(work)!, work.Legion) is { Count: > 0 } crates ? (work, crates) : null;
    }

    /// <summary>What a war has won for who fought in it, however long ago that was.</summary>
    public List<UniqueId> SpoilsOf(Account.ClanWork work)
    {
        BringUpToNow();
        return FindEnded(work) is { } war
            ? CratesOf(war, work.Legion)
            : ReadSpoils(work.Week).GetValueOrDefault(work.Legion) ?? [];
    }

    /// <summary>What a legion of this place wins more.</summary>
    public float BonusOf(UniqueId clanId)
    {
        var place = Find(clanId) is { } legion ? PlaceOf(legion) : int.MaxValue;
        return _server.Data.ClanWarRankRewards.FirstOrDefault(band => band.From <= place && place <= band.To)?.Amount ?? 0;
    }

    internal static string WarListOf(UniqueId legion, int week) => string.Create(CultureInfo.InvariantCulture, $"war {week} {legion}");

    /// <summary>Past a third of all kills a small crate, past half the big one, past two thirds another small one. The own kills tell of
    /// which kind.</summary>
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

    /// <summary>With the side for which he fought in it, or fights.</summary>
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

    /// <summary>The common battles that it won add to it.</summary>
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

    /// <summary>Seen from one of its sides.</summary>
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

    /// <summary>Goes through all that happened since the last time, in its order.</summary>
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
        LetPeopleAct(draft);
    }

    /// <summary>Each legion that takes part meets the one with the nearest medals. Who stays out loses some.</summary>
    private void Begin(Draft draft, int week)
    {
        var (takers, running) = (new List<Legion>(), draft.Wars.FindAll(war => war.Week == week));
        // Where wars were lost it begins once more for those who have none. Who came later fights in the next one.
        var others = draft.All.FindAll(legion => !running.Exists(war => war.Concerns(legion.Id))
            && legion.Members.Exists(member => member.Since <= LegionWar.StartOf(week)));
        foreach (var legion in others.Where(legion => !legion.TakesPart && running.Count == 0))
        {
            var idle = draft.Edit(legion);
            idle.Medals = Math.Max(0, idle.Medals - _server.Data.ClanWars.LeavePenalty);
        }
        // Who plays here has a war in any case.
        takers.AddRange(
            others.Where(static legion => legion.TakesPart).OrderByDescending(HasPlayers).ThenByDescending(static legion => legion.Medals));
        while (takers is [var own, ..])
        {
            takers.RemoveAt(0);
            var lately = own.Wars.Take(2).Select(static war => war.opponentId).ToList();
            var enemy = takers.MinBy(other => Math.Abs(other.Medals - own.Medals) + (lately.Contains(other.Id) ? FoughtLately : 0))
                ?? (HasPlayers(own) ? Muster(draft, own) : null);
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

    /// <summary>Its crates can be had until the next war has ended.</summary>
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
            // One may have ended with its last member.
            var (first, second) = (draft.Find(one.Legion) ?? one.Recall(), draft.Find(other.Legion) ?? other.Recall());
            var won = Math.Sign(ScoreWithClashes(war, one.Legion, war.End) - ScoreWithClashes(war, other.Legion, war.End));
            var expected = 1 / (1 + Math.Pow(10, (second.Medals - first.Medals) / MedalsOfTen));
            one.MedalsWon = (int)Math.Round(MedalsAtStake * (((won + 1) / 2.0) - expected));
            other.MedalsWon = -one.MedalsWon;
            foreach (var (legion, enemy) in new[] { (first, second), (second, first) })
            {
                // It may know the end already: a damaged war comes back from a copy that was made before it.
                if (legion.Members.Count == 0 || legion.Wars.Exists(past => past.id == war.Id))
                    continue;
                var own = draft.Edit(legion);
                own.Medals = Math.Max(0, own.Medals + war.SideOf(own.Id).MedalsWon);
                own.Wars.Insert(0, ResultOf(war, own, enemy));
                if (own.Wars.Count > WarsRemembered)
                    own.Wars.RemoveAt(WarsRemembered);
                Honour(draft, own, war);
            }
        }
        draft.Wars.RemoveAll(war => war.Week < week);
        draft.IsWarOver = true;
    }

    private bool HasPlayers(Legion legion) => legion.Members.Exists(member => !IsPerson(member.PublicId));

    /// <summary>On each day the legions meet at least once, also when no player calls for it.</summary>
    private void FightWithoutPlayers(LegionWar war, DateTime now)
    {
        var most = Math.Min((now - war.Start).Days, _server.Data.ClanWars.SyncBattleMaxBattles);
        while (war.Clashes.Length < most)
        {
            var (one, other) = (1.0 + ScoreOf(war, war.One.Legion, now), 1.0 + ScoreOf(war, war.Other.Legion, now));
            war.Clashes += Random.Shared.NextDouble() < one / (one + other) ? 'W' : 'L';
        }
    }
}
