/*
 * Lets simulated people write into the chat rooms on a timer. Each Ring posts the day's notice,
 * then visits the world, language, legion and war rooms; Talk decides whether a room is due, and
 * PostMessage picks a speaker and has Choose and Fill make the text. The due times and the lately
 * used lines are shared by all rooms and are changed only while Ring holds the lock on _next. The
 * account file keeps the last talk of each room, the used lines and the notice's day across
 * restarts.
 */
using System.Text.Json;
using System.Threading;
using Duskroll.Core;
using Duskroll.Core.Languages;
using Duskroll.Data;
using Duskroll.LocalServer.Accounts.Legions;
using Duskroll.LocalServer.Accounts.People;
using Duskroll.LocalServer.Content;
using Duskroll.Players.Records;
using Duskroll.Social.Chat;
using static Duskroll.Social.Chat.ChatController;
using static Duskroll.Social.Chat.ChatController.ChatMessageObject;

namespace Duskroll.LocalServer.Accounts;

/// <summary>Simulates a lively chat: simulated players write where a real one can read it, about the hour or their last battle. They never
/// answer. Their lines are in content/server/gossip, a file for each language.</summary>
internal sealed class ChatSimulator : IDisposable
{
    private const string NoticeKey = "notice";
    /// <summary>
    /// The room's name is appended, so each room stores its own time of last talk.
    /// </summary>
    private const string TalkKey = "talk ";
    private const string LatelyKey = "said lately";

    /// <summary>Number of messages in the hour before a room's first player came.</summary>
    private const int LinesBefore = 7;

    /// <summary>
    /// Rooms are only checked this often, so a message can come up to half a minute after it is
    /// due.
    /// </summary>
    private static readonly TimeSpan _tick = TimeSpan.FromSeconds(30);
    private static readonly TimeSpan _hour = TimeSpan.FromHours(1);
    /// <summary>
    /// How far back from a message's time a battle still counts as the speaker's latest news.
    /// </summary>
    private static readonly TimeSpan _battleTalk = TimeSpan.FromMinutes(20);

    /// <summary>
    /// Days that are missing here have no notice.
    /// </summary>
    private static readonly Dictionary<DayOfWeek, string> _newsDays = new()
    {
        [DayOfWeek.Monday] = "news.legions-choose", [DayOfWeek.Tuesday] = "news.war-begins", [DayOfWeek.Saturday] = "news.weekend",
        [DayOfWeek.Sunday] = "news.war-ends",
    };

    private static readonly JsonSerializerOptions _form = new(AccountFile.Form) { PropertyNameCaseInsensitive = true };

    /// <summary>
    /// Read once, at first use, and keyed by file name without extension. Each language that
    /// reaches Talk or Choose needs its file, because looking up a missing key throws and ends the
    /// round.
    /// </summary>
    private static readonly Lazy<Dictionary<string, Lines>> _lines = new(static () => Directory.GetFiles(
        Path.Combine(ContentFolder.Find("server") ?? "", "gossip"), "*.json")
        .ToDictionary(
            static file => Path.GetFileNameWithoutExtension(file),
            static file => Json.Parse(File.ReadAllText(file)).Deserialize<Lines>(_form)!));

    private readonly AccountServer _server;
    private readonly AccountFile _file;
    private readonly ITimer _timer;

    /// <summary>When the next message of each room is due.</summary>
    private readonly Dictionary<string, DateTime> _next = [];
    /// <summary>
    /// Holds lines as they stand in the files, before map and tank are filled in, for all languages
    /// and rooms together.
    /// </summary>
    private readonly HashSet<string> _lately;

    public ChatSimulator(AccountServer server, AccountFile file)
    {
        (_server, _file) = (server, file);
        _lately = [.. file.ReadShared(LatelyKey).SelectMany(static document => JsonSerializer.Deserialize<List<string>>(document)!)];
        // Started last, since the callback relies on the fields set above.
        _timer = server.Time.CreateTimer(_ => Ring(), null, _tick, _tick);
    }

    public void Dispose() => _timer.Dispose();

    private void Ring()
    {
        // A tick that arrives while another round is still running is skipped instead of waiting.
        // The lock is tried last, so the other two reasons to return leave nothing locked.
        if (_server.Chat == null || _server.PlayersHere == 0 || !System.Threading.Monitor.TryEnter(_next))
            return;
        try
        {
            PostNotice();
            Talk(ChatRooms.World, _server.People.All, FindCommon(_server.LanguagesOf()), 1.5);
            foreach (var language in _server.LanguagesOf())
                Talk(
                    ChatRooms.OfLanguage(language),
                    [.. _server.People.All.Where(person => _lines.Value[language].Countries.Contains(person.Flag.Code))],
                    language, 2);
            foreach (var legion in _server.PlayersLegions)
                TalkAmong(
                    ChatRooms.OfClan(legion.Id),
                    [.. legion.Members.Select(static member => member.PublicId)],
                    5,
                    static lines => lines.Legion);
            // Two of these legions may fight each other; without DistinctBy their war room would
            // be visited twice in a round.
            foreach (var war in _server.PlayersLegions.Select(legion => _server.Legions.WarOf(legion.Id)).OfType<LegionWar>()
                .DistinctBy(static war => war.Id))
                TalkAmong(ChatRooms.OfWar($"{war.Id}"), [.. war.One.Fighters, .. war.Other.Fighters], 4, static lines => lines.War);
        }
        catch (Exception e)
        {
            // An error costs the remaining rooms of this round; the next tick starts afresh.
            Log.Error("Chat simulation failed", e);
        }
        finally
        {
            System.Threading.Monitor.Exit(_next);
        }
    }

    /// <summary>The players' common language, or the game's base language when they read several.</summary>
    private static string FindCommon(IEnumerable<string> languages) =>
        languages.ToList() is [var only] ? only : LocalizationData.DefaultBaseLanguage;

    private void TalkAmong(string room, IReadOnlyList<UniqueId> members, double minutes, Func<Lines, IReadOnlyList<string>> subject)
    {
        var language = FindCommon(_server.LanguagesOf(members));
        // Members for whom Find gives null drop out. If nobody remains, Talk returns at once.
        Talk(room, [.. members.Select(_server.People.Find).OfType<Person>()], language, minutes, subject(_lines.Value[language]));
    }

    /// <summary>Writes a message into a room when one is due, on average every <paramref name="minutes"/>.</summary>
    private void Talk(string room, IReadOnlyList<Person> people, string language, double minutes, IReadOnlyList<string>? subject = null)
    {
        var now = _server.Now;
        // A due time more than an hour ahead comes from a calendar that was turned back.
        if (people.Count == 0 || (_next.TryGetValue(room, out var due) && now < due && due - now < _hour))
            return;
        // The first player finds earlier messages, also from the time when the server was down.
        if (!_next.ContainsKey(room))
        {
            // With nothing stored this is the earliest DateTime, so the silence below is cut to a
            // full hour.
            var last = _file.ReadShared(TalkKey + room).Select(static document => JsonSerializer.Deserialize<DateTime>(document))
                .FirstOrDefault();
            // The last message may lie in the future when the calendar was turned back.
            var silence = TimeSpan.FromTicks(Math.Clamp((now - last).Ticks, 0, _hour.Ticks));
            // The number follows the silence: a full hour brings 7 messages, 30 minutes bring 3
            // (3.5 cut off), and less than about 8.6 minutes none. The largest distance is the
            // oldest message, so descending order posts them as time runs.
            foreach (var ago in Enumerable.Range(0, (int)(LinesBefore * (silence / _hour)))
                .Select(_ => Random.Shared.NextDouble() * silence).OrderDescending())
                PostMessage(room, people, language, now - ago, subject ?? []);
        }
        else
        {
            PostMessage(room, people, language, now, subject ?? []);
        }
        _file.SaveShared(
            [(TalkKey + room, JsonSerializer.SerializeToUtf8Bytes(now)), (LatelyKey, JsonSerializer.SerializeToUtf8Bytes(_lately))]);
        // The factor lies between 0.5 and 1.5, so an average of 2 minutes means 1 to 3. If posting
        // throws, this isn't reached and the room is tried again at the next tick.
        _next[room] = now + TimeSpan.FromMinutes(minutes * (0.5 + Random.Shared.NextDouble()));
    }

    private void PostMessage(string room, IReadOnlyList<Person> people, string language, DateTime time, IReadOnlyList<string> subject)
    {
        // Presence is judged at the message's own time, which matters for backdated ones. When
        // nobody was here, anyone may speak.
        var here = people.Where(person => person.IsHere(time)).ToList();
        var speaker = Pick(here.Count > 0 ? here : people);
        var legion = _server.Legions.Of(speaker.PublicId);
        // A new member hasn't talked there before he joined.
        if (legion?.Find(speaker.PublicId)?.Since > time && room == ChatRooms.OfClan(legion.Id))
            return;
        var user = _server.People.Describe(speaker, time);
        var text = Fill(Choose(speaker, language, time, subject), user, language);
        _server.Chat?.Tell(room, new()
        {
            timestamp = time, type = ChatMessageType.Normal, message = text, requestor = ChatAccounts.Write(user),
            clan = legion != null ? ChatAccounts.Describe(legion, _server) : null,
        });
    }

    /// <summary>Picks a line that wasn't used lately.</summary>
    private string Choose(Person speaker, string language, DateTime time, IReadOnlyList<string> subject)
    {
        var (lines, since) = (_lines.Value[language], time - _battleTalk);
        // The offset is in minutes: 22:30 with an offset of 60 becomes 23:30, which is night.
        var byHour = time.AddMinutes(_server.FindTimeZone(language)).Hour switch
        {
            >= 5 and < 11 => lines.Morning,
            < 17 and >= 11 => lines.Day,
            >= 17 and < 23 => lines.Evening,
            _ => lines.Night,
        };
        // One win in the span is enough for the winners' lines. Without a battle the hour's lines
        // enter the choice twice: 10 of them beside 5 on the subject make 20 chances in 25.
        var byBattle = speaker.BattlesBetween(since, time) == 0 ? byHour : speaker.WinsBetween(since, time) > 0 ? lines.Won : lines.Lost;
        List<string> fitting = [.. byHour, .. byBattle, .. subject];
        // When all fitting lines are used up, only these are forgotten. Otherwise nothing would be
        // left for Pick.
        if (fitting.TrueForAll(_lately.Contains))
            _lately.ExceptWith(fitting);
        var line = Pick([.. fitting.Where(line => !_lately.Contains(line))]);
        _lately.Add(line);
        return line;
    }

    /// <summary>
    /// Both replacements are worked out even when the line names neither map nor tank, so at least
    /// one map without an unlock level must exist.
    /// </summary>
    private string Fill(string line, UserProfile speaker, string language) => line
        .Replace(
            "{map}",
            ServerTexts.Get(Pick([.. _server.Data.Maps.Where(static map => map.UnlockedLevel == null)]).NameKey!.Id, language))
        .Replace("{tank}", ServerTexts.Get(_server.Data.Tanks[speaker.activeTankId].TitleKey!.Id, language));

    /// <summary>Posts the day's notice, once a day even if the server restarts.</summary>
    private void PostNotice()
    {
        var today = _server.Now.Date;
        // Only the same date stops the notice; with nothing stored the earliest DateTime never
        // matches.
        if (_file.ReadShared(NoticeKey).Select(static document => JsonSerializer.Deserialize<DateTime>(document)).FirstOrDefault() == today)
            return;
        // Saved before posting, and also on days without news, so a failure afterwards doesn't
        // bring the notice twice.
        _file.SaveShared([(NoticeKey, JsonSerializer.SerializeToUtf8Bytes(today))]);
        if (!_newsDays.TryGetValue(today.DayOfWeek, out var id))
            return;
        var text = ServerTexts.Get(id);
        _server.Chat?.Tell(ChatRooms.Notices, new()
        {
            type = ChatMessageType.Normal, message = text[LocalizationData.DefaultBaseLanguage],
            notification = new() { notificationType = NotificationType.Notification, messagesDict = text },
        });
    }

    /// <summary>
    /// The list must not be empty: Next(0) gives 0, and reading that index throws.
    /// </summary>
    private static T Pick<T>(IReadOnlyList<T> all) => all[Random.Shared.Next(all.Count)];

    /// <summary>Lines of one language. <c>Countries</c> are the flag codes of the countries where it is spoken.</summary>
    private sealed record Lines(
        List<string> Countries, List<string> Morning, List<string> Day, List<string> Evening, List<string> Night,
        List<string> Won, List<string> Lost, List<string> Legion, List<string> War);
}
