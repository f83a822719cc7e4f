namespace Duskroll.Core.Unused.Saves;

/// <summary>A value of a save: a tree of objects, arrays, texts, numbers and booleans.</summary>
public abstract class SaveValue : IBinarizable
{
    public abstract SaveValueType GetSaveValueType();

    public abstract void WriteBinary(BinaryWriter writer, KeyStore keyStore);

    public abstract void ReadBinary(BinaryReader reader, KeyStore keyStore);

    /// <summary>An empty value of a kind; none for a number that stands for no kind.</summary>
    public static SaveValue? Instantiate(SaveValueType type) => type switch
    {
        SaveValueType.Object => new SaveObject(),
        SaveValueType.Array => new SaveArray(),
        SaveValueType.String => new SaveString(),
        SaveValueType.Number => new SaveNumber(),
        SaveValueType.Bool => new SaveBool(),
        _ => null,
    };

    public static implicit operator SaveValue(string? text) => new SaveString(text);

    public static implicit operator SaveValue(int number) => new SaveNumber(number);

    public static implicit operator SaveValue(long number) => new SaveNumber(number);

    public static implicit operator SaveValue(float number) => new SaveNumber(number);

    public static implicit operator SaveValue(bool value) => new SaveBool(value);

    // A value of another kind, or none, converts to the empty value.
    public static explicit operator string(SaveValue? value) => (value as SaveString)?.Value ?? "";

    public static explicit operator float(SaveValue? value) => (float)Number(value);

    public static explicit operator int(SaveValue? value) => (int)Number(value);

    public static explicit operator long(SaveValue? value) => (long)Number(value);

    public static explicit operator bool(SaveValue? value) => value is SaveBool { Value: true };

    /// <summary>Writes the kind and the value, as containers do.</summary>
    private protected static void WriteTagged(SaveValue value, BinaryWriter writer, KeyStore keyStore)
    {
        writer.Write((byte)value.GetSaveValueType());
        value.WriteBinary(writer, keyStore);
    }

    /// <summary>None for an unknown kind: the reader can't know how long it is, and goes on right behind its tag.</summary>
    private protected static SaveValue? ReadTagged(BinaryReader reader, KeyStore keyStore)
    {
        var value = Instantiate((SaveValueType)reader.ReadByte());
        keyStore.Depth++;
        value?.ReadBinary(reader, keyStore);
        keyStore.Depth--;
        return value;
    }

    private static double Number(SaveValue? value) => (value as SaveNumber)?.Value ?? 0;
}
