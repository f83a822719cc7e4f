/*
 * Collects modifiers in two groups and joins them on request. Additive modifiers are summed as
 * differences from One, multiplicative ones are multiplied together, and Calculate adds the sum to
 * the product. For example, additive scales of 1.1 and 1.2 and a multiplicative scale of 1.5 give
 * 1.5 + 0.3 = 1.8.
 */
using Duskroll.Data.Modifiers;
using Duskroll.Data.Unused;

namespace Duskroll.Data;

public sealed partial class TankData
{
    /// <summary>Combines any number of additive and multiplicative modifiers.</summary>
    [Unused]
    public sealed class AttributesChangeCalculator
    {
        private readonly LazyModifier<int, AttributesChange> _additive = new(new AdditiveCalculator());
        private readonly LazyModifier<int, AttributesChange> _multiplicative = new(new MultiplicativeCalculator());

        /// <summary>
        /// The current count serves as the key, so each call adds an entry as long as none is
        /// removed.
        /// </summary>
        public void Multiplicative(AttributesChange changes) => _multiplicative.Put(_multiplicative.Count, changes);

        /// <summary>Adds the difference to <see cref="AttributesChange.One"/>: a scale of 1.1 adds 0.1 to the combined scale.</summary>
        public void Additive(AttributesChange changes) => _additive.Put(_additive.Count, changes);

        public AttributesChange Calculate() => _multiplicative.Current + _additive.Current;

        public sealed class AdditiveCalculator : IModifierCalculator<AttributesChange>
        {
            /// <summary>
            /// An empty sequence gives Zero, which adds nothing in Calculate.
            /// </summary>
            public AttributesChange Calculate(IEnumerable<AttributesChange> values) =>
                values.Aggregate(AttributesChange.Zero, (result, value) => result + (value - AttributesChange.One));
        }

        public sealed class MultiplicativeCalculator : IModifierCalculator<AttributesChange>
        {
            /// <summary>
            /// An empty sequence gives One, the start of the product.
            /// </summary>
            public AttributesChange Calculate(IEnumerable<AttributesChange> values) =>
                values.Aggregate(AttributesChange.One, (result, value) => result * value);
        }
    }
}
