using System.Collections.Concurrent;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Threading;
using Duskroll.Core.Languages;
using Duskroll.Data;
using Duskroll.LocalServer.Accounts.People;
using Duskroll.Players.Records;
using Duskroll.Social.Legions;

namespace Duskroll.LocalServer.Accounts.Legions;

/// <summary>All legions of this server, their wars and members. Membership is only stored here, so that work on one account never waits for
/// another. Thread-safe; changes are made one at a time.</summary>
public sealed partial class LegionBook : IDisposable
{
    private static readonly TimeSpan _maxTimer = TimeSpan.FromDays(30);

    private readonly System.Threading.Lock _lock = new();
    private readonly AccountServer _server;
    private readonly AccountFile _file;
    private readonly PeoplePlan _plan;
    private readonly ConcurrentDictionary<UniqueId, Legion> _legions = [];

    /// <summary>Descriptions of the simulated legions in all languages, by their text in the base language.</summary>
    private readonly Dictionary<string, Dictionary<string, string>> _words;
    private readonly ConcurrentDictionary<UniqueId, UniqueId> _homes = [];

    /// <summary>Fires when something is due, even if nobody sends a request.</summary>
    private readonly ITimer _due;

    /// <summary>Wars of this week and the one before.</summary>
    private volatile List<LegionWar> _wars = [];

    /// <summary>The last week whose wars have begun.</summary>
    private int _week;
    private DateTime _dueAt;
    private volatile bool _isOver;

    public LegionBook(AccountServer server, AccountFile file, PeoplePlan plan)
    {
        (_server, _file, _plan) = (server, file, plan);
        _words = plan.Legions.Concat(plan.Reserves).Select(static legion => legion.Description)
            .ToDictionary(static words => words[LocalizationData.DefaultBaseLanguage]);
        Load();
        _due = server.Time.CreateTimer(_ => TryCatchUp(), null, Timeout.InfiniteTimeSpan, Timeout.InfiniteTimeSpan);
        CreateLegions();
    }

    /// <summary>Raised on any thread after something has happened in a legion.</summary>
    public event Action<LegionNews>? NewsAdded;

    private DateTime Now => _server.Now;

    private ClanData Rules => _server.Data.Clans;

    /// <summary>The legion that a player belongs to, or null.</summary>
    public Legion? Of(UniqueId publicId) => _homes.TryGetValue(publicId, out var id) ? Find(id) : null;

    public Legion? Find(UniqueId id) => _legions.GetValueOrDefault(id);

    /// <summary>A legion's description; that of a simulated one in the reader's language.</summary>
    public string DescribeTo(Player reader, Legion legion) =>
        _words.GetValueOrDefault(legion.Description)?.GetValueOrDefault(_server.FindClient(reader.User.id)?.Language ?? "")
            ?? legion.Description;

    /// <summary>All legions, the best first.</summary>
    public List<Legion> Ranked() =>
        [.. _legions.Values.OrderByDescending(static legion => legion.Medals).ThenBy(static legion => legion.Name, StringComparer.Ordinal)];

    /// <summary>Place in the ranking, from 1.</summary>
    public int PlaceOf(Legion legion) => Ranked().FindIndex(other => other.Id == legion.Id) + 1;

    /// <summary>Sends a push message to all members who are signed in.</summary>
    public void Push(UniqueId clanId, string route, JsonObject body, Player? asker) =>
        Push(Find(clanId)?.Members.Select(static member => member.PublicId) ?? [], route, body, asker);

    /// <summary>Adds the legion to a player's profile. For himself, while he has none, also his open applications and
    /// invitations.</summary>
    public void AddTo(UserProfile? user, bool isForHimself = false)
    {
        if (user == null)
            return;
        var (id, own) = (user.publicId, Of(user.publicId));
        (user.clanId, user.clanName) = (own?.Id ?? default, own?.Name);
        user.clans = new() { approved = own == null ? [] : [DescribeFor(own, id)] };
        if (!isForHimself || own != null)
            return;
        user.clans.pendingApplications = WhereIn(static legion => legion.Applications);
        user.clans.pendingInvites = WhereIn(static legion => legion.Invitations);

        List<UserProfile.Clan.ClanInfo> WhereIn(Func<Legion, List<Legion.Wish>> wishes) =>
            [.. Ranked().Where(legion => wishes(legion).Exists(wish => wish.PublicId == id)).Select(legion => DescribeFor(legion, id))];
    }

    /// <summary>Waits for a running change, because the file is closed next.</summary>
    public void Dispose()
    {
        lock (_lock)
        {
            _isOver = true;
            _due.Dispose();
        }
    }

    /// <summary>Applies everything that has become due since the last change: wars begin and end, and simulated players act.</summary>
    public void CatchUp()
    {
        if (Now >= _dueAt || IsTurnedBack)
            Change(null, Advance);
    }

    /// <summary>Changes legions in a transaction, and notifies the players concerned; the one who asked after his response.</summary>
    private void Change(Player? asker, Action<Draft> work)
    {
        asker?.CallLegion();
        var draft = new Draft(this);
        lock (_lock)
        {
            if (IsTurnedBack)
                RollBack(draft);
            work(draft);
            draft.Save();
            (_dueAt, _lastSeen) = (FindDue(), Now);
            var left = _dueAt - Now;
            _due.Change(left < TimeSpan.Zero ? TimeSpan.Zero : left < _maxTimer ? left : _maxTimer, Timeout.InfiniteTimeSpan);
        }
        foreach (var news in draft.News.Where(static news => news.What is LegionNews.Kind.Left or LegionNews.Kind.Removed))
            LeaveSquadAndLobby(news.Who);
        Push(draft.Concerned, "clan.update", [], asker);
        foreach (var (group, route, body) in draft.Pushes)
            Push(group, route, body, asker);
        if (draft.IsWarOver)
            _server.AnnounceNewVersion();
        foreach (var news in draft.News)
            NewsAdded?.Invoke(news);
    }

    /// <summary>A player who leaves his legion also leaves its squad, with the battle that it looks for, and its lobby.</summary>
    private void LeaveSquadAndLobby(UniqueId publicId)
    {
        if (IsPerson(publicId) || _file.IdOf(publicId) is not { } id)
            return;
        if (_server.Parties.Leave(id))
            _server.Matches.Leave(id);
        LeaveLobby(publicId);
        // A clash that has just begun would count for the legion that he has left.
        if (_server.Find(publicId)?.Call is { } clash && _wars.Exists(war => war.Battle == clash))
            _server.Matches.CallOff(id, clash);
    }

    private UserProfile.Clan.ClanInfo DescribeFor(Legion legion, UniqueId publicId) => new()
    {
        clanId = legion.Id,
        name = legion.Name,
        metadata = new()
        {
            icon = new() { background = legion.Colours, pattern = legion.Sign }, minimumRank = legion.MinimumRank, score = legion.Medals,
        },
        level = legion.Find(publicId)?.Level ?? ClanData.LowestLevel,
        allowApplication = Rules.GetType(legion.Type).allowApplication,
        autoJoin = Rules.GetType(legion.Type).autoJoin,
        membershipCount = legion.Members.Count,
    };

    /// <summary>Logs errors, such as a full disk; the next call tries again.</summary>
    public void TryCatchUp()
    {
        try
        {
            if (!_isOver)
                CatchUp();
        }
        catch (Exception e)
        {
            if (!_isOver)
                RemoteFault.Write("Updating the legions failed", e);
        }
    }

    /// <summary>Skips simulated players, and those who aren't signed in.</summary>
    internal void Push(IEnumerable<UniqueId> players, string route, JsonObject body, Player? asker = null)
    {
        foreach (var publicId in players.Distinct())
        {
            if (publicId == asker?.User.publicId)
                asker.Push(route, body);
            else if (!IsPerson(publicId) && _file.IdOf(publicId) is { } id)
                _server.Push(id, route, (JsonObject)body.DeepClone());
        }
    }

    private bool IsPerson(UniqueId publicId) => _server.People.Find(publicId) != null;

    private void Publish(Legion legion)
    {
        if (_legions.TryGetValue(legion.Id, out var former))
        {
            foreach (var member in former.Members.Where(member => legion.Find(member.PublicId) == null))
                _homes.TryRemove(new(member.PublicId, legion.Id));
        }
        if (legion.Members.Count == 0)
        {
            _legions.TryRemove(legion.Id, out _);
            return;
        }
        _legions[legion.Id] = legion;
        foreach (var member in legion.Members)
            _homes[member.PublicId] = legion.Id;
    }

    /// <summary>A transaction: copies of the legions and wars to change, and the players to notify.</summary>
    private sealed class Draft(LegionBook book)
    {
        private readonly Dictionary<UniqueId, Legion> _legions = [];
        private List<LegionWar>? _wars;

        public HashSet<UniqueId> Concerned { get; } = [];

        public List<LegionNews> News { get; } = [];

        public List<(IReadOnlyList<UniqueId> To, string Route, JsonObject Body)> Pushes { get; } = [];

        public int Week { get; set; } = book._week;

        public bool IsWarOver { get; set; }

        /// <summary>Crates that each legion with players has won, by week.</summary>
        public Dictionary<int, Dictionary<UniqueId, List<UniqueId>>> Spoils { get; } = [];

        public List<LegionWar> Wars => _wars ??= [.. book._wars.Select(static war => war.Copy())];

        /// <summary>All legions, with the changes of this transaction.</summary>
        public List<Legion> All =>
            [.. book._legions.Values.Where(legion => !_legions.ContainsKey(legion.Id)).Concat(_legions.Values)
                .Where(static legion => legion.Members.Count > 0)];

        public Legion? Find(UniqueId id) => _legions.GetValueOrDefault(id) ?? book.Find(id);

        public Legion Edit(Legion legion) => Edit(legion.Id);

        public Legion Edit(UniqueId id)
        {
            if (!_legions.TryGetValue(id, out var legion))
                _legions[id] =
                    legion = (book.Find(id) ?? throw new Refusal("There is no such legion", payload: (int)HandlerErrorCode.ClanGone))
                        .Copy();
            return legion;
        }

        public Legion Add(Legion legion) => _legions[legion.Id] = legion;

        /// <summary>The player's legion, with the changes of this transaction.</summary>
        public Legion? Of(UniqueId publicId) =>
            _legions.Values.FirstOrDefault(legion => legion.Find(publicId) != null)
            ?? (book._homes.TryGetValue(publicId, out var id) && !_legions.ContainsKey(id) ? book.Find(id) : null);

        /// <summary>Adds news for the legion's chat, and notifies the members.</summary>
        public void AddNews(Legion legion, LegionNews.Kind what, UniqueId who, UniqueId by = default)
        {
            Concerned.Add(who);
            Concerned.UnionWith(legion.Members.Select(static member => member.PublicId));
            News.Add(new(legion, what, who, by));
        }

        public void Save()
        {
            var documents = new List<(string, byte[]?)>();
            foreach (var legion in _legions.Values)
                documents.Add((Legions + legion.Id, legion.Members.Count == 0 ? null : legion.Pack()));
            if (_wars != null)
            {
                foreach (var gone in book._wars.Where(old => !_wars.Exists(war => war.Id == old.Id)))
                    documents.Add((LegionBook.Wars + gone.Id, null));
                foreach (var war in _wars)
                    documents.Add((LegionBook.Wars + war.Id, war.Pack()));
            }
            foreach (var (week, spoils) in Spoils)
            {
                documents.Add((SpoilsOf(week), spoils.Count == 0 ? null : JsonSerializer.SerializeToUtf8Bytes(spoils, AccountFile.Form)));
                documents.Add((SpoilsOf(week - SpoilsRemembered), null));
            }
            if (documents.Count > 0 || Week != book._week)
            {
                documents.Add((Calendar, JsonSerializer.SerializeToUtf8Bytes(Week)));
                documents.Add((LastSeen, JsonSerializer.SerializeToUtf8Bytes(book.Now)));
            }
            book._file.SaveShared(documents);
            foreach (var legion in _legions.Values)
            {
                NotifyFormerApplicants(legion);
                book.Publish(legion);
            }
            (book._wars, book._week) = (_wars ?? book._wars, Week);
        }

        /// <summary>Notifies both sides when an application or invitation has gone, so that their games show it.</summary>
        private void NotifyFormerApplicants(Legion legion)
        {
            if (book.Find(legion.Id) is not { } former)
                return;
            // A legion without members no longer exists, so all its applications are gone.
            var gone = ApplicantsOf(former).Except(legion.Members.Count == 0 ? [] : ApplicantsOf(legion)).ToList();
            if (gone.Count == 0)
                return;
            Concerned.UnionWith(gone);
            Concerned.UnionWith(legion.Members.Select(static member => member.PublicId));

            static IEnumerable<UniqueId> ApplicantsOf(Legion legion) =>
                legion.Applications.Concat(legion.Invitations).Select(static wish => wish.PublicId);
        }
    }
}
