using System.Globalization;

namespace Duskroll.Benchmark;

/// <summary>A share of victories with its standard error. The error counts battles instead of tanks, since those of one team win
/// together.</summary>
internal sealed class WinRate
{
    private double _won;
    private double _wonSquares;
    private double _products;
    private double _countSquares;

    /// <summary>Number of tanks or teams that could have won.</summary>
    public int Count { get; private set; }

    private double Value => _won / Count;

    private double Error => Math.Sqrt(Math.Max(0, _wonSquares - (2 * Value * _products) + (Value * Value * _countSquares))) / Count;

    /// <summary>Returns the unweighted mean of several rates, with its standard error.</summary>
    public static (double Value, double Error) Mean(IReadOnlyCollection<WinRate> rates) => (
        rates.Average(static rate => rate.Value), Math.Sqrt(rates.Sum(static rate => rate.Error * rate.Error)) / rates.Count);

    /// <summary>Returns a share and its standard error in percent.</summary>
    public static string Format((double Value, double Error) rate) => string.Create(
        CultureInfo.InvariantCulture, $"{rate.Value * 100:F0} ± {rate.Error * 100:F1}");

    /// <summary>Adds the tanks or teams of one battle: 1 for a victory, 0.5 for a draw.</summary>
    public void Add(params IReadOnlyCollection<float> results)
    {
        var won = results.Sum();
        (_won, Count) = (_won + won, Count + results.Count);
        _wonSquares += won * won;
        _products += won * results.Count;
        _countSquares += results.Count * results.Count;
    }

    public override string ToString() => Count == 0 ? "–" : Format((Value, Error));
}
