using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Nodes;
using Duskroll.Data;
using Duskroll.LocalServer.Accounts;
using Duskroll.LocalServer.Chat;
using Duskroll.LocalServer.Rooms;
using Duskroll.Social.Chat;
using Microsoft.Data.Sqlite;
using static Duskroll.Social.Chat.ChatController.ChatMessageObject;
using Metadata = Duskroll.Players.Records.Clans.Metadata;
using Work = System.Threading.Tasks.Task;

namespace Duskroll.Tests.Accounts;

/// <summary>A server with players who check after each start that their accounts are as the server last confirmed them. The caller stops or
/// kills it and damages its files.</summary>
internal sealed class Ordeal : IDisposable
{
    public const int Players = 6;

    private const string Service = "google";
    private const string LegionMark = ", of ";

    private readonly DateTime _start = DateTime.UtcNow;
    private readonly string _folder;
    private readonly Memory _memory;
    private readonly AccountServer _server;
    private readonly Metadata _badge;

    /// <summary>State of each player in the database before this server started and moved the accounts to the current day.</summary>
    private readonly List<string?> _found;
    private bool _isCopied;

    public Ordeal(GameData data, TimeProvider time, string folder, Memory memory)
    {
        (_memory, _folder) = (memory, folder);
        var path = Path.Combine(folder, AccountServer.FileName);
        using (var file = new AccountFile(path))
        {
            _found = [.. Enumerable.Range(0, Players)
                .Select(player => file.Read(IdOf(player)) is { } document ? Describe(AccountFile.Unpack(document)) : null)];
        }
        _server = new AccountServer(data, time, path);
        _server.Chat = new ChatServer(_server.ChatAccounts, time, folder);
        Outage.End(_server, folder).GetAwaiter().GetResult();
        new RoomHost(folder, time).Dispose();
        _badge = new()
        {
            icon = new() { background = data.ClanBadgeBackgrounds[0].UniqueId, pattern = data.ClanBadgePatterns[0].UniqueId },
            minimumRank = data.Ranks[0].UniqueId,
        };
    }

    /// <summary>True when the former server was killed while it worked.</summary>
    public bool IsCutOff { get; init; }

    /// <summary>True when a change failed because the disk was full.</summary>
    public bool LacksRoom { get; private set; }

    /// <summary>Descriptions of everything that was lost or doesn't work any more.</summary>
    public List<string> Check()
    {
        var faults = new List<string>();
        for (var player = 0; player < Players; player++)
        {
            if (Check(player) is { } fault)
                faults.Add($"Player {player} {fault}");
        }
        _memory.Note(Memory.Event.Started);
        _server.Legions.CatchUp();
        var (legions, now) = (_server.Legions.Ranked(), _server.Now);
        var fighting = legions.Count(legion => _server.Legions.WarOf(legion.Id) != null);
        if (legions.Count < 30 || (fighting < 20 && now.DayOfWeek != DayOfWeek.Monday))
            faults.Add($"Of {legions.Count} legions {fighting} are at war on {now:ddd}");
        if (legions.SelectMany(static legion => legion.Members).CountBy(static member => member.PublicId).Any(static own => own.Value > 1))
            faults.Add("Somebody is in two legions");
        if (_server.Standings.OfAllTime(0, int.MaxValue).Count != _server.People.All.Count + Players)
            faults.Add("The ranking lacks somebody");
        return faults;
    }

    /// <summary>All players make their changes in parallel, each in order.</summary>
    public Work Play(int seed, int turns) => Work.WhenAll(Enumerable.Range(0, Players).Select(player => Work.Run(async () =>
    {
        var random = new Random(seed + player);
        for (var turn = 0; turn < turns; turn++)
            await Do(player, random);
    })));

    /// <summary>Shuts the server down regularly.</summary>
    public void End()
    {
        Outage.Begin(_server, _folder);
        _server.Dispose();
        _memory.Note(Memory.Event.Ended);
    }

    public void Dispose() => _server.Dispose();

    private static UniqueId IdOf(int player) => UniqueId.GenerateName(UniqueId.NamespaceOID, $"player {player}");

    /// <summary>The player's state as it will be stored, with the promises that the server records at the end of each change.</summary>
    private static string Describe(Player player)
    {
        player.Promises.Record();
        return $"{Describe(player.Account)}{LegionMark}{player.Legion?.Name}";
    }

    /// <summary>Each part of an account by name with a short hash, since some are very long.</summary>
    private static string Describe(Account account)
    {
        var parts = JsonNode.Parse(AccountFile.Pack(account))!.AsObject();
        return string.Join(' ', parts.Where(static part => part.Key != nameof(Account.User)).Concat(parts[nameof(Account.User)]!.AsObject())
            .Where(static part => part.Value != null)
            .Select(static part =>
                $"{part.Key}:{Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(part.Value!.ToJsonString())), 0, 4)}"));
    }

    private string? Check(int player)
    {
        var (turn, things, link) = _server.Use(
            IdOf(player), static own => (own.User.distanceDriven, Describe(own), own.Account.SignIns.GetValueOrDefault(Service)))
            .AsTask().GetAwaiter().GetResult();
        var legion = things.Split(LegionMark)[1];
        var (first, last, known) = (_memory.FirstTurn(player), _memory.LastTurn(player), _memory.ThingsAt(player, turn));
        _memory.Note(player, turn, things);
        if (turn < first || turn > last + 1)
            return $"is at turn {turn}, and was at {first} to {last}";
        if (known.Count > 0)
        {
            var states = (_memory.IsDamaged ? known : known.TakeLast(1)).Select(static state => state.Split(LegionMark)).ToList();
            if (_found[player] is { } found && !states.Exists(state => state[0] == found))
            {
                var others = found.Split(' ').Except(states[^1][0].Split(' ')).Select(static part => part.Split(':')[0]).ToList();
                // The former server may have been killed right after its start had moved the account to a later day, before it reported
                // that.
                if (!IsCutOff || !others.Contains(nameof(Account.LastSeen)))
                    return $"has another {string.Join(", ", others)}";
            }
            if (!states.Exists(state => IsSame(legion, state[1], player, turn)))
                return $"is in the legion \"{legion}\" in place of \"{states[^1][1]}\"";
        }
        return link != null && _server.SignIns.Find(Service, link)?.id != IdOf(player) ? $"isn't found by {link}" : null;
    }

    /// <summary>Legions are stored separately. After damage they may be older or newer than the accounts, and after a kill half of a turn
    /// may be stored.</summary>
    private bool IsSame(string legion, string known, int player, int turn) =>
        legion == known || (IsCutOff && (legion == "" || legion == $"Column {player} {turn + 1}"))
        || (_memory.IsDamaged && (legion == "" || legion.StartsWith($"Column {player} ", StringComparison.Ordinal)));

    private async Work Do(int player, Random random)
    {
        var (id, turn) = (IdOf(player), _memory.LastTurn(player) + 1);
        try
        {
            var things = await _server.Use(id, own =>
            {
                Do(own, random.Next(12), player, turn);
                own.User.distanceDriven = turn;
                return Describe(own);
            });
            _memory.Note(player, turn, things);
        }
        catch (Exception e) when (e is Refusal or IOException or SqliteException)
        {
            // The change was rolled back.
            LacksRoom |= e is not Refusal;
        }
        if (!_isCopied && File.GetLastWriteTimeUtc(Path.Combine(_folder, $"{AccountServer.FileName}.last")) > _start)
        {
            _isCopied = true;
            _memory.Note(Memory.Event.Copied);
        }
    }

    private void Do(Player player, int what, int number, int turn)
    {
        switch (what)
        {
            case 0:
                player.AddTank(player.Data.Tanks[turn % player.Data.Tanks.Count].UniqueId);
                break;
            case 1:
                player.User.name = $"Turn {turn}";
                break;
            case 2 when player.Legion is { } legion:
                _server.Legions.Leave(player, legion.Id);
                break;
            case 2:
                player.User.levelId = player.Data.PlayerLevels[^1].UniqueId;
                _server.Legions.Found(player, $"Column {number} {turn}", 2, _badge);
                break;
            case 3 when player.Account.SignIns.TryGetValue(Service, out var link):
                player.Unlink(Service, link, _server.Proofs.Sign(new(Service, link, "")));
                break;
            case 3:
                player.Link(Service, $"{number} {turn}", _server.Proofs.Sign(new(Service, $"{number} {turn}", "")), default);
                break;
            case 4:
                // Every other turn, one long text makes the account almost as large as allowed.
                player.Account.SentLetters = [new string('x', turn % 2 * 900_000)];
                break;
            case 5 when player.Legion is { } legion:
                _server.Parties.Leave(player.User.id);
                _server.Parties.Create(player, legion, player.Data.Modes[0], default);
                break;
            case 6:
                _server.Chat!.Tell(ChatRooms.World, new() { type = ChatMessageType.Normal, message = $"Turn {turn}" });
                break;
            case 7:
                player.AddBattle();
                break;
            case 8:
                player.AddCards(player.Data.Cards[turn % player.Data.Cards.Count].UniqueId, 1);
                break;
            case 9:
                player.User.hardCurrency++;
                break;
            default:
                player.User.softCurrency += turn;
                break;
        }
    }
}
