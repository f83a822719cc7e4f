/*
 * Turns parsed JSON into field values by reflection. Fill finds the field for each JSON member and
 * sets it to what Read makes of the value. Read calls Fill again for nested objects, ReadList for
 * lists, and the JsonStrategy for other values. A value that doesn't fit throws
 * InvalidCastException inside Read, which notes it in Faults and goes on, so Records can throw
 * them all together at the end.
 */
using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Duskroll.Data;

/// <summary>Fills records from JSON, by field name without the leading underscore. Missing members keep their value. Errors are collected,
/// so that all of them can be reported at once.</summary>
internal sealed class RecordReader(JsonStrategy strategy)
{
    private static readonly ConcurrentDictionary<Type, Dictionary<string, StoredMember>> _members = new();

    /// <summary>Classes of nested records, by the declared type and the class's name; null when there is none.</summary>
    private static readonly ConcurrentDictionary<(Type Declared, string Name), Type?> _inside = new();

    /// <summary>Member with the class of a nested record.</summary>
    private const string Class = "class";

    private readonly JsonStrategy _strategy = strategy;

    public List<string> Faults { get; } = [];

    public void Fault(string place, string fault) => Faults.Add($"{place}: {fault}");

    /// <summary>
    /// AfterReading runs last, when the target's own members are set. Other top-level records may
    /// still be empty then, because Records fills them one after another.
    /// </summary>
    public void Fill(object target, JsonElement json, string place)
    {
        var members = _members.GetOrAdd(target.GetType(), ListMembers);
        var named = new HashSet<string>();
        foreach (var property in json.EnumerateObject())
        {
            var inside = $"{place}.{property.Name}";
            // A record skips the member "class", which MakeInside has already used for nested
            // ones. In other objects it is looked up like any field.
            if (!named.Add(property.Name))
                Fault(inside, "it is there twice");
            else if (property.Name == Class && target is DataRecord)
                continue;
            else if (members.TryGetValue(property.Name, out var member))
                member.Set(target, Read(member.Type, property.Value, member.Get(target), inside));
            else
                Fault(inside, $"{target.GetType().Name} has no such field");
        }
        (target as IAfterReading)?.AfterReading();
    }

    private static Dictionary<string, StoredMember> ListMembers(Type type)
    {
        var found = new Dictionary<string, StoredMember>(StringComparer.OrdinalIgnoreCase);
        // A derived type doesn't list the private fields of its bases, so each level is asked for
        // its own. Going upwards with TryAdd lets the most derived of two equal names win.
        for (var at = type; at != null && at != typeof(object); at = at.BaseType)
        {
            foreach (var field in at.GetFields(
                BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
            {
                // Skips the backing fields of auto-properties, whose names start with '<'.
                // _maxAccumulated is stored as maxAccumulated.
                if (!field.Name.StartsWith('<') && !field.IsDefined(typeof(NonSerializedAttribute)))
                    found.TryAdd(field.Name.TrimStart('_'), new(field));
            }
        }
        return found;
    }

    /// <summary>Converts a JSON value to a field's type. Returns the current value when it doesn't fit.</summary>
    private object? Read(Type type, JsonElement json, object? current, string place)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (json.ValueKind == JsonValueKind.Array && type.IsAssignableTo(typeof(IList)))
            return ReadList(type, json, place);
        try
        {
            if (json.ValueKind == JsonValueKind.Object && !type.IsPrimitive && type != typeof(string))
            {
                // Nested records are new, while other objects reuse the current one, so members
                // missing in the JSON keep their value. A struct is filled in its box, which the
                // caller then stores in the field.
                var target = type.IsAssignableTo(typeof(DataRecord))
                    ? MakeInside(type, json, place)
                    : current ?? Activator.CreateInstance(type, nonPublic: true)!;
                Fill(target, json, place);
                return target;
            }
            // 2.0 passes as an int; 2.5 becomes a fault and the field keeps its value.
            if (type == typeof(int) && json.ValueKind == JsonValueKind.Number && json.GetDouble() % 1 != 0)
                throw new InvalidCastException($"{json} is no whole number");
            // JsonValue.Create accepts no arrays or objects, so these are parsed again from their
            // text.
            var value = json.ValueKind is JsonValueKind.Array or JsonValueKind.Object
                ? JsonNode.Parse(json.GetRawText())
                : JsonValue.Create(json);
            return _strategy.DeserializeObject(value, type);
        }
        catch (InvalidCastException e)
        {
            Fault(place, e.Message);
            return current;
        }
    }

    /// <summary>Creates a nested record, like the parts of a pack. Its name is its path.</summary>
    private static DataRecord MakeInside(Type type, JsonElement json, string place)
    {
        var name = json.TryGetProperty(Class, out var told) ? told.ToString() : type.Name;
        var found = _inside.GetOrAdd((type, name), static key => Array.Find(
                key.Declared.Assembly.GetTypes(), t => t.Name == key.Name && !t.IsAbstract && t.IsAssignableTo(key.Declared)))
            ?? throw new InvalidCastException($"there is no class {name} of {type.Name}");
        var record = (DataRecord)Activator.CreateInstance(found, nonPublic: true)!;
        // The place "packs.json: Starter.parts[0]" gives the name "Starter.parts[0]".
        record.Name = place[(place.IndexOf(' ') + 1)..];
        return record;
    }

    /// <summary>
    /// The JSON array replaces the current list instead of adding to it.
    /// </summary>
    private IList ReadList(Type type, JsonElement json, string place)
    {
        var of = type.GetElementType() ?? type.GetGenericArguments()[0];
        var items = new List<object>();
        foreach (var item in json.EnumerateArray())
        {
            // An element that can't be converted is left out if its type is a reference type;
            // otherwise the type's default value takes its place.
            if (Read(of, item, of.IsValueType ? Activator.CreateInstance(of) : null, $"{place}[{items.Count}]") is { } value)
                items.Add(value);
        }
        var array = Array.CreateInstance(of, items.Count);
        ((IList)items).CopyTo(array, 0);
        // The variable is an Array, not an object[], so the list's constructor gets it as a single
        // argument.
        return type.IsArray ? array : (IList)Activator.CreateInstance(type, array)!;
    }
}
