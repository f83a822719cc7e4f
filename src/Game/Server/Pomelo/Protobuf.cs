/*
 * Translates between JSON objects and a binary protobuf form, led by schemas that are JSON
 * themselves. Both directions take the route's schema and let FieldOf turn its entries into fields
 * with a complete tag and, for a nested record, that record's schema. Encoding walks the members
 * of the message and recurses through WriteValue; decoding walks the bytes, finds fields by tag
 * and recurses through ReadValue. Knows must be true for a route before it is encoded or decoded.
 * The schemas are only read here, so calls share no changing state.
 */
using System.Buffers;
using System.Buffers.Binary;
using System.Text;
using System.Text.Json.Nodes;

namespace Duskroll.Server.Pomelo;

/// <summary>Encodes messages in a protobuf format, by the schemas that the server sent: they give each field's "option", "type" and "tag".
/// Schemas of nested records are in the message's "__messages", or beside the routes as "message " and their name.</summary>
internal sealed class Protobuf(JsonObject? schemas)
{
    private const string Nested = "__messages";
    /// <summary>
    /// Levels of records that Decode accepts, the message itself included. A schema under "message
    /// " can name itself, so the received bytes decide the depth, and unlimited recursion would
    /// overflow the stack.
    /// </summary>
    private const int MaxDepth = 32;

    private readonly JsonObject _schemas = schemas ?? [];

    /// <summary>
    /// The values are the lowest three bits of a tag on the wire.
    /// </summary>
    private enum WireType { Number = 0, Double = 1, Length = 2, Float = 5 }

    public bool Knows(string route) => _schemas[route] is JsonObject;

    public byte[] Encode(string route, JsonObject message) => Encode((JsonObject)_schemas[route]!, message);

    public JsonObject Decode(string route, ReadOnlySpan<byte> bytes) => Decode((JsonObject)_schemas[route]!, bytes, MaxDepth);

    private byte[] Encode(JsonObject schema, JsonObject message)
    {
        var bytes = new ArrayBufferWriter<byte>();
        foreach (var (name, value) in message)
        {
            // Members that are null or that the schema doesn't describe are left out without an
            // error.
            if (value == null || FieldOf(schema, name) is not { } field)
                continue;
            if (!field.Repeated)
            {
                bytes.WriteNumber(field.Tag);
                WriteValue(bytes, field, value);
            }
            else if (value is JsonArray { Count: > 0 } items)
            {
                // A repeated number has one tag and a count; repeated strings and records have a tag each.
                if (field.Wire != WireType.Length)
                {
                    // The count is of items, not of bytes as in standard packed fields: uInt32
                    // values 1, 2, 3 with tag 1 become 08 03 01 02 03.
                    bytes.WriteNumber(field.Tag);
                    bytes.WriteNumber((uint)items.Count);
                }
                foreach (var item in items)
                {
                    if (field.Wire == WireType.Length)
                        bytes.WriteNumber(field.Tag);
                    // A null can't be skipped, because the count written before the numbers would
                    // no longer match.
                    WriteValue(bytes, field, item ?? throw new InvalidDataException($"{name} holds nothing in one place"));
                }
            }
        }
        return bytes.WrittenSpan.ToArray();
    }

    private JsonObject Decode(JsonObject schema, ReadOnlySpan<byte> bytes, int depth)
    {
        if (depth == 0)
            throw new InvalidDataException("The records of a message lie too deep in one another");
        var fields = new Dictionary<uint, (string Name, Field Field)>();
        foreach (var (name, _) in schema)
        {
            if (FieldOf(schema, name) is { } field)
                fields[field.Tag] = (name, field);
        }
        var message = new JsonObject();
        while (bytes.Length > 0)
        {
            var tag = WireBytes.TakeNumber(ref bytes);
            // An unknown field can't be skipped, since its tag doesn't tell whether a count
            // follows. The lookup includes the wire type, so a known number with another type
            // fails too.
            if (!fields.TryGetValue(tag, out var found))
                throw new InvalidDataException($"The schema knows no field {tag >> 3} of this kind");
            var (name, field) = found;
            if (!field.Repeated)
            {
                message[name] = ReadValue(ref bytes, field, depth);
                continue;
            }
            // Strings and records arrive one per tag, so later ones join the array that the first
            // one created.
            var items = message[name] as JsonArray ?? [];
            message[name] = items;
            // A count that is too high ends in an exception when the bytes run out, as each item
            // takes at least one.
            for (var left = field.Wire == WireType.Length ? 1 : WireBytes.TakeNumber(ref bytes); left > 0; left--)
                items.Add(ReadValue(ref bytes, field, depth));
        }
        return message;
    }

    private Field? FieldOf(JsonObject schema, string name)
    {
        if (name == Nested || schema[name] is not JsonObject told)
            return null;
        var type = told["type"]?.GetValue<string>() ?? "";
        var wire = type switch
        {
            "uInt32" or "int32" or "sInt32" => WireType.Number,
            "double" => WireType.Double,
            "float" => WireType.Float,
            _ => WireType.Length,
        };
        // The record's own nested schemas win over the shared ones. Decode resolves all fields of
        // a schema first, so one missing record schema fails it even if the field isn't in the
        // bytes.
        var record = type == "string" ? null : schema[Nested]?[type] as JsonObject ?? _schemas["message " + type] as JsonObject;
        if (wire == WireType.Length && type != "string" && record == null)
            throw new InvalidDataException($"There is no schema for {type}");
        // A string with "tag" 3 gets 3 << 3 | 2 = 26.
        return new(type, wire, (Json.Read<uint>(told["tag"]) << 3) | (uint)wire, told["option"]?.GetValue<string>() == "repeated", record);
    }

    private void WriteValue(ArrayBufferWriter<byte> bytes, Field field, JsonNode value)
    {
        switch (field.Type)
        {
            case "uInt32":
                bytes.WriteNumber(Json.Read<uint>(value));
                break;
            case "int32":
                // Negative numbers keep their 32 bits and take five bytes, the most that
                // TakeNumber reads.
                bytes.WriteNumber((uint)Json.Read<int>(value));
                break;
            case "sInt32":
                var number = Json.Read<int>(value);
                // Zigzag keeps small negative numbers short: -3 becomes -6 ^ -1 = 5, and 3 becomes
                // 6. ReadValue turns 5 back into 2 ^ -1 = -3.
                bytes.WriteNumber((uint)((number << 1) ^ (number >> 31)));
                break;
            case "double":
                BinaryPrimitives.WriteDoubleLittleEndian(bytes.GetSpan(sizeof(double)), Json.Read<double>(value));
                bytes.Advance(sizeof(double));
                break;
            case "float":
                BinaryPrimitives.WriteSingleLittleEndian(bytes.GetSpan(sizeof(float)), Json.Read<float>(value));
                bytes.Advance(sizeof(float));
                break;
            default:
                // Encoded apart first, because its length must precede it.
                var content = field.Record == null
                    ? Encoding.UTF8.GetBytes(value.GetValue<string>())
                    : Encode(field.Record, value.AsObject());
                bytes.WriteNumber((uint)content.Length);
                bytes.Write(content);
                break;
        }
    }

    private JsonNode ReadValue(ref ReadOnlySpan<byte> bytes, Field field, int depth)
    {
        switch (field.Type)
        {
            case "uInt32":
                return WireBytes.TakeNumber(ref bytes);
            case "int32":
                return (int)WireBytes.TakeNumber(ref bytes);
            case "sInt32":
                var number = WireBytes.TakeNumber(ref bytes);
                return (int)(number >> 1) ^ -(int)(number & 1);
            case "double":
                return BinaryPrimitives.ReadDoubleLittleEndian(WireBytes.Take(ref bytes, sizeof(double)));
            case "float":
                return BinaryPrimitives.ReadSingleLittleEndian(WireBytes.Take(ref bytes, sizeof(float)));
            default:
                // TakeNumber moves past the length before Take cuts the content. A length above
                // int.MaxValue turns negative, which Take refuses.
                var content = WireBytes.Take(ref bytes, (int)WireBytes.TakeNumber(ref bytes));
                return field.Record == null ? Encoding.UTF8.GetString(content) : Decode(field.Record, content, depth - 1);
        }
    }

    private sealed record Field(string Type, WireType Wire, uint Tag, bool Repeated, JsonObject? Record);
}
