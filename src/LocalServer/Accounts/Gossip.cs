/*
 * Has the server's people chat in the world, English, legion and war rooms while a player is here,
 * and posts a notice at most once a day. Each timer tick runs Ring, which calls Talk for each
 * room. Talk decides whether the room is due, then Say picks a speaker, lets Choose find a line
 * and Fill complete it, and sends it. Ring holds the monitor of _next throughout; it guards both
 * _next and _lately, so the methods that use them must be reached through Ring. Times and used
 * lines are kept in the account file, so that a restart continues the talk.
 */
using System.Text.Json;
using System.Threading;
using Duskroll.Core;
using Duskroll.Data;
using Duskroll.LocalServer.Accounts.Legions;
using Duskroll.LocalServer.Accounts.People;
using Duskroll.Players.Records;
using Duskroll.Social.Chat;
using static Duskroll.Social.Chat.ChatController;
using static Duskroll.Social.Chat.ChatController.ChatMessageObject;

namespace Duskroll.LocalServer.Accounts;

/// Has the people of this server say something in the chat now and then, where a player can hear it. They speak of the hour or
/// of their last battle, and answer nobody.
internal sealed class Gossip : IDisposable
{
    private const string NoticeKey = "notice";
    private const string TalkKey = "talk ";
    private const string LatelyKey = "said lately";

    /// So much was said before somebody came.
    private const int LinesBefore = 7;

    private static readonly TimeSpan _tick = TimeSpan.FromSeconds(30);
    private static readonly TimeSpan _hour = TimeSpan.FromHours(1);
    private static readonly TimeSpan _battleTalk = TimeSpan.FromMinutes(20);

    /// <summary>
    /// Read at first use, within a tick, where Ring logs a failure. Lazy keeps the result or the
    /// exception, so a changed file counts only after a restart.
    /// </summary>
    private static readonly Lazy<Lines> _lines = new(static () =>
        Json.Parse(File.ReadAllText(Path.Combine(ContentFolder.Find("server") ?? "", "gossip.json"))).Deserialize<Lines>(new JsonSerializerOptions(AccountFile.Form) { PropertyNameCaseInsensitive = true })!);

    private readonly AccountServer _server;
    private readonly AccountFile _file;
    private readonly ITimer _timer;

    /// When somebody says the next thing in a room.
    private readonly Dictionary<string, DateTime> _next = [];
    /// <summary>
    /// Shared by all rooms: a line said in one isn't repeated in another until Choose releases it.
    /// </summary>
    private readonly HashSet<string> _lately;

    public Gossip(AccountServer server, AccountFile file)
    {
        (_server, _file) = (server, file);
        _lately = [.. file.ReadKept(LatelyKey).SelectMany(static document => JsonSerializer.Deserialize<List<string>>(document)!)];
        _timer = server.Time.CreateTimer(_ => Ring(), null, _tick, _tick);
    }

    public void Dispose() => _timer.Dispose();

    private void Ring()
    {
        // TryEnter doesn't wait, so a tick that meets one still running is skipped instead of
        // piling up behind it.
        if (_server.Chat == null || _server.PlayersHere == 0 || !System.Threading.Monitor.TryEnter(_next))
            return;
        try
        {
            TellNews();
            var everybody = _server.People.All;
            Talk(ChatRooms.World, everybody, 1.5);
            Talk(ChatRooms.OfLanguage("en"), everybody, 2);
            foreach (var legion in _server.PlayersLegions)
                Talk(ChatRooms.OfClan(legion.Id), Find(legion.Members.Select(static member => member.PublicId)), 5, _lines.Value.Legion);
            // A war between two of these legions turns up once for each; DistinctBy leaves one.
            foreach (var war in _server.PlayersLegions.Select(legion => _server.Legions.WarOf(legion.Id)).OfType<LegionWar>().DistinctBy(static war => war.Id))
                Talk(ChatRooms.OfWar($"{war.Id}"), Find(war.One.Fighters.Concat(war.Other.Fighters)), 4, _lines.Value.War);
        }
        catch (Exception e)
        {
            Log.Error("Nobody speaks in the chat", e);
        }
        finally
        {
            System.Threading.Monitor.Exit(_next);
        }
    }

    /// <summary>
    /// OfType drops the ids for which the lookup gives null. The list may end up empty, and Talk
    /// then returns at once.
    /// </summary>
    private List<Person> Find(IEnumerable<UniqueId> players) => [.. players.Select(_server.People.Find).OfType<Person>()];

    /// The room may have a subject of its own.
    private void Talk(string room, IReadOnlyList<Person> people, double minutes, IReadOnlyList<string>? subject = null)
    {
        var now = _server.Now;
        if (people.Count == 0 || (_next.TryGetValue(room, out var due) && now < due))
            return;
        // Who comes first finds that others were here before him, also while the server wasn't.
        if (!_next.ContainsKey(room))
        {
            // Without a kept time this is DateTime.MinValue, and the silence below is capped at an
            // hour.
            var last = _file.ReadKept(TalkKey + room).Select(static document => JsonSerializer.Deserialize<DateTime>(document)).FirstOrDefault();
            var silence = now - last < _hour ? now - last : _hour;
            // The number of lines grows with the silence: 30 minutes give 7 * 0.5, cut to 3, and 8
            // minutes give none. The greatest age comes first, so the lines are sent in order of
            // time.
            foreach (var ago in Enumerable.Range(0, (int)(LinesBefore * (silence / _hour))).Select(_ => Random.Shared.NextDouble() * silence).OrderDescending())
                Say(room, people, now - ago, subject ?? []);
        }
        else
        {
            Say(room, people, now, subject ?? []);
        }
        _file.Keep([(TalkKey + room, JsonSerializer.SerializeToUtf8Bytes(now)), (LatelyKey, JsonSerializer.SerializeToUtf8Bytes(_lately))]);
        // The factor lies between 0.5 and 1.5: with 1.5 minutes the next line is due after 45 to
        // 135 seconds, and is said at the first tick from then on.
        _next[room] = now + TimeSpan.FromMinutes(minutes * (0.5 + Random.Shared.NextDouble()));
    }

    private void Say(string room, IReadOnlyList<Person> people, DateTime time, IReadOnlyList<string> subject)
    {
        var here = people.Where(person => person.IsHere(time)).ToList();
        // If nobody is here at that time, anybody in the list speaks, so a due room isn't left
        // silent.
        var speaker = Pick(here.Count > 0 ? here : people);
        var user = _server.People.Describe(speaker, time);
        var text = Fill(Choose(speaker, time, subject), user);
        _server.Chat?.Tell(room, new() { timestamp = time, type = ChatMessageType.Normal, message = text, requestor = ChatAccounts.Write(user), clan = _server.Legions.Of(speaker.PublicId) is { } legion ? ChatAccounts.Describe(legion, _server) : null });
    }

    /// What nobody has said lately.
    private string Choose(Person speaker, DateTime time, IReadOnlyList<string> subject)
    {
        var (lines, since) = (_lines.Value, time - _battleTalk);
        var byHour = time.Hour switch { >= 5 and < 11 => lines.Morning, < 17 and >= 11 => lines.Day, >= 17 and < 23 => lines.Evening, _ => lines.Night };
        // One win in the last 20 minutes is enough for the lines of winners, whatever else was
        // lost. Without a battle the lines of the hour are listed twice, which doubles their
        // chance against the subject's.
        var byBattle = speaker.BattlesBetween(since, time) == 0 ? byHour : speaker.WinsBetween(since, time) > 0 ? lines.Won : lines.Lost;
        List<string> fitting = [.. byHour, .. byBattle, .. subject];
        // Releases just the lines that fit now, so that the choice below isn't empty; those of
        // other hours and rooms stay used.
        if (fitting.TrueForAll(_lately.Contains))
            _lately.ExceptWith(fitting);
        var line = Pick([.. fitting.Where(line => !_lately.Contains(line))]);
        _lately.Add(line);
        return line;
    }

    /// <summary>
    /// Both values are looked up even if the line has no placeholder, so each speaker's active tank
    /// must be in the data, and at least one map must have no UnlockedLevel.
    /// </summary>
    private string Fill(string line, UserProfile speaker) => line
        .Replace("{map}", ((DataRecord)Pick([.. _server.Data.Maps.Where(static map => map.UnlockedLevel == null)])).Name)
        .Replace("{tank}", _server.Data.Tanks[speaker.activeTankId].Name);

    /// Once a day, also when the server is started again.
    private void TellNews()
    {
        var today = _server.Now.Date;
        if (_file.ReadKept(NoticeKey).Select(static document => JsonSerializer.Deserialize<DateTime>(document)).FirstOrDefault() == today)
            return;
        // Kept before the notice is sent, and also on weekdays without one: a failure afterwards
        // doesn't repeat it at the next tick.
        _file.Keep([(NoticeKey, JsonSerializer.SerializeToUtf8Bytes(today))]);
        if (_lines.Value.Notices.TryGetValue(today.DayOfWeek, out var text))
            _server.Chat?.Tell(ChatRooms.Notices, new() { type = ChatMessageType.Normal, message = text, notification = new() { notificationType = NotificationType.Notification } });
    }

    /// <summary>
    /// The list must not be empty, or the index is out of range.
    /// </summary>
    private static T Pick<T>(IReadOnlyList<T> all) => all[Random.Shared.Next(all.Count)];

    private sealed record Lines(
        List<string> Morning, List<string> Day, List<string> Evening, List<string> Night, List<string> Won, List<string> Lost, List<string> Legion, List<string> War, Dictionary<DayOfWeek, string> Notices);
}
