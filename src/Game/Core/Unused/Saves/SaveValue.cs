namespace Duskroll.Core.Unused.Saves;

/// <summary>A value in a save document: object, array, string, number or boolean.</summary>
public abstract class SaveValue : IBinarizable
{
    public abstract SaveValueType GetSaveValueType();

    public abstract void WriteBinary(BinaryWriter writer, KeyStore keyStore);

    public abstract void ReadBinary(BinaryReader reader, KeyStore keyStore);

    /// <summary>Creates an empty value of a type; null for an unknown type.</summary>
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

    // Converting null or a value of another type returns the default value.
    public static explicit operator string(SaveValue? value) => (value as SaveString)?.Value ?? "";

    public static explicit operator float(SaveValue? value) => (float)Number(value);

    public static explicit operator int(SaveValue? value) => (int)Number(value);

    public static explicit operator long(SaveValue? value) => (long)Number(value);

    public static explicit operator bool(SaveValue? value) => value is SaveBool { Value: true };

    /// <summary>Writes the type and the value.</summary>
    private protected static void WriteTagged(SaveValue value, BinaryWriter writer, KeyStore keyStore)
    {
        writer.Write((byte)value.GetSaveValueType());
        value.WriteBinary(writer, keyStore);
    }

    /// <summary>Reads a type and a value. Returns null for an unknown type, whose length isn't known: reading continues right after the
    /// type.</summary>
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
