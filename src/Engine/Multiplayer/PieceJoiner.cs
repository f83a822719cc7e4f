namespace Duskroll.Engine.Multiplayer;

/// <summary>Puts messages together that were too large for one datagram. When pieces of a newer message come, what is missing of
/// the older one is lost.</summary>
internal sealed class PieceJoiner
{
    private readonly List<byte[]?> _pieces = [];
    private ushort _number;
    private int _missing;

    /// <summary>The whole message with its last missing piece, else none.</summary>
    public byte[]? Add(NetworkReader piece)
    {
        var (number, index, count) = (piece.ReadUInt16(), piece.ReadByte(), piece.ReadByte());
        if (index >= count)
            throw new InvalidDataException($"There is no piece {index} of {count}");
        if (number != _number || count != _pieces.Count)
        {
            if (_missing > 0 && (short)(number - _number) < 0)
                return null;
            _pieces.Clear();
            _pieces.AddRange(new byte[]?[count]);
            (_number, _missing) = (number, count);
        }
        if (_missing == 0 || _pieces[index] != null)
            return null;
        _pieces[index] = piece.ReadBytes(piece.Left).ToArray();
        return --_missing == 0 ? [.. _pieces.SelectMany(p => p!)] : null;
    }
}
