using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Duskroll.Engine.Serialization;

/// <summary>Parses and writes JSON, as nodes that keep their order or as records mapped by <see cref="JsonStrategy"/>.</summary>
public static class Json
{
    private static readonly JsonDocumentOptions _lenient = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    private static readonly JsonSerializerOptions _compact = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    private static readonly JsonSerializerOptions _indented = new(_compact) { WriteIndented = true };

    /// <summary>The mapping between JSON and records. A game with types of its own sets it once, at startup.</summary>
    public static JsonStrategy Strategy { get; set; } = new();

    /// <summary>Parses JSON; comments and trailing commas are allowed, and the last of duplicate members wins. Throws a
    /// <see cref="JsonException"/> that names the position but doesn't quote the text, since that may contain secrets.</summary>
    public static JsonNode? Parse(string text) => Parse(Encoding.UTF8.GetBytes(text));

    public static JsonNode? Parse(ReadOnlySpan<byte> utf8)
    {
        try
        {
            return Build(JsonElement.Parse(utf8, _lenient));
        }
        catch (JsonException e)
        {
            throw new JsonException($"This is no JSON from line {e.LineNumber + 1}, byte {e.BytePositionInLine + 1} on");
        }
        catch (InvalidOperationException)
        {
            // Invalid UTF-8 or escape sequence.
            throw new JsonException($"The text that begins at byte {FindUnreadable(utf8) + 1} can't be read");
        }
    }

    /// <summary>Converts a node to type T. Throws an <see cref="InvalidCastException"/> that names the member when a value doesn't
    /// fit.</summary>
    public static T? Read<T>(JsonNode? value) => (T?)Strategy.DeserializeObject(value, typeof(T));

    public static T? Read<T>(string text) => Read<T>(Parse(text));

    /// <summary>Creates a record of type T from its stored fields, private ones included; see <see cref="Overwrite"/>.</summary>
    public static T ReadStored<T>(string text) where T : new()
    {
        object record = new T();
        Overwrite(record, Parse(text) as JsonObject ?? throw new JsonException($"A {typeof(T).Name} is an object"));
        return (T)record;
    }

    /// <summary>Converts a value to JSON: a record's public fields or, with <paramref name="stored"/>, all stored ones.</summary>
    public static JsonNode? Write(object? value, bool stored = false) => Strategy.SerializeObject(value, stored);

    /// <summary>Converts a value to JSON text, on one line unless indented.</summary>
    public static string Text(object? value, bool indented = false) =>
        Write(value)?.ToJsonString(indented ? _indented : _compact) ?? "null";

    /// <summary>Copies values into an existing record, by the names of its stored fields, private ones included. Nested records are updated
    /// field by field, lists are replaced, and unknown names are ignored. Values that don't fit are skipped with a warning.</summary>
    public static void Overwrite(object record, JsonObject values) => Strategy.Overwrite(record, values);

    private static JsonNode? Build(JsonElement element)
    {
        switch (element.ValueKind)
        {
            case JsonValueKind.Object:
                var item = new JsonObject();
                foreach (var member in element.EnumerateObject())
                    item[member.Name] = Build(member.Value);
                return item;
            case JsonValueKind.Array:
                var list = new JsonArray();
                foreach (var value in element.EnumerateArray())
                    list.Add(Build(value));
                return list;
            case JsonValueKind.String:
                return JsonValue.Create(element.GetString());
            default:
                return JsonValue.Create(element);
        }
    }

    private static long FindUnreadable(ReadOnlySpan<byte> utf8)
    {
        var reader = new Utf8JsonReader(
            utf8, new JsonReaderOptions { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true });
        try
        {
            while (reader.Read())
            {
                if (reader.TokenType is JsonTokenType.String or JsonTokenType.PropertyName)
                    reader.GetString();
            }
        }
        catch (InvalidOperationException)
        {
            // The reader failed at this token.
        }
        return reader.TokenStartIndex;
    }
}
