using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Duskroll.Engine.Serialization;

/// <summary>JSON as values, which keep their order, and as records. <see cref="JsonStrategy"/> tells how records are mapped.</summary>
public static class Json
{
    private static readonly JsonDocumentOptions _lenient = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    private static readonly JsonSerializerOptions _compact = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    private static readonly JsonSerializerOptions _indented = new(_compact) { WriteIndented = true };

    /// <summary>How this program maps records; a game that has types of its own sets it once, at start-up.</summary>
    public static JsonStrategy Strategy { get; set; } = new();

    /// <summary>The value that a text holds. Of a member that is there twice the last counts. Comments are skipped.
    /// Throws a <see cref="JsonException"/> when the text is no JSON. It tells the place, but never quotes the text: that may
    /// hold what belongs in no log.</summary>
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
            // Some bytes or escapes in it stand for no letter.
            throw new JsonException($"The text that begins at byte {FindUnreadable(utf8) + 1} can't be read");
        }
    }

    /// <summary>A value as a record, list, dictionary or plain value of type T. Throws an <see cref="InvalidCastException"/>
    /// that names the member when something does not fit its type.</summary>
    public static T? Read<T>(JsonNode? value) => (T?)Strategy.DeserializeObject(value, typeof(T));

    public static T? Read<T>(string text) => Read<T>(Parse(text));

    /// <summary>A new record of type T, filled by the names of its stored members like <see cref="Overwrite"/> does.</summary>
    public static T ReadStored<T>(string text) where T : new()
    {
        object record = new T();
        Overwrite(record, Parse(text) as JsonObject ?? throw new JsonException($"A {typeof(T).Name} is an object"));
        return (T)record;
    }

    /// <summary>Any value as JSON; a record by its public fields, or by all that are stored.</summary>
    public static JsonNode? Write(object? value, bool stored = false) => Strategy.SerializeObject(value, stored);

    /// <summary>The text of a value or record, in one line unless indented.</summary>
    public static string Text(object? value, bool indented = false) =>
        Write(value)?.ToJsonString(indented ? _indented : _compact) ?? "null";

    /// <summary>Writes an object's values over a living record by the names of its stored members, private ones too. Nested
    /// records are written over member by member, lists are replaced; what has no name here stays. A value that does
    /// not fit its member is left out with a warning.</summary>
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
            // This is the one.
        }
        return reader.TokenStartIndex;
    }
}
