using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Duskroll.Engine.Serialization;

/// <summary>Converts JSON numbers to the field's type: 3.0 fits an int, 3.5 is rounded to even, and values out of range are
/// rejected.</summary>
internal static class JsonNumbers
{
    /// <summary>The value as a number or bool of this type; null when it doesn't fit.</summary>
    public static object? Convert(JsonNode value, Type type)
    {
        var kind = value.GetValueKind();
        if (type == typeof(bool))
            return kind switch { JsonValueKind.True => true, JsonValueKind.False => false, _ => null };
        if (kind != JsonValueKind.Number)
            return null;
        if (type == typeof(int) && value.AsValue().TryGetValue<int>(out var whole))
            return whole;
        var text = value.ToJsonString();
        if (type == typeof(float))
            return float.Parse(text, CultureInfo.InvariantCulture) is var single && float.IsFinite(single) ? single : null;
        if (type == typeof(double))
            return double.Parse(text, CultureInfo.InvariantCulture) is var twice && double.IsFinite(twice) ? twice : null;
        if (!decimal.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var exact))
            return null;
        try
        {
            return System.Convert.ChangeType(type == typeof(decimal) ? exact : Math.Round(exact), type, CultureInfo.InvariantCulture);
        }
        catch (Exception e) when (e is OverflowException or InvalidCastException)
        {
            return null;
        }
    }
}
