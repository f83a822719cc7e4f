/*
 * Pins down the byte format of NetworkWriter and checks that NetworkReader restores the values and
 * refuses impossible input. Exact bytes are compared where the layout matters, and values are read
 * back in the order they were written, since the stream carries no field names or types.
 */
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Engine.Tests.Multiplayer;

public class NetworkStreamTests
{
    private enum Team { A, B, None = 4 }

    private enum Small : byte { Last = 255 }

    [Fact]
    public void ValuesGoOutLowestByteFirstWithoutPadding()
    {
        var writer = new NetworkWriter();
        writer.Write(true);
        writer.Write((short)-2);
        writer.Write(0x01020304);
        writer.Write(1f);
        writer.Write("é");
        writer.Write((string?)null);
        writer.WriteEnum(Team.None);
        // The bytes split into 01, FEFF, 04030201, 0000803F, 0200 C3A9, 0000 and 0400. A string's
        // length counts UTF-8 bytes, so "é" has 2, and null is written like an empty string.
        Assert.Equal("01FEFF040302010000803F0200C3A900000400", Convert.ToHexString(writer.Written));
    }

    [Fact]
    public void WhatWasWrittenIsReadBack()
    {
        var writer = new NetworkWriter();
        writer.Write(int.MinValue);
        writer.Write(new Vector3(1, -2.5f, float.MaxValue));
        writer.Write(new Quaternion(0.1f, 0.2f, 0.3f, 0.4f));
        writer.Write("战车 🚜");
        writer.WriteEnum(Small.Last);
        var begin = writer.BeginSlice();
        writer.Write(new Vector2(3, 4));
        writer.EndSlice(begin);
        writer.Write((byte)7);

        var reader = new NetworkReader(writer);
        Assert.Equal(int.MinValue, reader.ReadInt32());
        Assert.Equal(new Vector3(1, -2.5f, float.MaxValue), reader.ReadVector3());
        Assert.Equal(new Quaternion(0.1f, 0.2f, 0.3f, 0.4f), reader.ReadQuaternion());
        Assert.Equal("战车 🚜", reader.ReadString());
        Assert.Equal(Small.Last, reader.ReadEnum<Small>());
        // A reader of its own sees just the slice. The 7 read next proves that the outer reader
        // moved exactly past it.
        Assert.Equal(new Vector2(3, 4), new NetworkReader(reader.ReadSlice()).ReadVector2());
        Assert.Equal(7, reader.ReadByte());
        Assert.Equal(0, reader.Left);
    }

    [Theory]
    [InlineData(0u, "00")]
    [InlineData(240u, "F0")]
    [InlineData(241u, "F101")]
    [InlineData(2287u, "F8FF")]
    [InlineData(2288u, "F90000")]
    [InlineData(67823u, "F9FFFF")]
    [InlineData(67824u, "FAF00801")]
    [InlineData(16777215u, "FAFFFFFF")]
    [InlineData(16777216u, "FB00000001")]
    [InlineData(0x9BC2062Cu, "FB2C06C29B")]
    public void PackedNumbersTakeAsFewBytesAsTheyNeed(uint value, string bytes)
    {
        // Up to 240 the byte is the value. Up to 2287, value - 240 is split: 2047 = 7 * 256 + 255
        // gives F1 + 7 = F8, then FF. Up to 67823, F9 precedes value - 2288 in two bytes, high
        // byte first by the same scheme. FA and FB precede the plain value in three or four bytes,
        // lowest first.
        var writer = new NetworkWriter();
        writer.WritePacked(value);
        Assert.Equal(bytes, Convert.ToHexString(writer.Written));
        Assert.Equal(value, new NetworkReader(writer).ReadPacked());
    }

    [Fact]
    public void WhatCannotBeIsRefused()
    {
        Assert.Throws<InvalidDataException>(() => new NetworkReader(new byte[3]).ReadInt32());
        // The length promises 5 bytes, but one follows.
        Assert.Throws<InvalidDataException>(() => new NetworkReader(new byte[] { 5, 0, 65 }).ReadString());
        Assert.Throws<InvalidDataException>(() => new NetworkReader(new byte[] { 255, 255, 255, 255, 0 }).ReadCount());
        // Two items of at least 2 bytes need 4, and 3 are left. One byte more, as below, is just
        // enough.
        Assert.Throws<InvalidDataException>(() => new NetworkReader(new byte[] { 2, 0, 0, 0, 0, 0, 0 }).ReadCount(smallestItem: 2));
        Assert.Equal(2, new NetworkReader(new byte[] { 2, 0, 0, 0, 0, 0, 0, 0 }).ReadCount(smallestItem: 2));

        var writer = new NetworkWriter();
        writer.Write(new Vector2(1, float.NaN));
        Assert.True(float.IsNaN(new NetworkReader(writer).ReadVector2().Y));
        // The same bytes pass or fail by the reader's setting: NaN is refused only with
        // FiniteOnly.
        Assert.Throws<InvalidDataException>(() => new NetworkReader(writer) { FiniteOnly = true }.ReadVector2());

        // The longest string allowed; one character more throws.
        writer.Write(new string('a', 32767));
        var error = Assert.Throws<ArgumentException>(() => writer.Write(new string('a', 32768)));
        Assert.Equal("Serialize(string) too long: 32768", error.Message);
    }
}
