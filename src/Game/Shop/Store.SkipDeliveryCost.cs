namespace Duskroll.Shop;

public sealed partial class Store
{
    /// <summary>Price per second for skipping delivery time, for the part of the time beyond <see cref="Start"/>.</summary>
    public struct SkipDeliveryCost(TimeSpan start, float costPerSecond)
    {
        private TimeSpan _start = start;
        private float _costPerSecond = costPerSecond;

        public readonly TimeSpan Start => _start;

        public readonly float CostPerSecond => _costPerSecond;

        /// <summary>Returns the price for skipping the remaining time. Each part is charged by its own bracket.</summary>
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
