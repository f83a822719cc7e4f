/*
 * Keeps the permutation and the two indexes from which RC4 draws its mask bytes. Each mask depends
 * on all earlier ones, so decryption must start from a fresh key and process the bytes in the
 * order of encryption.
 */
namespace Duskroll.Core.Unused.Saves;

public sealed partial class SaveStream
{
    /// <summary>The RC4 stream cipher. The same operation encrypts and decrypts.</summary>
    public sealed class Rc4
    {
        private readonly byte[] _s = new byte[256];
        private int _x;
        private int _y;

        public Rc4(byte[] key) => SetKey(key);

        public void SetKey(byte[] key)
        {
            for (var i = 0; i < 256; i++)
                _s[i] = (byte)i;
            for (int i = 0, j = 0; i < 256; i++)
            {
                // The key repeats over the 256 steps. It must not be empty, or the remainder
                // throws.
                j = (j + _s[i] + key[i % key.Length]) & 0xFF;
                (_s[i], _s[j]) = (_s[j], _s[i]);
            }
            Reset();
        }

        /// <summary>
        /// Leaves the permutation as it is; starting the same masks again takes SetKey.
        /// </summary>
        public void Reset() => _x = _y = 0;

        public byte GetNextMask()
        {
            _x = (_x + 1) & 0xFF;
            _y = (_y + _s[_x]) & 0xFF;
            (_s[_x], _s[_y]) = (_s[_y], _s[_x]);
            return _s[(_s[_x] + _s[_y]) & 0xFF];
        }

        public void ProcessInPlace(byte[] buffer, int offset, int count)
        {
            for (var i = offset; i < offset + count; i++)
                buffer[i] ^= GetNextMask();
        }
    }
}
