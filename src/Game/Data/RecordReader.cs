using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Duskroll.Data;

/// Fills records from the files of the content, by stored member name without its leading underscore. What a file doesn't
/// name keeps its value. A fault doesn't end the reading: all are gathered, each with its place.
internal sealed class RecordReader(JsonStrategy strategy)
{
    private static readonly ConcurrentDictionary<Type, Dictionary<string, FieldInfo>> _members = new();

    private readonly JsonStrategy _strategy = strategy;

    public List<string> Faults { get; } = [];

    public void Fault(string place, string fault) => Faults.Add($"{place}: {fault}");

    public void Fill(object target, JsonElement json, string place)
    {
        var members = _members.GetOrAdd(target.GetType(), ListMembers);
        var named = new HashSet<string>();
        foreach (var property in json.EnumerateObject())
        {
            var inside = $"{place}.{property.Name}";
            if (!named.Add(property.Name))
                Fault(inside, "it is there twice");
            else if (members.TryGetValue(property.Name, out var member))
                member.SetValue(target, Read(member.FieldType, property.Value, member.GetValue(target), inside));
            else
                Fault(inside, $"{target.GetType().Name} has no such field");
        }
        (target as IAfterReading)?.AfterReading();
    }

    private static Dictionary<string, FieldInfo> ListMembers(Type type)
    {
        var found = new Dictionary<string, FieldInfo>(StringComparer.OrdinalIgnoreCase);
        for (var at = type; at != null && at != typeof(object); at = at.BaseType)
        {
            foreach (var field in at.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
            {
                if (!field.Name.StartsWith('<') && !field.IsDefined(typeof(NonSerializedAttribute)))
                    found.TryAdd(field.Name.TrimStart('_'), field);
            }
        }
        return found;
    }

    /// The member's new value, or the current one where the file's value doesn't fit.
    private object? Read(Type type, JsonElement json, object? current, string place)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (json.ValueKind == JsonValueKind.Array && type.IsAssignableTo(typeof(IList)))
            return ReadList(type, json, place);
        if (json.ValueKind == JsonValueKind.Object && !type.IsPrimitive && type != typeof(string) && !type.IsAssignableTo(typeof(DataRecord)))
        {
            var target = current ?? Activator.CreateInstance(type, nonPublic: true)!;
            Fill(target, json, place);
            return target;
        }
        try
        {
            if (type == typeof(int) && json.ValueKind == JsonValueKind.Number && json.GetDouble() % 1 != 0)
                throw new InvalidCastException($"{json} is no whole number");
            return _strategy.DeserializeObject(JsonNode.Parse(json.GetRawText()), type);
        }
        catch (InvalidCastException e)
        {
            Fault(place, e.Message);
            return current;
        }
    }

    private IList ReadList(Type type, JsonElement json, string place)
    {
        var of = type.GetElementType() ?? type.GetGenericArguments()[0];
        var items = new List<object>();
        foreach (var item in json.EnumerateArray())
        {
            if (Read(of, item, of.IsValueType ? Activator.CreateInstance(of) : null, $"{place}[{items.Count}]") is { } value)
                items.Add(value);
        }
        var array = Array.CreateInstance(of, items.Count);
        ((IList)items).CopyTo(array, 0);
        return type.IsArray ? array : (IList)Activator.CreateInstance(type, array)!;
    }
}
