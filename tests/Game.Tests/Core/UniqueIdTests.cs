/*
 * Checks UniqueId, an identifier of 16 bytes: reading its texts, its byte orders, the ways to
 * generate one, and sorting. Most tests start from one fixed text or from newly generated ids and
 * compare the results with texts, bytes or a Guid.
 */
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Tests.Core;

public class UniqueIdTests
{
    /// <summary>
    /// All 16 bytes differ and rise from 00 to ff, so any swapped pair shows.
    /// </summary>
    private const string Text = "00112233-4455-6677-8899-aabbccddeeff";

    /// <summary>
    /// Braces, capitals, missing hyphens, a leading sign and trailing text are all tolerated, and
    /// the output is the plain form in small letters.
    /// </summary>
    [Theory]
    [InlineData(Text)]
    [InlineData("{00112233-4455-6677-8899-AABBCCDDEEFF}")]
    [InlineData("<00112233445566778899aabbccddeeff and more")]
    public void AnIdIsReadFromAnyOfItsTexts(string text) => Assert.Equal(Text, UniqueId.Parse(text).ToString());

    /// <summary>
    /// A text that does not look like an id at all gets another message than one with a missing or
    /// wrong digit.
    /// </summary>
    [Theory]
    [InlineData("", "Unrecognized format")]
    [InlineData("no id", "Unrecognized format")]
    [InlineData("00112233-4455-6677-8899-aabbccddeef", "Not a hex character")]
    [InlineData("0011223344556677x899aabbccddeeff", "Not a hex character")]
    public void AMalformedTextIsRefused(string text, string message)
    {
        Assert.Equal(message, Assert.Throws<FormatException>(() => new UniqueId(text)).Message);
        // TryParse refuses the same texts without an exception and leaves the empty id.
        Assert.False(UniqueId.TryParse(text, out var id));
        Assert.Equal(UniqueId.Empty, id);
    }

    [Fact]
    public void TheFormsDifferInTheirByteOrder()
    {
        var id = new UniqueId(Text);
        byte[] bytes = [0x00, 0x11, 0x22, 0x33, 0x44, 0x55, 0x66, 0x77, 0x88, 0x99, 0xAA, 0xBB, 0xCC, 0xDD, 0xEE, 0xFF];
        Assert.Equal(bytes, id.ToByteArray());
        Assert.Equal(id, new UniqueId(bytes));
        Assert.Equal(Text, id.ToGuid().ToString());
        Assert.Equal(id, id.ToGuid().ToUniqueId());

        var writer = new NetworkWriter();
        writer.Write(id);
        // On the network the first three groups, of 4, 2 and 2 bytes, are reversed: 00112233
        // becomes 33 22 11 00. The last eight bytes keep their order.
        Assert.Equal([0x33, 0x22, 0x11, 0x00, 0x55, 0x44, 0x77, 0x66, .. bytes[8..]], writer.ToArray());
        Assert.Equal(id, new NetworkReader(writer).ReadUniqueId());

        // Sixteen bytes from offset 2 need an array of 18, so 17 are too few.
        Assert.Throws<ArgumentException>(() => id.GetBytes(new byte[17], 2));
        Assert.Throws<ArgumentException>(() => new UniqueId(new byte[15]));
    }

    [Fact]
    public void GeneratedIdsTellTheirKind()
    {
        Assert.Equal(0u, UniqueId.Empty.Version);
        Assert.Equal(4u, UniqueId.Generate().Version);
        Assert.NotEqual(UniqueId.Generate(), UniqueId.Generate());
        // The same namespace and name give the same id each time. The 5 that opens the third group
        // is the version for names.
        Assert.Equal("2ed6657d-e927-568b-95e1-2665a8aea6a2", UniqueId.GenerateName(UniqueId.NamespaceDNS, "www.example.com").ToString());

        var ids = Enumerable.Range(0, 5).Select(_ => UniqueId.GenerateSequential()).ToArray();
        Assert.All(ids, id => Assert.Equal(1u, id.Version));
        // Sorting the reversed ids restores the order in which they were generated.
        Assert.Equal(ids, ids.Reverse().Order(new UniqueId.SequentialComparer()));
        // The comparer takes only sequential ids, of version 1, and refuses a random one of
        // version 4.
        Assert.Throws<FormatException>(() => new UniqueId.SequentialComparer().Compare(ids[0], UniqueId.Generate()));
    }

    [Fact]
    public void TheOrderIsThatOfTheTexts()
    {
        var ids = Enumerable.Range(0, 200).Select(_ => UniqueId.Generate()).ToArray();
        // Sorting ids gives the same order as sorting their texts by character code, whatever the
        // culture.
        Assert.Equal(ids.Select(i => i.ToString()).Order(StringComparer.Ordinal), ids.Order().Select(i => i.ToString()));
        // Null sorts before an id.
        Assert.Equal(1, ids[0].CompareTo(null));
        Assert.Throws<ArgumentException>("obj", () => ids[0].CompareTo("text"));
    }
}
