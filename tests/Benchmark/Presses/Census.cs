using System.Reflection;
using Duskroll.Engine.Assets;
using Duskroll.Engine.Interface.Painting;
using Duskroll.LocalServer.Rooms;
using Duskroll.Services.Modules;
using Duskroll.Social.Chat;
using Duskroll.Social.Chat.Windows;

namespace Duskroll.Benchmark.Presses;

/// <summary>Memory leak detection: counts all reachable objects of a run by class, and event handlers by their method.</summary>
internal sealed class Census
{
    /// <summary>Not followed: the atlas keeps pictures until it is full.</summary>
    private const string Painted = "Atlas";

    private static readonly Dictionary<Type, FieldInfo[]> _fields = [];

    /// <summary>Each object with the one that references it.</summary>
    private readonly Dictionary<object, object?> _found = new(ReferenceEqualityComparer.Instance);

    public Census(object root)
    {
        var open = new Queue<(object Item, object? From)>();
        open.Enqueue((root, null));
        while (open.TryDequeue(out var next))
        {
            var (item, from) = next;
            var type = item.GetType();
            if (!type.IsValueType)
            {
                if (!_found.TryAdd(item, from))
                    continue;
                // Other libraries have caches, and lists allocate their array with the first item, so only own objects are counted.
                if (item is Delegate || (item is not Array && IsOurs(type) && !IsPart(item)))
                {
                    var kind = Name(item);
                    Counts[kind] = Counts.GetValueOrDefault(kind) + 1;
                }
                from = item;
            }
            if (item is Array array)
            {
                if (MayHold(type.GetElementType()!))
                {
                    foreach (var element in array)
                        Open(element, from);
                }
                continue;
            }
            foreach (var field in GetFields(type))
                Open(field.GetValue(item), from);
        }

        void Open(object? found, object? from)
        {
            // Skips caches with a limit (events, chat), content that is loaded once for each name, and the servers.
            if (found is not (null or string or Type or MemberInfo or Assembly or System.Threading.Thread or WeakReference or TimeProvider
                or EventRecorder or MessageBoard or MessageInfo or PressedGame or Room or Picture or PaintPage or AssetStore)
                && found.GetType().Name != Painted)
                open.Enqueue((found, from));
        }
    }

    public Dictionary<string, int> Counts { get; } = [];

    /// <summary>Returns the chain of references to a new object of this kind.</summary>
    public string Explain(string kind, Census before)
    {
        var way = new List<string>();
        for (var item = _found.Keys.LastOrDefault(item => !before._found.ContainsKey(item) && Name(item) == kind);
            item != null && way.Count < 14; item = _found[item])
            way.Add(Name(item));
        return string.Join(" < ", way);
    }

    private static bool IsOurs(Type type) => type.Assembly.GetName().Name!.StartsWith(nameof(Duskroll), StringComparison.Ordinal);

    /// <summary>Parts of widgets, which are created on demand and never outlive them.</summary>
    private static bool IsPart(object item) => item is not Component
        && item.GetType().Namespace is "Duskroll.Engine.Interface" or "Duskroll.Engine.Text";

    private static string Name(object item)
    {
        var type = item.GetType();
        return item is Delegate { HasSingleTarget: true } call
            ? $"call of {call.Method.DeclaringType?.Name}.{call.Method.Name}"
            : $"{type.DeclaringType?.Name}{(type.DeclaringType == null ? "" : ".")}{type.Name}"
                + (type.IsGenericType ? $"<{string.Join(", ", type.GetGenericArguments().Select(static t => t.Name))}>" : "");
    }

    /// <summary>Structs may contain references, too.</summary>
    private static bool MayHold(Type type) => !type.IsPointer && !type.IsPrimitive && !type.IsEnum && type != typeof(string)
        && (!type.IsValueType || GetFields(type).Length > 0);

    private static FieldInfo[] GetFields(Type type)
    {
        if (_fields.TryGetValue(type, out var known))
            return known;
        _fields[type] = [];
        var fields = new List<FieldInfo>();
        for (var owner = type; owner != null; owner = owner.BaseType)
            fields.AddRange(
                owner.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
                .Where(static field => !field.FieldType.IsByRefLike && MayHold(field.FieldType)));
        return _fields[type] = [.. fields];
    }
}
