using System.Text.Json;
using System.Text.Json.Serialization;

namespace Duskroll.LocalServer.Accounts;

/// <summary>Moves all dates of a document back, after the calendar was ahead by mistake.</summary>
internal sealed class EarlierDates : JsonConverter<DateTime>
{
    private readonly TimeSpan _by;

    private EarlierDates(TimeSpan by) => _by = by;

    public static T In<T>(T document, TimeSpan by)
    {
        var form = new JsonSerializerOptions(AccountFile.Form) { Converters = { new EarlierDates(by) } };
        return JsonSerializer.Deserialize<T>(JsonSerializer.SerializeToUtf8Bytes(document, AccountFile.Form), form)!;
    }

    /// <summary>Keeps dates that stand for "never".</summary>
    public override DateTime Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options) =>
        reader.GetDateTime() is { Year: > 1900 and < 9000 } date ? date - _by : reader.GetDateTime();

    public override void Write(Utf8JsonWriter writer, DateTime value, JsonSerializerOptions options) => writer.WriteStringValue(value);
}
