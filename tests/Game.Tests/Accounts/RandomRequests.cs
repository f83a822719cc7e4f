/*
 * Builds random request bodies from the signatures of the route handlers, so a new route is
 * covered without a change here. Reflection collects the routes once; Ask picks one, has Make fill
 * in a value for each parameter by its type, and hands the body to the client. Make calls itself
 * for the contents of lists, maps and records. Every choice is drawn from the RandomSource passed
 * in, so an added or removed draw shifts all requests that follow.
 */
using System.Collections;
using System.Reflection;
using System.Text.Json.Nodes;
using Duskroll.Data;
using Duskroll.LocalServer.Accounts;

namespace Duskroll.Tests.Accounts;

/// <summary>Sends random requests to all routes of an account server.</summary>
internal sealed class RandomRequests(GameData data, Client client, RandomSource chance, IEnumerable<UniqueId> people)
{
    /// <summary>
    /// Ends the recursion for types that contain themselves. Simple values are still made at this
    /// depth, but lists, maps and records become an empty object.
    /// </summary>
    private const int Deepest = 4;

    /// <summary>
    /// A method with several route attributes is listed once for each of them.
    /// </summary>
    private static readonly (string Name, ParameterInfo[] Parameters)[] _routes =
    [
        .. from type in typeof(RouteTable).Assembly.GetTypes()
           from method in type.GetMethods(BindingFlags.Static | BindingFlags.Public)
           from route in method.GetCustomAttributes<RouteAttribute>()
           select (route.Name, method.GetParameters()),
    ];

    private static readonly string[] _texts =
    [
        "all", "base", "extra", "free", "gold", "ad", "ticket", "claim", "pack", "tank", "upgrade", "Free", "Hard",
        "Soft", "Unknown", "freeIap", "hardDouble", "1", "10",
    ];

    private static readonly string[] _wrongTexts = ["", "-", "2147483648", "iron:1:99999999", new('x', 50_000)];

    private static readonly JsonNode?[] _wrongNumbers = [int.MinValue, int.MaxValue, 1e300, "seven"];

    /// <summary>
    /// Ids of people and of many kinds of content are mixed, so a route often gets an existing id
    /// of the wrong kind even when WrongOneOf is 0.
    /// </summary>
    private readonly UniqueId[] _ids =
    [
        .. people, data.Modes[0].UniqueId, .. data.Packs.Select(pack => pack.UniqueId), .. data.Tanks.Take(4).Select(tank => tank.UniqueId),
        .. data.Cards.Take(4).Select(card => card.UniqueId), .. data.Ammo.Take(4).Select(ammo => ammo.UniqueId),
        .. data.Tournaments.Select(cup => cup.UniqueId),
        .. data.AdsPlacements.Select(place => place.UniqueId), .. data.Missions.Select(mission => mission.UniqueId),
    ];

    /// <summary>One in this many arguments is of the wrong type or size; 0 for none.</summary>
    public int WrongOneOf { get; init; }

    /// <summary>
    /// Lets a caller go through all routes, as Ask takes an index from 0 to one below this.
    /// </summary>
    public static int Routes => _routes.Length;

    /// <summary>Sends a request and returns its answer. Advances the clock while the rate limit delays it.</summary>
    public (string Route, string Answer) Ask(ManualTime time, int? route = null)
    {
        var (name, parameters) = _routes[route ?? chance.Range(0, _routes.Length)];
        var body = new JsonObject();
        // The player, client and server aren't data of the request, so they stay out of the body.
        foreach (var parameter in parameters.Where(
            parameter => parameter.ParameterType != typeof(Player) && parameter.ParameterType != typeof(Client)
                && parameter.ParameterType != typeof(AccountServer)))
            body[parameter.Name!] = Make(parameter.ParameterType, 0);
        var answer = client.Handle(name, body).AsTask();
        // Waits up to a millisecond of real time, then moves the manual clock. Without that, a
        // request delayed on this clock would never finish.
        while (!((IAsyncResult)answer).AsyncWaitHandle.WaitOne(1))
            time.Advance(0.1);
        // GetResult rethrows what the handler threw, unwrapped, so the caller sees the failure
        // itself.
        return (name, Json.Text(answer.GetAwaiter().GetResult()));
    }

    private T Draw<T>(T[] choice) => choice[chance.Range(0, choice.Length)];

    private JsonNode? Make(Type type, int depth)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        // Drawn anew for each nested value. With WrongOneOf at 30, one value in 30 is wrong, and a
        // third of those, one in 90, are null.
        var isWrong = WrongOneOf > 0 && chance.Range(0, WrongOneOf) == 0;
        if (isWrong && chance.Range(0, 3) == 0)
            return null;
        if (type == typeof(UniqueId))
            return isWrong ? "nobody" : Draw(_ids).ToString();
        if (type == typeof(string))
            return isWrong ? Draw(_wrongTexts) : Draw(_texts);
        if (type == typeof(bool))
            return chance.Range(0, 2) == 0;
        // A JsonNode can have only one parent, so the shared wrong numbers are cloned. The others
        // run from -2 to 8, as the upper bound is exclusive.
        if (type.IsPrimitive)
            return isWrong ? Draw(_wrongNumbers)!.DeepClone() : chance.Range(-2, 9);
        if (type == typeof(DateTime))
            return isWrong ? "9999-12-31T23:59:59Z" : "0001-01-01T00:00:00Z";
        // A bare JsonObject tells nothing about its fields, so its shape is given here: the
        // client's own id and a random battle result.
        if (type == typeof(JsonObject))
            return new JsonObject
            {
                ["playerId"] = isWrong ? null : client.AccountId.ToString(), ["results"] = Make(typeof(BattleResult), depth + 1),
            };
        if (depth == Deepest)
            return new JsonObject();
        if (type.IsAssignableTo(typeof(IDictionary)))
        {
            var map = new JsonObject();
            // Makes up to two entries. A null key becomes "none", and a repeated key overwrites
            // the earlier entry instead of throwing.
            for (var i = chance.Range(0, 3); i > 0; i--)
                map[Make(type.GetGenericArguments()[0], depth)?.ToString() ?? "none"] = Make(type.GetGenericArguments()[1], depth + 1);
            return map;
        }
        if (type.IsAssignableTo(typeof(IList)))
            return new JsonArray([.. Enumerable.Range(0, chance.Range(0, 4)).Select(_ => Make(type.GetGenericArguments()[0], depth + 1))]);
        var record = new JsonObject();
        foreach (var field in type.GetFields(BindingFlags.Instance | BindingFlags.Public))
            record[field.Name] = Make(field.FieldType, depth + 1);
        return record;
    }
}
