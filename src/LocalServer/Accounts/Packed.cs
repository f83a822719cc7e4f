using System.IO.Compression;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Duskroll.LocalServer.Accounts;

/// <summary>A large part of an account that few requests use. It stays compressed until one does, so that its size doesn't slow down the
/// others.</summary>
[JsonConverter(typeof(PackedConverter))]
public sealed class Packed<T> where T : class, new()
{
    /// <summary>Null while the value may differ from what was saved.</summary>
    private byte[]? _bytes;
    private T? _value;

    /// <summary>Get it again in each request: if nobody has since the account was last saved, it counts as unchanged.</summary>
    public T Value
    {
        get
        {
            _value ??= _bytes == null ? new() : Unpack(_bytes);
            _bytes = null;
            return _value;
        }
        set => (_value, _bytes) = (value, null);
    }

    private static byte[] Pack(T value)
    {
        var bytes = new MemoryStream();
        using (var json = new BrotliStream(bytes, CompressionLevel.Fastest))
            JsonSerializer.Serialize(json, value, AccountFile.Form);
        return bytes.ToArray();
    }

    private static T Unpack(byte[] bytes)
    {
        using var json = new BrotliStream(new MemoryStream(bytes), CompressionMode.Decompress);
        return JsonSerializer.Deserialize<T>(json, AccountFile.Form)!;
    }

    internal sealed class Converter : JsonConverter<Packed<T>>
    {
        /// <summary>Accounts of earlier versions contain the value itself.</summary>
        public override Packed<T> Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options) =>
            reader.TokenType == JsonTokenType.String
                ? new() { _bytes = reader.GetBytesFromBase64() }
                : new() { _value = JsonSerializer.Deserialize<T>(ref reader, options) };

        public override void Write(Utf8JsonWriter writer, Packed<T> value, JsonSerializerOptions options) =>
            writer.WriteBase64StringValue(value._bytes ??= Pack(value.Value));
    }
}

internal sealed class PackedConverter : JsonConverterFactory
{
    public override bool CanConvert(Type typeToConvert) => typeToConvert.GetGenericTypeDefinition() == typeof(Packed<>);

    public override JsonConverter CreateConverter(Type typeToConvert, JsonSerializerOptions options) =>
        (JsonConverter)Activator.CreateInstance(typeof(Packed<>.Converter).MakeGenericType(typeToConvert.GetGenericArguments()))!;
}
