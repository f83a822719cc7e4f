/*
 * Converts single JSON values to the game's own types for RecordReader. TryDeserializeKnownTypes
 * picks a conversion by the kind of JSON value and the wanted type, with FromText for strings. A
 * null result means that none applied, and the base class gets its turn. Records and templates
 * come from the Records instance that owns this strategy.
 */
using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;
using Duskroll.Core.Assets;
using Duskroll.Data.Modifiers;

namespace Duskroll.Data;

/// <summary>JSON conversion for data files: records by name or id; texts, pictures and templates by name; modifiers as a factor (1.2) or as
/// an amount to add ("+20").</summary>
internal sealed class RecordStrategy(Records records) : JsonStrategy
{
    private readonly Records _records = records;

    protected override bool TryDeserializeKnownTypes(JsonNode? value, Type type, out object? result)
    {
        result = value?.GetValueKind() switch
        {
            JsonValueKind.String => FromText(value.GetValue<string>(), type),
            JsonValueKind.Number when type == typeof(ScaleBias) => ScaleBias.Scaled(value.GetValue<float>()),
            JsonValueKind.Array when type == typeof(Vector2) && value.AsArray() is { Count: 2 } list =>
                new Vector2(list[0]!.GetValue<float>(), list[1]!.GetValue<float>()),
            JsonValueKind.Array when type == typeof(Vector3) && value.AsArray() is { Count: 3 } list =>
                new Vector3(list[0]!.GetValue<float>(), list[1]!.GetValue<float>(), list[2]!.GetValue<float>()),
            _ => null,
        };
        // An unknown name stops here instead of going on to the base class. RecordReader turns the
        // exception into a fault and keeps the field's value. JSON null is exempt.
        if (result == null && value != null && type.IsAssignableTo(typeof(DataRecord)))
            throw new InvalidCastException($"there is no {type.Name} called {value.ToJsonString()}");
        return result != null || base.TryDeserializeKnownTypes(value, type, out result);
    }

    private object? FromText(string text, Type type)
    {
        // This also finds records that are still unfilled, since Records creates them all before
        // it fills any.
        if (type.IsAssignableTo(typeof(DataRecord)))
            return _records.Find(type, text);
        if (type.IsAssignableTo(typeof(AssetId)))
            return Activator.CreateInstance(type, text, 0);
        // These types must match exactly, unlike the two above, which include derived ones. Text
        // that fails to parse gives null.
        return type switch
        {
            _ when type == typeof(UniqueId) => UniqueId.TryParse(text, out var id) ? id : null,
            _ when type == typeof(LocalizationKey) => new LocalizationKey(text),
            _ when type == typeof(Picture) => new Picture(text),
            _ when type == typeof(Template) => _records.TemplateOf(text),
            _ when type == typeof(Color) => Color.TryParse(text, out var color) ? color : null,
            _ when type == typeof(TimeSpan) => TimeSpan.TryParse(text, CultureInfo.InvariantCulture, out var time) ? time : null,
            _ when type == typeof(ScaleBias) => Bias(text),
            _ => null,
        };
    }

    /// <summary>
    /// "-5" gives a bias of -5, while "5" without a sign gives null and so goes on to the base
    /// class.
    /// </summary>
    private static object? Bias(string text) =>
        text.StartsWith('+') || text.StartsWith('-')
            ? float.TryParse(text, CultureInfo.InvariantCulture, out var bias) ? ScaleBias.Biased(bias) : null
            : null;
}
