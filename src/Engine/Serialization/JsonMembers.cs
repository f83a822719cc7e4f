/*
 * Answers the reflection questions that JsonStrategy asks while it converts: which fields a record
 * has, what a collection holds and how to create an instance. Field tables are built once per type
 * and mode, from the base class down, and kept in a concurrent cache. Answers about collections
 * are worked out anew on each call.
 */
using System.Collections.Concurrent;
using System.Reflection;

namespace Duskroll.Engine.Serialization;

/// <summary>Reflection cache for JSON: a type's fields, item types of lists, key and value types of dictionaries.</summary>
internal static class JsonMembers
{
    private const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    /// <summary>
    /// Callers get the cached table itself, so they must only read it; Find copies the parent's
    /// table before adding to it.
    /// </summary>
    private static readonly ConcurrentDictionary<(Type, bool), Dictionary<string, StoredMember>> _fields = new();

    /// <summary>The public fields by name, base class first; with <paramref name="stored"/> also private ones, except events and fields
    /// marked <see cref="NonSerializedAttribute"/>.</summary>
    public static Dictionary<string, StoredMember> Of(Type type, bool stored) =>
        _fields.GetOrAdd((type, stored), static key => Find(key.Item1, key.Item2));

    public static Type? ItemOf(Type type) =>
        type.IsArray ? type.GetElementType() : Generic(type, typeof(IEnumerable<>))?.GetGenericArguments()[0];

    public static (Type Key, Type Value)? KeyAndValue(Type type) =>
        (Generic(type, typeof(IDictionary<,>))
            ?? Generic(type, typeof(IReadOnlyDictionary<,>)))?.GetGenericArguments() is [var key, var value]
            ? (key, value)
            : null;

    /// <summary>
    /// The brackets pass the array as one constructor argument; a string[] passed directly would be
    /// spread over several.
    /// </summary>
    public static object MakeList(Type type, Type item, Array items) =>
        Activator.CreateInstance(type.IsInterface ? typeof(List<>).MakeGenericType(item) : type, [items])!;

    public static object Make(Type type)
    {
        if (type.IsAbstract
            || (!type.IsValueType && type.GetConstructor(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, []) == null))
            throw new InvalidCastException($"{type.Name} can't be made from JSON");
        return Activator.CreateInstance(type, nonPublic: true)!;
    }

    private static Type? Generic(Type type, Type open) =>
        type.IsGenericType && type.GetGenericTypeDefinition() == open
            ? type
            : type.GetInterfaces().FirstOrDefault(i => i.IsGenericType && i.GetGenericTypeDefinition() == open);

    private static Dictionary<string, StoredMember> Find(Type type, bool stored)
    {
        // Reflection doesn't return a base class's private fields for a derived type, so each
        // level reads its own and adds them to a copy of its parent's. A field of the same name
        // replaces the inherited one.
        var found = type.BaseType is { } parent && parent != typeof(object)
            ? new(Of(parent, stored))
            : new Dictionary<string, StoredMember>();
        foreach (var field in type.GetFields(Own))
        {
            // Backing fields of auto-properties, named like <Name>k__BackingField, are left out
            // here.
            if (field.IsPublic || (stored && !field.Name.StartsWith('<')))
            {
                if (!field.FieldType.IsAssignableTo(typeof(Delegate)) && !field.IsDefined(typeof(NonSerializedAttribute)))
                    found[field.Name] = new(field);
            }
        }
        return found;
    }
}
