/*
 * Holds numbers as a double, so int, long and float share one type and take eight bytes each.
 * Whole numbers are exact up to 2^53; a larger long may come back rounded.
 */
namespace Duskroll.Core.Unused.Saves;

public sealed class SaveNumber(double value = 0) : SaveValue
{
    public double Value { get; set; } = value;

    public override SaveValueType GetSaveValueType() => SaveValueType.Number;

    public override void WriteBinary(BinaryWriter writer, KeyStore keyStore) => writer.Write(Value);

    public override void ReadBinary(BinaryReader reader, KeyStore keyStore) => Value = reader.ReadDouble();

    public static implicit operator SaveNumber(double number) => new(number);

    public static explicit operator double(SaveNumber value) => value.Value;

    public static explicit operator float(SaveNumber value) => (float)value.Value;

    /// <summary>
    /// Drops the fraction: 2.9 becomes 2, and -2.9 becomes -2.
    /// </summary>
    public static explicit operator int(SaveNumber value) => (int)value.Value;

    public static explicit operator long(SaveNumber value) => (long)value.Value;
}
