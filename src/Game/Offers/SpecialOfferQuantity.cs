using Duskroll.Engine.Animation;

namespace Duskroll.Offers;

/// <summary>How the stock of an offer that players are shown shrinks with its time.</summary>
public sealed class SpecialOfferQuantity(Curve curve)
{
    /// <summary>Most of it goes in the first half.</summary>
    public static SpecialOfferQuantity Usual { get; } = new(Curve.Linear((0, 0.02f), (0.5f, 0.3f), (1, 1)));

    /// <summary>Of the total, for the part of the time that is left.</summary>
    public int GetAvailable(int total, float available) => (int)MathF.Ceiling(curve.At(Math.Clamp(available, 0, 1)) * total);
}
