/*
 * Holds text as a save value. Null is written like an empty text, so a null Value doesn't survive
 * saving and loading.
 */
namespace Duskroll.Core.Unused.Saves;

public sealed class SaveString(string? value = "") : SaveValue
{
    public string? Value { get; set; } = value;

    public override SaveValueType GetSaveValueType() => SaveValueType.String;

    public override void WriteBinary(BinaryWriter writer, KeyStore keyStore) => writer.Write(Value ?? "");

    public override void ReadBinary(BinaryReader reader, KeyStore keyStore) => Value = reader.ReadString();

    public static implicit operator SaveString(string? text) => new(text);

    public static implicit operator string?(SaveString value) => value.Value;
}
