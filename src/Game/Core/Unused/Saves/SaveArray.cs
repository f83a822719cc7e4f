/*
 * Holds an ordered list of save values and serializes it as a count followed by tagged items, so
 * one array can mix types. Reading appends to the items already there.
 */
using System.Collections;

namespace Duskroll.Core.Unused.Saves;

public sealed class SaveArray : SaveValue, IReadOnlyList<SaveValue>
{
    private readonly List<SaveValue> _items = [];

    public int Count => _items.Count;

    public SaveValue this[int index] => _items[index];

    /// <summary>The comment isn't saved; it documents the calling code.</summary>
    public void Add(SaveValue value, string comment = "")
    {
        // WriteBinary calls methods on each item, so null must not get in.
        ArgumentNullException.ThrowIfNull(value);
        _items.Add(value);
    }

    public IEnumerator<SaveValue> GetEnumerator() => _items.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public override SaveValueType GetSaveValueType() => SaveValueType.Array;

    public override void WriteBinary(BinaryWriter writer, KeyStore keyStore)
    {
        writer.Write(_items.Count);
        foreach (var item in _items)
            WriteTagged(item, writer, keyStore);
    }

    public override void ReadBinary(BinaryReader reader, KeyStore keyStore)
    {
        for (var left = reader.ReadInt32(); left > 0; left--)
        {
            // An item of unknown type is left out, so Count can end up lower than the stored
            // count.
            if (ReadTagged(reader, keyStore) is { } item)
                _items.Add(item);
        }
    }
}
