/*
 * Draws numbers from four 32-bit words of state that change with each draw, so equal seeds and
 * equal calls give equal results. Shared instead forwards to the random generator of the host that
 * is current at each call.
 */
namespace Duskroll.Core.Chance;

/// <summary>A random generator with a reproducible sequence for each seed.</summary>
public sealed class RandomGenerator : IRandom
{
    /// <summary>The host's random generator.</summary>
    public static readonly IRandom Shared = new SharedRandom();

    private readonly XorShift _rand = new();

    /// <summary>Seed 0 is replaced by one from the clock.</summary>
    public RandomGenerator(int seed) => Seed = seed != 0 ? seed : (int)Host.Current.Clock.LocalNow.Ticks;

    public int Seed
    {
        get => _rand.GetSeed();
        // Unlike the constructor, this takes 0 as it is.
        set => _rand.SetSeed(value);
    }

    public float Value => _rand.GetFloat();

    public float Range(float min, float max)
    {
        // The draw weighs min, not max: Range(2, 6) with a = 0.25 gives 0.5 + 4.5 = 5.
        var a = _rand.GetFloat();
        return (a * min) + ((1 - a) * max);
    }

    /// <summary>Returns an integer from min up to max, exclusive. Max may be less than min.</summary>
    public int Range(int min, int max)
    {
        // Equal bounds use up no draw, and would make the remainder below divide by zero.
        if (min == max)
            return min;
        // Differences are taken as long because they can exceed int. For min 5 and max 2, a word
        // of 7 gives 5 - 7 % 3 = 4.
        var word = _rand.Get();
        return min < max
            ? (int)(min + (word % (uint)((long)max - min)))
            : (int)(min - (word % (uint)((long)min - max)));
    }

    /// <summary>Marsaglia's xorshift128.</summary>
    public sealed class XorShift
    {
        private uint _x;
        private uint _y;
        private uint _z;
        private uint _w;

        /// <summary>
        /// The low 23 bits times about 2^-23: 0x400000 gives 0.5.
        /// </summary>
        public static float GetFloatFromInt(uint word) => (word & 0x7FFFFF) * 1.192093e-7f;

        [Unused]
        public static byte GetByteFromInt(uint word) => (byte)(word >> 15);

        /// <summary>
        /// Returns the seed only until the first draw, since Get shifts the words along.
        /// </summary>
        [Unused]
        public int GetSeed() => (int)_x;

        public void SetSeed(int seed)
        {
            _x = (uint)seed;
            // The + 1 keeps the state from being all zero, where xorshift would return nothing but
            // 0: seed 0 gives 0, 1, 1812433254 and so on.
            _y = (1812433253 * _x) + 1;
            _z = (1812433253 * _y) + 1;
            _w = (1812433253 * _z) + 1;
        }

        public uint Get()
        {
            var t = _x ^ (_x << 11);
            (_x, _y, _z) = (_y, _z, _w);
            return _w = _w ^ (_w >> 19) ^ t ^ (t >> 8);
        }

        public float GetFloat() => GetFloatFromInt(Get());

        [Unused]
        public float GetSignedFloat() => (GetFloat() * 2) - 1;
    }

    private sealed class SharedRandom : IRandom
    {
        public float Value => Host.Current.Random.Value;

        public float Range(float min, float max) => Host.Current.Random.Range(min, max);

        public int Range(int min, int max) => Host.Current.Random.Range(min, max);
    }
}
