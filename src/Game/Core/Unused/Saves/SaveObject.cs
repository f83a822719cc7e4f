/*
 * Maps string keys to save values and serializes a count, then the key and the tagged value of
 * each entry. Keys pass through the KeyStore shared with nested values, which shortens repeated
 * ones. Reading must therefore meet the keys in the order in which they were written.
 */
using System.Collections;
using System.Text;

namespace Duskroll.Core.Unused.Saves;

/// <summary>Values by key, in insertion order.</summary>
public sealed class SaveObject : SaveValue, IEnumerable<KeyValuePair<string, SaveValue>>
{
    private readonly OrderedDictionary<string, SaveValue> _items = [];

    public SaveValue? this[string key]
    {
        // Returns null for a missing key, which the explicit conversions of SaveValue accept: the
        // cast to int then gives 0.
        get => _items.GetValueOrDefault(key);
        set
        {
            ArgumentNullException.ThrowIfNull(value);
            _items[key] = value;
        }
    }

    public SaveValue? this[Enum key]
    {
        // Enum keys are stored by name, so renaming a member cuts it off from values saved
        // earlier.
        get => this[key.ToString()];
        set => this[key.ToString()] = value;
    }

    /// <summary>The comment isn't saved; it documents the calling code.</summary>
    public SaveValue this[string key, string comment]
    {
        set => this[key] = value;
    }

    /// <summary>
    /// The default stands in for a missing key only; a value of an unexpected type is returned as
    /// it is.
    /// </summary>
    public SaveValue Get(string key, SaveValue defaultValue) => this[key] ?? defaultValue;

    public SaveValue Get(Enum key, SaveValue defaultValue) => this[key] ?? defaultValue;

    public bool Has(string key) => _items.ContainsKey(key);

    public bool Has(Enum key) => Has(key.ToString());

    public IEnumerator<KeyValuePair<string, SaveValue>> GetEnumerator() => _items.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>Serializes this object alone.</summary>
    public string ToBase64String()
    {
        using var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream, Encoding.UTF8);
        WriteBinary(writer, new KeyStore());
        return Convert.ToBase64String(stream.ToArray());
    }

    /// <summary>Returns null for an empty text.</summary>
    public static SaveObject? FromBase64String(string? text)
    {
        if (string.IsNullOrEmpty(text))
            return null;
        using var reader = new BinaryReader(new MemoryStream(Convert.FromBase64String(text)), Encoding.UTF8);
        var read = new SaveObject();
        read.ReadBinary(reader, new KeyStore());
        return read;
    }

    public override SaveValueType GetSaveValueType() => SaveValueType.Object;

    public override void WriteBinary(BinaryWriter writer, KeyStore keyStore)
    {
        writer.Write(_items.Count);
        foreach (var (key, value) in _items)
        {
            // If "name" is the document's first key, it is written in full once and as "$0" from
            // then on, in nested objects too.
            writer.Write(keyStore.Add(key));
            WriteTagged(value, writer, keyStore);
        }
    }

    public override void ReadBinary(BinaryReader reader, KeyStore keyStore)
    {
        for (var left = reader.ReadInt32(); left > 0; left--)
        {
            // Registers the key even when its value turns out to be of unknown type, which keeps
            // the indexes in step with the writer's.
            var key = keyStore.Get(reader.ReadString());
            if (ReadTagged(reader, keyStore) is { } value)
                _items[key] = value;
        }
    }
}
