/*
 * Converts recursively in both directions, with the type choosing the path. Reading goes through
 * Convert, which settles known types, null and scalars and hands arrays and objects to ListOf,
 * DictionaryOf and RecordOf; these call it back through Within, so that an error message collects
 * the path to the bad value. Writing is SerializeObject calling itself, while Overwrite changes a
 * living record in place. A misfit travels as an InvalidCastException: it ends a whole
 * deserialization, but costs Overwrite just the one field.
 */
using System.Collections;
using System.Globalization;
using System.Runtime.CompilerServices;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Duskroll.Engine.Serialization;

/// <summary>Maps JSON to records and back. Derive from it to support more types, which then also work as dictionary keys.</summary>
public class JsonStrategy
{
    /// <summary>
    /// The F digits drop trailing zeros and, when none are left, the point too: half a second is
    /// written as .5, a whole one without a fraction.
    /// </summary>
    private const string DateForm = "yyyy-MM-dd'T'HH:mm:ss.FFFFFFF";

    /// <summary>Converts a value to the given type. Fields are matched by public name, case-sensitively; unknown members are ignored, and
    /// missing ones keep the constructor's value.</summary>
    public object? DeserializeObject(JsonNode? value, Type type) => Convert(value, type, stored: false);

    /// <summary>Converts a value to JSON: records by their public fields or, with <paramref name="stored"/>, all stored ones; enums by
    /// name, dates in UTC.</summary>
    public JsonNode? SerializeObject(object? value, bool stored = false)
    {
        switch (value)
        {
            case null:
                return null;
            case JsonNode node:
                // A node can have only one parent, so one that already sits in a tree is cloned; a
                // free one is handed over itself, not copied.
                return node.Parent == null ? node : node.DeepClone();
            case Enum member:
                return SerializeEnum(member);
        }
        if (PlainValue(value) is { } plain)
            return plain;
        // This comes before the collection checks, so an override can also claim enumerable types.
        // It isn't asked about null, JSON nodes, enums and plain values, which are settled above.
        if (TrySerializeKnownTypes(value, out var known))
            return known;
        // Dictionaries are enumerable too and must be caught before the list case, which would
        // write them as arrays of entries.
        if (value is IDictionary dictionary)
        {
            var item = new JsonObject();
            foreach (DictionaryEntry entry in dictionary)
                item[KeyText(entry.Key)] = SerializeObject(entry.Value, stored);
            return item;
        }
        if (value is IEnumerable list)
            return new JsonArray([.. list.Cast<object?>().Select(item => SerializeObject(item, stored))]);
        var record = new JsonObject();
        foreach (var (name, member) in JsonMembers.Of(value.GetType(), stored))
            record[name] = SerializeObject(member.Get(value), stored);
        return record;
    }

    /// <summary>See <see cref="Json.Overwrite"/>.</summary>
    public void Overwrite(object record, JsonObject values)
    {
        var members = JsonMembers.Of(record.GetType(), stored: true);
        foreach (var (name, value) in values)
        {
            if (!members.TryGetValue(name, out var member))
                continue;
            try
            {
                // An object for an existing record is merged into it, so the instance and its
                // unmentioned fields survive. Lists and dictionaries are replaced as a whole.
                if (value is JsonObject nested && member.Get(record) is { } living && IsPlainRecord(living.GetType()))
                {
                    Overwrite(living, nested);
                    // Get returned a boxed copy of the struct, so the changed copy must be written
                    // back.
                    if (member.Type.IsValueType)
                        member.Set(record, living);
                }
                else
                {
                    Set(record, member, Convert(value, member.Type, stored: true));
                }
            }
            catch (InvalidCastException e)
            {
                Log.Warning($"{record.GetType().Name}.{name} is not overwritten: {e.Message}");
            }
        }
    }

    /// <summary>Converts values to types that need special handling. The value can also be a member name that becomes a dictionary key.
    /// Throws an <see cref="InvalidCastException"/> when it doesn't fit.</summary>
    protected internal virtual bool TryDeserializeKnownTypes(JsonNode? value, Type type, out object? result)
    {
        // A null result means not handled, and Convert goes on. An override can be asked twice
        // with the same arguments, since Convert repeats the call after the nullable check even if
        // there was nothing to unwrap.
        result = null;
        if (type == typeof(Guid) && value != null)
            result = Guid.TryParse(TextOf(value, type), out var guid) ? guid : throw Misfit(value, type);
        else if (type == typeof(DateTime) && value != null)
            result = DateOf(value, type);
        else if (type == typeof(DateTimeOffset) && value != null)
            result = new DateTimeOffset(DateOf(value, type));
        return result != null;
    }

    /// <summary>The inverse of <see cref="TryDeserializeKnownTypes"/>.</summary>
    protected virtual bool TrySerializeKnownTypes(object value, out JsonNode? result)
    {
        // A date of unspecified kind is written unchanged with a Z, thus treated as UTC; 14:00
        // local time at UTC+2 becomes 12:00.
        result = value switch
        {
            Guid guid => guid.ToString("D"),
            DateTime date => (date.Kind == DateTimeKind.Local ? date.ToUniversalTime() : date).ToString(
                DateForm + "'Z'", CultureInfo.InvariantCulture),
            DateTimeOffset date => date.UtcDateTime.ToString(DateForm + "'Z'", CultureInfo.InvariantCulture),
            _ => null,
        };
        return result != null;
    }

    protected virtual JsonNode? SerializeEnum(Enum value) => value.ToString();

    /// <summary>Exception for a value that can't be converted to the type.</summary>
    protected static InvalidCastException Misfit(JsonNode? value, Type type)
    {
        var text = value?.ToJsonString() ?? "null";
        return new InvalidCastException($"{(text.Length > 60 ? text[..60] + "…" : text)} is no {type.Name}");
    }

    protected static string TextOf(JsonNode value, Type type) =>
        value is JsonValue plain && plain.TryGetValue<string>(out var text) ? text : throw Misfit(value, type);

    private static JsonValue? PlainValue(object value) => value switch
    {
        string x => JsonValue.Create(x),
        bool x => JsonValue.Create(x),
        int x => JsonValue.Create(x),
        long x => JsonValue.Create(x),
        float x => JsonValue.Create(x),
        double x => JsonValue.Create(x),
        decimal x => JsonValue.Create(x),
        ulong x => JsonValue.Create(x),
        uint or short or ushort or byte or sbyte => JsonValue.Create(System.Convert.ToInt64(value, CultureInfo.InvariantCulture)),
        _ => null,
    };

    /// <summary>
    /// K accepts Z, an offset or nothing, and nothing counts as UTC: 12:00:00+02:00 and 10:00:00
    /// both give 10:00 UTC.
    /// </summary>
    private static DateTime DateOf(JsonNode value, Type type) =>
        DateTime.TryParseExact(TextOf(value, type), DateForm + "K", CultureInfo.InvariantCulture,
            DateTimeStyles.AdjustToUniversal | DateTimeStyles.AssumeUniversal, out var date)
            ? date
            : throw Misfit(value, type);

    private static bool IsPlainRecord(Type type) =>
        !type.IsPrimitive && !type.IsEnum && type != typeof(string) && !type.IsAssignableTo(typeof(IEnumerable))
            && !type.IsAssignableTo(typeof(Delegate));

    private static void Set(object record, StoredMember member, object? value)
    {
        // Null for a non-nullable value type is skipped, so the field keeps its value, for example
        // the constructor's. For a tunable, Type is the inner type, and its setter couldn't unbox
        // null.
        if (value != null || !member.Type.IsValueType || Nullable.GetUnderlyingType(member.Type) != null)
            member.Set(record, value);
    }

    /// <summary>
    /// Only a key that serializes to a JSON scalar has a name: the int 3 gives "3", and text is
    /// used without its JSON quotes.
    /// </summary>
    private string KeyText(object key) => SerializeObject(key) is JsonValue value
        ? value.GetValueKind() == JsonValueKind.String ? value.GetValue<string>() : value.ToJsonString()
        : throw new InvalidCastException($"{key.GetType().Name} can't be the name of a member");

    private static JsonNode? KeyOf(string name, Type type)
    {
        // JsonNumbers makes an int only from a number node, so "12" is parsed into one for such a
        // key. Enum and Guid keys aren't primitive and stay text.
        var number = type.IsPrimitive && double.TryParse(name, NumberStyles.Float, CultureInfo.InvariantCulture, out _);
        return number ? Json.Parse(name) : JsonValue.Create(name);
    }

    private object? Convert(JsonNode? value, Type type, bool stored)
    {
        // This comes even before the null check, so an override can map null to a value.
        if (TryDeserializeKnownTypes(value, type, out var known))
            return known;
        if (value == null)
            return null;
        type = Nullable.GetUnderlyingType(type) is { } inner ? inner : type;
        // A field of type JsonNode or object gets the node itself, not a copy, so it can still be
        // attached to its document.
        if (type.IsInstanceOfType(value))
            return value;
        if (type == typeof(string))
            return TextOf(value, type);
        if (type.IsEnum)
            return EnumOf(value, type);
        if (type.IsPrimitive || type == typeof(decimal))
            return JsonNumbers.Convert(value, type) ?? throw Misfit(value, type);
        // Nullable types are converted like the type they wrap.
        if (TryDeserializeKnownTypes(value, type, out known))
            return known;
        return value switch
        {
            JsonArray list => ListOf(list, type, stored),
            JsonObject item when JsonMembers.KeyAndValue(type) is { } pair => DictionaryOf(item, type, pair.Key, pair.Value, stored),
            JsonObject item => RecordOf(item, type, stored),
            _ => throw Misfit(value, type),
        };
    }

    private static object EnumOf(JsonNode value, Type type)
    {
        if (value.GetValueKind() == JsonValueKind.Number)
            return Enum.ToObject(type, JsonNumbers.Convert(value, typeof(long)) ?? throw Misfit(value, type));
        var text = TextOf(value, type);
        // Names are case-sensitive. Digits as text are accepted too, because ToString writes an
        // undefined enum value that way, such as "7".
        return Enum.IsDefined(type, text) || long.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out _)
            ? Enum.Parse(type, text)
            : throw Misfit(value, type);
    }

    private object ListOf(JsonArray values, Type type, bool stored)
    {
        var itemType = JsonMembers.ItemOf(type) ?? throw Misfit(values, type);
        var items = Array.CreateInstance(itemType, values.Count);
        for (var i = 0; i < values.Count; i++)
        {
            // A null item leaves the element at the array's default, such as 0 for an int.
            if (Within($"[{i}]", values[i], itemType, stored) is { } item)
                items.SetValue(item, i);
        }
        return type.IsArray ? items : JsonMembers.MakeList(type, itemType, items);
    }

    private IDictionary DictionaryOf(JsonObject values, Type type, Type keyType, Type valueType, bool stored)
    {
        var dictionary = (IDictionary)JsonMembers.Make(type.IsInterface ? typeof(Dictionary<,>).MakeGenericType(keyType, valueType) : type);
        // IDictionary rejects null for a value type such as int, so a null entry is stored as 0
        // there.
        var none = valueType.IsValueType ? RuntimeHelpers.GetUninitializedObject(valueType) : null;
        foreach (var (name, value) in values)
        {
            var key = keyType == typeof(string) ? name : Within(name, KeyOf(name, keyType), keyType, stored);
            dictionary[key!] = Within(name, value, valueType, stored) ?? none;
        }
        return dictionary;
    }

    private object RecordOf(JsonObject values, Type type, bool stored)
    {
        // The record stays boxed as an object, so for a struct, too, each Set changes this same
        // instance.
        var record = JsonMembers.Make(type);
        var members = JsonMembers.Of(type, stored);
        foreach (var (name, value) in values)
        {
            if (members.TryGetValue(name, out var member))
                Set(record, member, Within($"{type.Name}.{name}", value, member.Type, stored));
        }
        return record;
    }

    /// <summary>Converts a nested value; an error names its position.</summary>
    private object? Within(string place, JsonNode? value, Type type, bool stored)
    {
        try
        {
            // Wrapping on the way out puts the outer places first, as in: Level.Spawns: [2]: "x"
            // is no Int32.
            return Convert(value, type, stored);
        }
        catch (InvalidCastException e)
        {
            throw new InvalidCastException($"{place}: {e.Message}", e);
        }
    }
}
