using Duskroll.Data.Modifiers;

namespace Duskroll.Data;

public sealed partial class AmmoData
{
    /// <summary>How the distance of a hit changes its damage. Long-range ammo does more damage beyond the base distance and less below it,
    /// short-range ammo the opposite. The change is limited by the minimum and maximum.</summary>
    public struct DistanceBias
    {
        public RangeType range;
        public float minValue;
        public float maxValue;
        public float baseDistance;
        public float coefficient;
        public float exponent;

        public enum RangeType
        {
            None,
            Short,
            Long,
        }

        public readonly ScaleBias From(float distance)
        {
            if (range is not (RangeType.Short or RangeType.Long))
                return ScaleBias.One;
            var exact = coefficient * MathF.Pow(MathF.Abs(distance - baseDistance), exponent);
            var value = (float)Math.Round((double)exact, 2, MidpointRounding.ToEven);
            var loses = range == RangeType.Long ? distance < baseDistance : distance > baseDistance;
            return ScaleBias.Scaled(Math.Min(Math.Max(loses ? -value : value, minValue), maxValue) + 1);
        }
    }
}
