using Duskroll.Engine.Animation;

namespace Duskroll.Offers;

/// <summary>The displayed stock of an offer, which shrinks over time.</summary>
public sealed class SpecialOfferQuantity(Curve curve)
{
    /// <summary>Sells most of the stock in the first half.</summary>
    public static SpecialOfferQuantity Usual { get; } = new(Curve.Linear((0, 0.02f), (0.5f, 0.3f), (1, 1)));

    /// <summary>Remaining stock for the remaining share of the time, from 0 to 1.</summary>
    public int GetAvailable(int total, float available) => (int)MathF.Ceiling(curve.At(Math.Clamp(available, 0, 1)) * total);
}
