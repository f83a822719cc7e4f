using System.Buffers;
using System.Buffers.Binary;
using System.Text;
using System.Text.Json.Nodes;

namespace Duskroll.Server.Pomelo;

/// <summary>Encodes messages as the body of a package: a flag byte, the id of requests and responses, the route except for responses, and
/// the data as JSON or, for routes with a schema, as protobuf. Used by client and server.</summary>
public sealed class MessageProtocol
{
    public const int MSG_Route_Limit = 255;
    public const int MSG_Route_Mask = 1;
    public const int MSG_Type_Mask = 7;

    private readonly Dictionary<string, ushort> _dict = [];
    private readonly Dictionary<ushort, string> _abbrs = [];
    private readonly Protobuf _encodeProtos;
    private readonly Protobuf _decodeProtos;

    // Routes of pending requests, by id. Requests are sent on one thread and their responses arrive on another.
    private readonly Dictionary<uint, string> _reqMap = [];

    /// <summary>Takes the routes that are abbreviated to numbers, and the schemas by route.</summary>
    public MessageProtocol(JsonObject? dict = null, JsonObject? encodeProtos = null, JsonObject? decodeProtos = null)
    {
        foreach (var (route, code) in dict ?? [])
        {
            var abbreviation = Json.Read<ushort>(code);
            _dict[route] = abbreviation;
            _abbrs[abbreviation] = route;
        }
        _encodeProtos = new Protobuf(encodeProtos);
        _decodeProtos = new Protobuf(decodeProtos);
    }

    /// <summary>Remembers a request's route, to decode its response.</summary>
    public byte[] Encode(Message message)
    {
        var bytes = new ArrayBufferWriter<byte>();
        var code = (ushort)0;
        var hasRoute = message.Type != MessageType.MSG_RESPONSE;
        var isShort = hasRoute && _dict.TryGetValue(message.Route, out code);
        bytes.Write([(byte)(((int)message.Type << 1) | (isShort ? MSG_Route_Mask : 0))]);
        if (HasId(message.Type))
            bytes.WriteNumber(message.Id);
        if (isShort)
        {
            BinaryPrimitives.WriteUInt16BigEndian(bytes.GetSpan(2), code);
            bytes.Advance(2);
        }
        else if (hasRoute)
        {
            var route = Encoding.UTF8.GetBytes(message.Route);
            if (route.Length > MSG_Route_Limit)
                throw new ArgumentException("Route is too long!");
            bytes.Write([(byte)route.Length]);
            bytes.Write(route);
        }
        bytes.Write(_encodeProtos.Knows(message.Route)
            ? _encodeProtos.Encode(message.Route, message.Data)
            : Encoding.UTF8.GetBytes(Json.Text(message.Data)));
        if (message.Type == MessageType.MSG_REQUEST)
        {
            lock (_reqMap)
                _reqMap[message.Id] = message.Route;
        }
        return bytes.WrittenSpan.ToArray();
    }

    /// <summary>Throws an <see cref="InvalidDataException"/> or a <see cref="System.Text.Json.JsonException"/> for a malformed message, and
    /// for a response without a pending request.</summary>
    public Message Decode(ReadOnlySpan<byte> bytes)
    {
        var flag = WireBytes.Take(ref bytes, 1)[0];
        var type = (MessageType)((flag >> 1) & MSG_Type_Mask);
        if (type > MessageType.MSG_PUSH)
            throw new InvalidDataException($"There are no messages of type {type}");
        var id = HasId(type) ? WireBytes.TakeNumber(ref bytes) : 0;
        var route = type == MessageType.MSG_RESPONSE ? TakeRequest(id) : ReadRoute(ref bytes, (flag & MSG_Route_Mask) != 0);
        var data = _decodeProtos.Knows(route) ? _decodeProtos.Decode(route, bytes) : Json.Parse(bytes);
        return new(type, id, route, data as JsonObject ?? throw new InvalidDataException($"The data for {route} is no object"));
    }

    private static bool HasId(MessageType type) => type is MessageType.MSG_REQUEST or MessageType.MSG_RESPONSE;

    private string ReadRoute(ref ReadOnlySpan<byte> bytes, bool isShort)
    {
        if (!isShort)
            return Encoding.UTF8.GetString(WireBytes.Take(ref bytes, WireBytes.Take(ref bytes, 1)[0]));
        var code = BinaryPrimitives.ReadUInt16BigEndian(WireBytes.Take(ref bytes, 2));
        return _abbrs.TryGetValue(code, out var route) ? route : throw new InvalidDataException($"No route has the number {code}");
    }

    private string TakeRequest(uint id)
    {
        lock (_reqMap)
            return _reqMap.Remove(id, out var route) ? route : throw new InvalidDataException($"Nobody waits for the response {id}");
    }
}
