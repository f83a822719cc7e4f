using System.Collections;
using System.Reflection;
using System.Text.Json.Nodes;
using Duskroll.Battle.Net;
using Duskroll.LocalServer.Accounts;
using Duskroll.Players.Records;

namespace Duskroll.Tests.Accounts;

/// What somebody can ask who has changed his game.
public sealed class ChangedClientTests : AccountServerTest
{
    private static readonly JsonNode?[] _numbers = [int.MinValue, -1, 0, 1, 2, int.MaxValue, 1e300, "seven"];
    private static readonly JsonNode?[] _texts = ["", "-", "all", "extra", "hardDouble", "1", "2147483648", new string('x', 5000), 7];

    /// Each route with something wrong in each place: it is refused, or does no harm.
    [Fact]
    public void NothingThatIsAskedMakesTheServerFail()
    {
        using var server = new AccountServer(Data, Time, Path.Combine(Folder, "asked.db"), rooms: _ => new ScriptedRooms { IsThere = false });
        LeaveContext();
        var (client, _) = SilentClient.Enter(server);
        server.Use(client.AccountId, player =>
        {
            Veteran.Become(player);
            return (player.User.hardCurrency, player.User.softCurrency) = (1 << 28, 1 << 28);
        }).AsTask().GetAwaiter().GetResult();
        var ids = (UniqueId[])[.. Data.Packs.Take(3).Select(pack => pack.UniqueId), Data.Modes[0].UniqueId, Data.Tanks[0].UniqueId, Data.Cards[0].UniqueId, Data.Ammo[0].UniqueId, Data.Tournaments[0].UniqueId];
        var chance = new RandomSource(11);
        var failed = new SortedSet<string>();
        var methods = typeof(RouteTable).Assembly.GetTypes().SelectMany(type => type.GetMethods(BindingFlags.Static | BindingFlags.Public))
            .SelectMany(method => method.GetCustomAttributes<RouteAttribute>().Select(route => (route.Name, method.GetParameters())));
        foreach (var (route, parameters) in methods)
        {
            for (var turn = 0; turn < 100; turn++)
            {
                var body = new JsonObject();
                foreach (var parameter in parameters.Where(parameter => parameter.ParameterType != typeof(Player) && parameter.ParameterType != typeof(Client) && parameter.ParameterType != typeof(AccountServer)))
                    body[parameter.Name!] = Draw(parameter.ParameterType, depth: 0);
                try
                {
                    var answer = client.Handle(route, body).AsTask();
                    while (!answer.IsCompleted)
                    {
                        Time.Advance(0.1);
                        System.Threading.Thread.Yield();
                    }
                    answer.GetAwaiter().GetResult();
                }
                catch (Exception e)
                {
                    failed.Add($"{route}: {e.GetType().Name} at {e.StackTrace?.Split('\n').FirstOrDefault(line => line.Contains("Duskroll", StringComparison.Ordinal))?.Trim()}");
                }
            }
        }
        Assert.True(failed.Count == 0, string.Join('\n', failed));

        JsonNode? Draw(Type type, int depth)
        {
            type = Nullable.GetUnderlyingType(type) ?? type;
            if (chance.Range(0, 10) == 0)
                return null;
            if (type == typeof(UniqueId))
                return chance.Range(0, 6) == 0 ? "nobody" : ids[chance.Range(0, ids.Length)].ToString();
            if (type == typeof(string))
                return _texts[chance.Range(0, _texts.Length)]!.DeepClone();
            if (type == typeof(bool))
                return chance.Range(0, 2) == 0;
            if (type.IsPrimitive)
                return _numbers[chance.Range(0, _numbers.Length)]!.DeepClone();
            if (type == typeof(DateTime))
                return chance.Range(0, 2) == 0 ? "0001-01-01T00:00:00Z" : "9999-12-31T23:59:59Z";
            if (depth > 4)
                return new JsonObject();
            if (type == typeof(JsonObject))
                return new JsonObject { ["playerId"] = chance.Range(0, 3) == 0 ? null : client.AccountId.ToString(), ["results"] = Draw(typeof(BattleResult), depth + 1) };
            if (type.IsAssignableTo(typeof(IDictionary)))
            {
                var map = new JsonObject();
                for (var i = chance.Range(0, 3); i > 0; i--)
                    map[Draw(type.GetGenericArguments()[0], depth)?.ToString() ?? "none"] = Draw(type.GetGenericArguments()[1], depth + 1);
                return map;
            }
            if (type.IsAssignableTo(typeof(IList)))
                return new JsonArray([.. Enumerable.Range(0, chance.Range(0, 4)).Select(_ => Draw(type.GetGenericArguments()[0], depth + 1))]);
            var record = new JsonObject();
            foreach (var field in type.GetFields(BindingFlags.Instance | BindingFlags.Public))
                record[field.Name] = Draw(field.FieldType, depth + 1);
            return record;
        }
    }

    /// Nothing is kept because a game says so, but a little that only it can know.
    [Fact]
    public void AnAccountGrowsOnlyByWhatHappensToIt()
    {
        SignIn();
        var before = Size();
        var filler = new string('x', 100_000);
        for (var i = 0; i < 30; i++)
        {
            Time.Offset += TimeSpan.FromMinutes(2);
            Profile.PacksStates = Enumerable.Range(0, 1000).ToDictionary(_ => UniqueId.Generate(), static _ => new UserProfile.AdState { cycleCount = 7 });
            Settle();
            Profile.ActivityLogs = new() { activityLogs = new() { ["hardDouble"] = [new() { startAt = $"{i}{filler}" }], [$"{i}"] = [new()] } };
            Result(Client.SyncActivityLogs(null));
            var result = new MatchEndUserInfo { UserId = Profile.Id, Kills = i }.CreatePlayerJson();
            result["more"] = filler;
            Result(Client.OfflineMatchEnd(result));
        }
        Assert.InRange(Size() - before, 0, 20_000);

        // And whatever else comes to mind.
        Assert.Throws<Refusal>(() => Change(player => player.Letters.Add(new() { body = new string('x', 2_000_000) })));

        int Size()
        {
            var size = 0;
            Change(player => size = AccountFile.Pack(player.Account).Length);
            return size;
        }
    }
}
