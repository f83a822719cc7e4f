/*
 * Finds the request handlers by reflection and calls them. When the table is first used, it scans
 * the assembly for public static methods carrying the attribute and wraps each in a Route, which
 * prepares one argument reader per parameter. A request is then looked up by name with Find, and
 * Answer runs the readers, invokes the method and turns its result into JSON. Nothing in the table
 * changes after that.
 */
using System.Collections;
using System.Reflection;
using System.Text.Json.Nodes;

namespace Duskroll.LocalServer.Accounts;

/// <summary>All routes: every method with a <see cref="RouteAttribute"/>, wherever it is.</summary>
public static class RouteTable
{
    /// <summary>
    /// Two handlers with the same route name make ToDictionary throw, which breaks the whole table
    /// and not just that route. A handler that isn't public and static is passed over silently.
    /// </summary>
    private static readonly Dictionary<string, Route> _routes = (
        from type in typeof(RouteTable).Assembly.GetTypes()
        from method in type.GetMethods(BindingFlags.Static | BindingFlags.Public | BindingFlags.DeclaredOnly)
        from route in method.GetCustomAttributes<RouteAttribute>()
        select (route.Name, Route: new Route(method))).ToDictionary(found => found.Name, found => found.Route);

    [ForTests]
    public static IEnumerable<string> Names => _routes.Keys;

    internal static Route? Find(string name) => _routes.GetValueOrDefault(name);

    internal sealed class Route
    {
        private readonly MethodInvoker _invoker;
        private readonly Func<Client, Player?, JsonObject, object?>[] _arguments;

        public Route(MethodInfo method)
        {
            _invoker = MethodInvoker.Create(method);
            var parameters = method.GetParameters();
            _arguments = [.. parameters.Select(ArgumentOf)];
            // Answer hands on a null player without complaint, so the caller has to look here
            // first.
            NeedsPlayer = parameters.Any(parameter => parameter.ParameterType == typeof(Player));
        }

        public bool NeedsPlayer { get; }

        public JsonObject Answer(Client client, Player? player, JsonObject body)
        {
            var values = new object?[_arguments.Length];
            for (var i = 0; i < values.Length; i++)
                values[i] = _arguments[i](client, player, body);
            // A handler that returns nothing, or something that isn't a JSON object, such as a
            // list, answers with an empty object.
            return Json.Write(_invoker.Invoke(null, values)) as JsonObject ?? [];
        }

        private static Func<Client, Player?, JsonObject, object?> ArgumentOf(ParameterInfo parameter)
        {
            var (name, type) = (parameter.Name!, parameter.ParameterType);
            if (type == typeof(Player))
                return static (_, player, _) => player;
            if (type == typeof(Client))
                return static (client, _, _) => client;
            if (type == typeof(AccountServer))
                return static (client, _, _) => client.Server;
            var isOptional = parameter.HasDefaultValue
                || new NullabilityInfoContext().Create(parameter).WriteState == NullabilityState.Nullable;
            var usual = parameter.HasDefaultValue ? parameter.DefaultValue : null;
            // In UpdatePartyMap, a request without mapId gets the parameter's default, but one
            // without modeId is refused. An explicit JSON null counts as missing.
            return (_, _, body) => Read(body[name], type) ?? (isOptional ? usual : throw new Refusal($"The request lacks {name}"));
        }

        /// <summary>Whether lists and maps contain no null, except where their type allows it.</summary>
        private static bool IsWhole(object? value) => value switch
        {
            null => false,
            IDictionary map => map.Values.Cast<object?>().All(IsWhole),
            IList list when Nullable.GetUnderlyingType(
                list.GetType().GetGenericArguments().FirstOrDefault() ?? typeof(object)) == null => list.Cast<object?>().All(IsWhole),
            _ => true,
        };

        private static object? Read(JsonNode? value, Type type)
        {
            try
            {
                var read = value == null ? null : Json.Strategy.DeserializeObject(value, type);
                return read == null || IsWhole(read) ? read : throw new Refusal("Something in the request is nothing");
            }
            catch (InvalidCastException e)
            {
                // A value of the wrong kind thus ends the request as a refusal, with code 400.
                throw new Refusal(e.Message);
            }
        }
    }
}
