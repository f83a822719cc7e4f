/*
 * Compares the bytes of encoded messages with expected ones, reads them back with a second
 * protocol object, and checks the longest route that can be encoded.
 */
using System.Text.Json.Nodes;
using Duskroll.Server.Pomelo;

namespace Duskroll.Tests.Server;

public sealed class MessageProtocolTests
{
    /// <summary>
    /// The tag and the type make up the byte in front of a field: tag 1 as a varint gives 08, tag 5
    /// with a length gives 2A. Nested types are found under "__messages".
    /// </summary>
    private const string Schemas = """
        {
            "told": {
                "n": { "option": "repeated", "type": "uInt32", "tag": 1 },
                "i": { "option": "required", "type": "sInt32", "tag": 2 },
                "f": { "option": "optional", "type": "float", "tag": 3 },
                "d": { "option": "optional", "type": "double", "tag": 4 },
                "s": { "option": "repeated", "type": "string", "tag": 5 },
                "m": { "option": "optional", "type": "place", "tag": 6 },
                "__messages": { "place": { "x": { "option": "required", "type": "int32", "tag": 1 } } }
            }
        }
        """;

    /// <summary>Messages of routes with a schema are sent as binary fields, in the message's order.</summary>
    [Theory]
    [InlineData("""{"n":[1,300],"i":-2}""", "08 02 01 AC 02 10 03")]
    [InlineData("""{"i":2,"unknown":5,"n":[]}""", "10 04")]
    [InlineData("""{"f":1.5,"d":-0.5}""", "1D 00 00 C0 3F 21 00 00 00 00 00 00 E0 BF")]
    [InlineData("""{"s":["a","ü"],"m":{"x":7}}""", "2A 01 61 2A 02 C3 BC 32 02 08 07")]
    public void ASchemaTurnsMessagesIntoFields(string message, string fields)
    {
        // In the first case 08 opens field 1, 02 is the number of items, 01 and AC 02 are 1 and
        // 300 (44 + 2 × 128), 10 opens field 2, and 03 is -2 in zigzag form. Repeated strings
        // carry their tag each time instead of a count.
        var schemas = (JsonObject)Json.Parse(Schemas)!;
        var sent = (JsonObject)Json.Parse(message)!;
        var bytes = new MessageProtocol(encodeProtos: schemas).Encode(new(MessageType.MSG_PUSH, 0, "told", sent));
        // The prefix is a push (06), the route's length (04) and "told".
        Assert.Equal("06 04 74 6F 6C 64 " + fields, string.Join(' ', bytes.Select(b => b.ToString("X2"))));
        var read = new MessageProtocol(decodeProtos: schemas).Decode(bytes);
        // Fields without a schema and empty lists aren't written, so they can't be read back.
        foreach (var (key, value) in sent.Where(entry => entry.Key != "unknown" && entry.Value is not JsonArray { Count: 0 }))
            Assert.Equal(Json.Text(value), Json.Text(read.Data[key]));
    }

    [Fact]
    public void ARouteHasItsLimit()
    {
        var protocol = new MessageProtocol();
        protocol.Encode(new(MessageType.MSG_NOTIFY, 0, new string('a', 255), []));
        // These are 255 characters but 256 bytes, as "ü" takes two in UTF-8: the limit of 255
        // counts bytes.
        Assert.Throws<ArgumentException>(() => protocol.Encode(new(MessageType.MSG_NOTIFY, 0, new string('a', 254) + "ü", [])));
    }
}
