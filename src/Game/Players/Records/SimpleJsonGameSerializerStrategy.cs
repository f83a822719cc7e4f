/*
 * Teaches the JSON layer the game's id, time span and override types. A module initializer
 * registers the one instance as Json.Strategy, so callers need no setup step. Reading and writing
 * try these types first and pass everything else to the base class.
 */
using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Runtime.CompilerServices;
using System.Text.Json;
using System.Text.Json.Nodes;
using Duskroll.Data;

namespace Duskroll.Players.Records;

/// <summary>JSON conversion of the game's own types: ids become strings, and overrides of game data are kept as raw JSON.</summary>
public sealed class SimpleJsonGameSerializerStrategy : JsonStrategy
{
    private static readonly SimpleJsonGameSerializerStrategy _instance = new();

    [ModuleInitializer]
    [SuppressMessage("Usage", "CA2255", Justification = "Every part of the program that loads the game's records reads them this way.")]
    internal static void Install() => Json.Strategy = _instance;

    protected override bool TryDeserializeKnownTypes(JsonNode? value, Type type, out object? result)
    {
        result = null;
        if (value?.GetValueKind() == JsonValueKind.String)
        {
            // An unreadable time span throws, unlike an unreadable id.
            var text = value.GetValue<string>();
            // An invalid id becomes empty. For an optional id, an empty string means null.
            if (type == typeof(UniqueId) || (type == typeof(UniqueId?) && text != ""))
                result = UniqueId.TryParse(text, out var id) ? id : UniqueId.Empty;
            else if (type == typeof(UniqueId?))
                return true;
            else if (type == typeof(TimeSpan))
                result = TimeSpan.TryParse(text, CultureInfo.InvariantCulture, out var time) ? time : throw Misfit(value, type);
        }
        else if (type == typeof(SimpleJsonOverride) && value is JsonObject)
        {
            // Keeps the object as text; writing parses that text back into a node.
            result = new SimpleJsonOverride(Json.Text(value));
        }
        // A null result means that no case above matched. The empty optional id has to return
        // earlier, because its null is the real answer.
        return result != null || base.TryDeserializeKnownTypes(value, type, out result);
    }

    protected override bool TrySerializeKnownTypes(object value, out JsonNode? result)
    {
        // The "c" format does not depend on culture and can be read back above: 90 minutes becomes
        // 01:30:00.
        result = value switch
        {
            UniqueId id => id.ToString(),
            TimeSpan time => time.ToString("c", CultureInfo.InvariantCulture),
            SimpleJsonOverride text => Json.Parse(text.content),
            _ => null,
        };
        return result != null || base.TrySerializeKnownTypes(value, out result);
    }
}
