namespace Duskroll.Engine.Multiplayer;

/// <summary>Reassembles fragmented messages. A fragment of a newer message discards the unfinished older one.</summary>
internal sealed class FragmentAssembler
{
    private readonly List<byte[]?> _fragments = [];
    private ushort _number;
    private int _missing;

    /// <summary>Returns the whole message when this was its last missing fragment, otherwise null.</summary>
    public byte[]? Add(NetworkReader fragment)
    {
        var (number, index, count) = (fragment.ReadUInt16(), fragment.ReadByte(), fragment.ReadByte());
        if (index >= count)
            throw new InvalidDataException($"There is no fragment {index} of {count}");
        if (number != _number || count != _fragments.Count)
        {
            if (_missing > 0 && (short)(number - _number) < 0)
                return null;
            _fragments.Clear();
            _fragments.AddRange(new byte[]?[count]);
            (_number, _missing) = (number, count);
        }
        if (_missing == 0 || _fragments[index] != null)
            return null;
        _fragments[index] = fragment.ReadBytes(fragment.Left).ToArray();
        return --_missing == 0 ? [.. _fragments.SelectMany(p => p!)] : null;
    }
}
