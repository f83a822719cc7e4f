namespace Duskroll.Shop;

public sealed partial class Store
{
    /// <summary>What a second of waiting costs in gold, as far as more than this is left to wait.</summary>
    public struct SkipDeliveryCost(TimeSpan start, float costPerSecond)
    {
        private TimeSpan _start = start;
        private float _costPerSecond = costPerSecond;

        public readonly TimeSpan Start => _start;

        public readonly float CostPerSecond => _costPerSecond;

        /// <summary>What it costs to wait no longer. Each part of the time is charged by the bracket that it lies in.</summary>
        public static int Of(TimeSpan remaining, IEnumerable<SkipDeliveryCost> brackets)
        {
            var cost = 0f;
            foreach (var bracket in brackets.OrderByDescending(bracket => bracket.Start))
            {
                if (remaining <= bracket.Start)
                    continue;
                cost += bracket.CostPerSecond * (float)(remaining - bracket.Start).TotalSeconds;
                remaining = bracket.Start;
            }
            return (int)MathF.Ceiling(cost);
        }
    }
}
