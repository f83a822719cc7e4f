using System.Collections;
using System.Collections.Concurrent;
using System.Globalization;
using System.Reflection;
using System.Text.Json;
using Duskroll.Core.Assets;
using Duskroll.Data.Modifiers;

namespace Duskroll.Data;

/// Writes JSON values into objects by stored member name: into private members too, and member by member, so that what no
/// key names keeps its value. It goes on after a fault and gathers all of them.
internal sealed class RecordReader(Records records, bool content)
{
    private const BindingFlags Stored = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    private static readonly ConcurrentDictionary<Type, FieldInfo[]> _members = new();

    private readonly Records _records = records;

    /// Whether a file of the content is read: there a member's leading underscore may be left out, and a key that names
    /// no member is a fault. The server's keys are exact, and what this version doesn't know is ignored.
    private readonly bool _content = content;

    public List<string> Faults { get; } = [];

    public void Fill(object target, JsonElement json, string place)
    {
        if (json.ValueKind != JsonValueKind.Object)
        {
            Fault(place, $"{Describe(json)} is no object");
            return;
        }
        var named = new HashSet<string>();
        foreach (var property in json.EnumerateObject())
        {
            var inside = $"{place}.{property.Name}";
            if (!named.Add(property.Name))
                Fault(inside, "it is named twice");
            else if (Find(target.GetType(), property.Name) is { } member)
                member.SetValue(target, Read(member.FieldType, property.Value, member.GetValue(target), inside));
            else if (_content)
                Fault(inside, $"{target.GetType().Name} has no such field");
        }
        (target as IAfterReading)?.AfterReading();
    }

    public void Fault(string place, string fault) => Faults.Add($"{place}: {fault}");

    private FieldInfo? Find(Type type, string name)
    {
        var members = _members.GetOrAdd(type, ListMembers);
        return _content
            ? Array.Find(members, m => string.Equals(m.Name.TrimStart('_'), name.TrimStart('_'), StringComparison.OrdinalIgnoreCase))
            : Array.Find(members, m => m.Name == name);
    }

    private static FieldInfo[] ListMembers(Type type)
    {
        var found = new List<FieldInfo>();
        for (var at = type; at != null && at != typeof(object); at = at.BaseType)
        {
            found.AddRange(at.GetFields(Stored).Where(field =>
                !field.Name.StartsWith('<') && field.Name != "_overrides" && !field.FieldType.IsAssignableTo(typeof(Delegate))));
        }
        return [.. found];
    }

    /// Answers the member's new value: the current one where the JSON value doesn't fit.
    private object? Read(Type type, JsonElement json, object? current, string place)
    {
        if (Nullable.GetUnderlyingType(type) is { } optional)
            return json.ValueKind == JsonValueKind.Null ? null : Read(optional, json, current ?? Activator.CreateInstance(optional), place);
        if (json.ValueKind == JsonValueKind.Null && !type.IsValueType)
            return null;
        if (type.IsAssignableTo(typeof(DataRecord)))
            return Reference(type, json, current, place);
        if (type.IsArray || type.IsAssignableTo(typeof(IList)))
            return ReadList(type, json, current, place);
        if (ReadPlain(type, json) is { } value)
            return value;
        if (json.ValueKind == JsonValueKind.Object && !type.IsPrimitive && type != typeof(string))
        {
            var target = current ?? Activator.CreateInstance(type, nonPublic: true)!;
            Fill(target, json, place);
            return target;
        }
        Fault(place, $"{Describe(json)} is no {Expected(type)}");
        return current;
    }

    private object? ReadPlain(Type type, JsonElement json) => json.ValueKind switch
    {
        JsonValueKind.String => ReadText(type, json.GetString()!),
        JsonValueKind.Number => ReadNumber(type, json.GetDouble()),
        JsonValueKind.True or JsonValueKind.False when type == typeof(bool) => json.GetBoolean(),
        JsonValueKind.Array when type == typeof(Vector3) && json.GetArrayLength() == 3 =>
            new Vector3(json[0].GetSingle(), json[1].GetSingle(), json[2].GetSingle()),
        _ => null,
    };

    private static object? ReadNumber(Type type, double number)
    {
        if (type == typeof(float))
            return (float)number;
        if (type == typeof(int))
            return number == (int)number ? (int)number : null;
        return type == typeof(ScaleBias) ? ScaleBias.Scaled((float)number) : null;
    }

    private object? ReadText(Type type, string text)
    {
        if (type == typeof(string))
            return text;
        if (type == typeof(UniqueId))
            return UniqueId.TryParse(text, out var id) ? id : null;
        if (type == typeof(LocalizationKey))
            return new LocalizationKey(text);
        if (type == typeof(Picture))
            return new Picture(text);
        if (type == typeof(Template))
            return _records.TemplateOf(text);
        if (type == typeof(Color))
            return Color.TryParse(text, out var color) ? color : null;
        if (type == typeof(TimeSpan))
            return TimeSpan.TryParse(text, CultureInfo.InvariantCulture, out var time) ? time : null;
        if (type == typeof(Guid))
            return Guid.TryParse(text, out var guid) ? guid : null;
        if (type.IsEnum)
            return Enum.TryParse(type, text, ignoreCase: _content, out var value) && Enum.IsDefined(type, value) ? value : null;
        return type.IsAssignableTo(typeof(AssetId)) ? Activator.CreateInstance(type, text, 0) : null;
    }

    private object? ReadList(Type type, JsonElement json, object? current, string place)
    {
        if (json.ValueKind != JsonValueKind.Array)
        {
            Fault(place, $"{Describe(json)} is no list");
            return current;
        }
        var of = type.GetElementType() ?? type.GetGenericArguments()[0];
        var list = (IList)Activator.CreateInstance(typeof(List<>).MakeGenericType(of))!;
        var at = 0;
        foreach (var item in json.EnumerateArray())
        {
            var inside = $"{place}[{at++}]";
            if (Read(of, item, of.IsValueType ? Activator.CreateInstance(of) : null, inside) is { } value)
                list.Add(value);
        }
        if (!type.IsArray)
            return list;
        var array = Array.CreateInstance(of, list.Count);
        list.CopyTo(array, 0);
        return array;
    }

    private object? Reference(Type type, JsonElement json, object? current, string place)
    {
        if (json.ValueKind == JsonValueKind.String && _records.Find(type, json.GetString()!) is { } record)
            return record;
        Fault(place, $"there is no {type.Name} called {Describe(json)}");
        return current;
    }

    private static string Describe(JsonElement json)
    {
        var text = json.GetRawText();
        return text.Length <= 60 ? text : text[..57] + "...";
    }

    private static string Expected(Type type) =>
        type == typeof(int) ? "whole number"
        : type == typeof(float) ? "number"
        : type == typeof(bool) ? "true or false"
        : type == typeof(string) ? "text"
        : type == typeof(UniqueId) ? "identifier"
        : type == typeof(TimeSpan) ? "time (days.hours:minutes:seconds)"
        : type == typeof(Color) ? "colour (#RRGGBB)"
        : type.IsEnum ? $"one of {string.Join(", ", Enum.GetNames(type))}"
        : type.Name;
}
