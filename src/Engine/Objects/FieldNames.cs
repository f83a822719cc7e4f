/*
 * Names layout objects by reflection: the Component constructor calls Apply after Build, and
 * objects still called after their type get the name of the field holding them.
 */
using System.Collections.Concurrent;
using System.Reflection;

namespace Duskroll.Engine.Objects;

/// <summary>Names the objects of a layout after the fields that hold them, so that tests can find controls by name.</summary>
internal static class FieldNames
{
    private static readonly ConcurrentDictionary<Type, FieldInfo[]> _fields = new();

    public static void Apply(Component owner)
    {
        foreach (var field in _fields.GetOrAdd(owner.GetType(), Find))
        {
            // OwnObject is read because Object would create a missing one. A field _startButton
            // gives "StartButton".
            if (field.GetValue(owner) is Component { OwnObject: { } item } component && item.Name == component.GetType().Name)
                item.Name = char.ToUpperInvariant(field.Name.TrimStart('_')[0]) + field.Name.TrimStart('_')[1..];
        }
    }

    private static FieldInfo[] Find(Type type)
    {
        var found = new List<FieldInfo>();
        // Reflection omits a base type's private fields, so the loop visits each level up to
        // Component.
        for (var at = type; at != null && at != typeof(Component); at = at.BaseType)
        {
            found.AddRange(at.GetFields(BindingFlags.Instance | BindingFlags.DeclaredOnly | BindingFlags.NonPublic | BindingFlags.Public)
                .Where(f => f.FieldType.IsAssignableTo(typeof(Component)) && !f.Name.StartsWith('<')));
        }
        return [.. found];
    }
}
