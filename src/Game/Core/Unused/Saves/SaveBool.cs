/*
 * Holds a boolean as a save value. Value can be set because ReadBinary fills an instance that
 * SaveValue.Instantiate has created beforehand.
 */
namespace Duskroll.Core.Unused.Saves;

public sealed class SaveBool(bool value = false) : SaveValue
{
    public bool Value { get; set; } = value;

    public override SaveValueType GetSaveValueType() => SaveValueType.Bool;

    public override void WriteBinary(BinaryWriter writer, KeyStore keyStore) => writer.Write(Value);

    public override void ReadBinary(BinaryReader reader, KeyStore keyStore) => Value = reader.ReadBoolean();

    public static implicit operator SaveBool(bool value) => new(value);
}
