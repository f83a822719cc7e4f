/*
 * Walks compiled code from the entry points through a work queue and prints what it never arrived
 * at, with exit code 1 if anything is listed. Reach marks and queues a method; Follow reads what
 * its code references and hands that to Use, which leads back to Reach, Build or Make.
 * NoteOverrides has to cover all types before the first Reach, because Reach looks up a method's
 * overrides only once. When the queue is empty, Need fills needed, and the report is drawn from
 * reached, built and needed, which only ever grow.
 */
#:project ../src/Desktop/Desktop.csproj
#:property PublishAot=false

// Finds code that neither program can reach: dotnet run tools/unused.cs. Code that is found by reflection counts as used: records and JSON
// types, server routes, tiles at home, pages of the mail. Tests don't count. Code marked [Unused] or [ForTests], or in a folder named
// Unused, is skipped with its private parts, but reported if the game does use it.

using System.Reflection;
using System.Runtime.CompilerServices;
using Duskroll.Tools;
using static Duskroll.Tools.CompiledCode;

var own = Own;
var types = own.SelectMany(assembly => assembly.GetTypes()).ToList();
var named = types.Where(type => !type.IsNested).ToLookup(type => type.Name);
// Whatever is in built is in reached too, but not the other way round: a class that is only
// mentioned is reached and not built.
var (reached, built, due) = (new HashSet<MemberInfo>(), new HashSet<Type>(), new Queue<MethodBase>());
// Overrides and interface implementations count as reached together with the called method.
var (overrides, waiting) = (new Dictionary<MethodBase, List<MethodBase>>(), new Dictionary<Type, List<MethodBase>>());
foreach (var type in types)
    NoteOverrides(type);

// A library has no entry point, and Reach ignores null.
foreach (var assembly in own)
    Reach(assembly.EntryPoint);
foreach (var type in types)
{
    if (type.GetCustomAttributes().Any(mark => mark.GetType().Name is "HomePartAttribute" or "RecordFolderAttribute")
        || IsFoundByItsBase(type))
        Build(type);
    foreach (var method in type.GetMethods(All)
        .Where(method => method.GetCustomAttributes()
            .Any(mark => mark.GetType().Name is "RouteAttribute" or "ModuleInitializerAttribute" or "UnmanagedCallersOnlyAttribute")))
        Reach(method);
    // No call in the walked code has to lead to a route, so the types of its parameters are made
    // here, constructors included.
    foreach (var told in type.GetMethods(All)
        .Where(method => method.GetCustomAttributes().Any(mark => mark.GetType().Name == "RouteAttribute"))
        .SelectMany(method => method.GetParameters()))
        Make(told.ParameterType);
}
// Follow adds to the queue while it is drained. The loop ends because Reach queues a method only
// the first time that it marks it.
while (due.TryDequeue(out var method))
    Follow(method);

// The path is relative, so the tool must be started in the folder that holds content, or the
// enumeration throws.
var content = string.Concat(Directory.EnumerateFiles("content/data", "*.json", SearchOption.AllDirectories).Select(File.ReadAllText));
// Marked code, and the private members that it needs.
var needed = new HashSet<MemberInfo>();
foreach (var type in types)
{
    // IsUnused is false for constructors and virtual methods as well, so private members that
    // these reference become needed even if the walk never got to them.
    foreach (var member in type.GetMembers(All).Where(member => IsExcused(member) || !IsUnused(member)))
        Need(member);
}

var found = new List<string>();
foreach (var type in types.Where(type => !IsMade(type) && !type.IsEnum && !IsTold(type) && !HasOnlyNumbers(type))
    .OrderBy(type => type.FullName))
{
    // Only the outer type is reported when it is unused itself, not each type nested in it.
    if (type.IsNested && !IsSeen(type.DeclaringType!))
        continue;
    if (IsExcused(type))
    {
        // The outer type is known to be seen at this point, so if it is marked too, the report
        // already covers this one.
        if (IsSeen(type) && !(type.IsNested && IsExcused(type.DeclaringType!)))
            found.Add($"{type} is used after all");
    }
    else if (!IsSeen(type))
    {
        if (!needed.Contains(type) && !type.IsSubclassOf(typeof(Attribute)))
            found.Add($"{type}");
    }
    else
    {
        var members = type.GetMembers(All).Where(member => !IsMade(member)).ToLookup(IsExcused);
        // Nested types are left out because the outer loop gives them a turn of their own.
        found.AddRange(members[true].Where(member => member is not Type && PartsOf(member).Any(reached.Contains))
            .Select(member => $"{type}.{member.Name} is used after all"));
        // Overloads share a name and are listed once.
        found.AddRange(members[false].Where(IsUnused).Select(member => $"{type}.{member.Name}").Distinct());
    }
}
Console.WriteLine(found.Count == 0 ? "The game leads to all that isn't marked." : string.Join('\n', found));
return found.Count == 0 ? 0 : 1;

// A class counts as used only when it is instantiated; a reference isn't enough.
bool IsSeen(Type type) =>
    built.Contains(type)
        || (type is not { IsClass: true } or { IsAbstract: true, IsSealed: true }
            && (reached.Contains(type) || type.GetMembers(All).Any(reached.Contains)));

// A property is used as a whole: if its getter is reached, a setter that nobody calls isn't
// reported. Virtual methods aren't reported either, whether or not anything calls them.
bool IsUnused(MemberInfo member) => member switch
{
    MethodInfo { IsSpecialName: true } or EventInfo or FieldInfo { IsLiteral: true } => false,
    // Accessed by name, from JSON or content files.
    FieldInfo { IsPublic: true, Name: [>= 'a' and <= 'z', ..] } => false,
    FieldInfo { DeclaringType.Name: "Texts" } text when content.Contains($".{KeyOf(text.Name)}\"", StringComparison.Ordinal) => false,
    MethodInfo or PropertyInfo or FieldInfo =>
        PartsOf(member) is var parts
            && !parts.Any(part => reached.Contains(part) || needed.Contains(part) || part is MethodBase { IsVirtual: true }),
    _ => false,
};

// Turns a field name into the key in the content files: NewGameTitle becomes New-Game-Title, then
// new-game-title. Each capital after the first letter gets its own hyphen, so ABTest gives
// a-b-test.
static string KeyOf(string name) => string.Concat(name.Select((letter, i) => char.IsUpper(letter) && i > 0 ? $"-{letter}" : $"{letter}"))
    .ToLowerInvariant();

static IEnumerable<MemberInfo> PartsOf(MemberInfo member) => member switch
{
    PropertyInfo property => property.GetAccessors(true),
    EventInfo change => [change.AddMethod!, change.RemoveMethod!],
    // An extension property.
    MethodInfo { IsSpecialName: false, Name: ['g' or 's', 'e', 't', '_', .. var name] } =>
        member.DeclaringType!.GetMethods(All).Where(method => method.Name == "get_" + name || method.Name == "set_" + name),
    _ => [member],
};

// A mark on a type covers all that is nested in it, through the last condition. The accessors of
// an extension property don't carry its mark, so it is looked up by name on the property in the
// nested group.
static bool IsExcused(MemberInfo member) =>
    member.GetCustomAttributesData().Any(mark => mark.AttributeType.Name is "UnusedAttribute" or "ForTestsAttribute")
    || (member is Type { Namespace: { } folder } && folder.Split('.').Contains("Unused"))
    || (member is MethodInfo { IsSpecialName: false, Name: ['g' or 's', 'e', 't', '_', .. var name] }
        && member.DeclaringType!.GetNestedTypes(All).Any(group => group.GetProperty(name, All) is { } property && IsExcused(property)))
    || (member.DeclaringType is { } type && IsExcused(type));

// Marks the member's private helpers and the texts that it shows as needed.
void Need(MemberInfo member)
{
    foreach (var code in PartsOf(member).OfType<MethodBase>().SelectMany(FindNamed))
    {
        MemberInfo part = code is MethodBase method ? Plain(method) : code;
        var owner = part as Type ?? part.DeclaringType;
        // Only private or generated parts and texts are excused along with marked code. A public
        // method of an ordinary class that only marked code calls stays in the report.
        var isOwn = owner is { IsNestedPrivate: true } or { Name: "Texts" } || (owner != null && IsMade(owner))
            || part is MethodBase { IsPrivate: true } or FieldInfo { IsPrivate: true };
        // Add returns false for a part that was handled before, which also ends the recursion when
        // two helpers call each other.
        if (!isOwn || !needed.Add(part))
            continue;
        if (owner is { IsNestedPrivate: true })
            needed.Add(owner);
        Need(part);
    }
}

// Explicit implementations of generic interfaces have a '<' in their names too, so they are passed
// over like closures and backing fields.
static bool IsMade(MemberInfo member) => member.Name.Contains('<') || member.Name.StartsWith("__", StringComparison.Ordinal)
    || member.IsDefined(typeof(CompilerGeneratedAttribute));

// Types that are serialised by their members' names.
static bool IsTold(Type type) => type.Namespace?.StartsWith("Duskroll.Players.Records", StringComparison.Ordinal) == true
    || (type.IsNested && IsTold(type.DeclaringType!));

// Constants are inlined by the compiler and leave no reference.
static bool HasOnlyNumbers(Type type) => type.IsAbstract && type.IsSealed
    && type.GetMembers(All).All(member => member is FieldInfo { IsLiteral: true } or Type);

static bool IsFoundByItsBase(Type type)
{
    // Indirect descendants count as well, but an abstract type never does, since it can't be
    // instantiated.
    for (var over = type.BaseType; over != null && !type.IsAbstract; over = over.BaseType)
    {
        if (over.Name is "HomeController" or "MailPage" or "DataRecord" or "ModuleData")
            return true;
    }
    return false;
}

// Found by an attribute of the game's own; the compiler's are on most types.
bool IsMarked(Type type) => type.GetCustomAttributesData().Any(mark => own.Contains(mark.AttributeType.Assembly));

void NoteOverrides(Type type)
{
    foreach (var method in type.GetMethods(All).Where(method => method.IsVirtual))
    {
        // GetBaseDefinition goes to the root of the chain: if C overrides B's override of a method
        // in A, C's version is noted under A's.
        if (method.GetBaseDefinition() is var first && first != method)
            Note(first, method);
    }
    // GetInterfaceMap throws when it is called on an interface.
    if (type.IsInterface)
        return;
    foreach (var face in type.GetInterfaces())
    {
        // The target can be inherited from a base class. Expect then waits for that base, which
        // Build gets to from the derived type.
        var map = type.GetInterfaceMap(face);
        for (var i = 0; i < map.InterfaceMethods.Length; i++)
        {
            if (map.TargetMethods[i] is { } target)
                Note(map.InterfaceMethods[i], target);
        }
    }
}

void Note(MethodBase called, MethodBase meant)
{
    // Reach looks methods up in their plain form, so keys and values must be stored in that form
    // to be found.
    called = Plain(called);
    if (!overrides.TryGetValue(called, out var list))
        overrides[called] = list = [];
    list.Add(Plain(meant));
}

void Reach(MethodBase? method)
{
    if (method == null)
        return;
    method = Plain(method);
    if (method.DeclaringType is { } type)
    {
        // A constructor or static method needs no earlier instance, so it counts as building the
        // type. Calling an instance method proves only that the type is mentioned.
        if (method is ConstructorInfo || method.IsStatic)
            Build(type);
        else
            reached.Add(type);
    }
    if (!reached.Add(method))
        return;
    due.Enqueue(method);
    foreach (var meant in overrides.GetValueOrDefault(method) ?? [])
        Expect(meant);
}

// Called only once an instance of its class exists.
void Expect(MethodBase meant)
{
    var type = Definition(meant.DeclaringType!);
    // If the class is built later, Build takes the method from the waiting list, so the order in
    // which call and class are found doesn't matter.
    if (built.Contains(type))
        Reach(meant);
    else if (waiting.TryGetValue(type, out var list))
        list.Add(meant);
    else
        waiting[type] = [meant];
}

static Type Definition(Type type) => type.IsConstructedGenericType ? type.GetGenericTypeDefinition() : type;

void Build(Type type)
{
    type = Definition(type);
    // An array belongs to the assembly of its elements, hence the separate test. The type must
    // enter built before its waiting list is walked: Expect then goes straight to Reach instead of
    // adding to the list during its enumeration.
    if (type.IsArray || !own.Contains(type.Assembly) || !built.Add(type))
        return;
    reached.Add(type);
    foreach (var method in waiting.GetValueOrDefault(type) ?? [])
        Reach(method);
    // A type that an attribute names, such as a JSON converter.
    foreach (var other in type.GetCustomAttributesData().SelectMany(mark => mark.ConstructorArguments).Select(argument => argument.Value)
        .OfType<Type>())
        Make(other);
    // Other instance constructors are left to the code that calls them, so unused ones don't keep
    // their helpers alive.
    foreach (var constructor in type.GetConstructors(All)
        .Where(constructor => constructor.IsStatic || IsFoundByItsBase(type) || IsMarked(type)))
        Reach(constructor);
    // Overrides of framework methods are called by the framework.
    foreach (var method in type.GetMethods(All)
        .Where(method => method.IsVirtual && (method.GetBaseDefinition() is var first && !own.Contains(first.DeclaringType!.Assembly))))
        Reach(method);
    // Nothing in the game's own code has to call these, such as Dispose or the MoveNext of a state
    // machine.
    foreach (var face in type.GetInterfaces().Where(face => !own.Contains(face.Assembly)).Where(_ => !type.IsInterface))
    {
        foreach (var target in type.GetInterfaceMap(face).TargetMethods)
            Reach(target);
    }
    if (type.BaseType != null)
        Build(type.BaseType);
    reached.UnionWith(type.GetInterfaces().Select(Definition));
}

void Follow(MethodBase method)
{
    // The body of an async method or iterator is compiled into MoveNext of a separate type.
    // Building that type reaches MoveNext through its framework interface, and so the real body.
    foreach (var state in method.GetCustomAttributes<StateMachineAttribute>())
        Build(state.StateMachineType);
    var members = FindNamed(method).ToList();
    members.ForEach(Use);
    // A type that is instantiated by reflection is named in the same method.
    if (members.OfType<MethodBase>().Any(called => called.DeclaringType == typeof(Activator)))
        members.OfType<Type>().ToList().ForEach(Make);
}

// All members that a method's code references. Windows and templates can be referenced by name.
IEnumerable<MemberInfo> FindNamed(MethodBase method) =>
    NamedBy(method).SelectMany(name => name switch
    {
        MemberInfo member => [member],
        string text when named[text].FirstOrDefault() is { } asked => FindConstructors(asked),
        _ => Enumerable.Empty<MemberInfo>(),
    });

void Use(MemberInfo? member)
{
    switch (member)
    {
        case MethodBase method:
            // A generic method may instantiate its type arguments.
            foreach (var type in method.IsGenericMethod ? method.GetGenericArguments() : [])
                Make(type);
            // Covers arguments of the containing type: a call on List<Item> makes Item, although
            // List itself isn't the game's own.
            foreach (var type in method.DeclaringType?.GetGenericArguments() ?? [])
                Make(type);
            Reach(method);
            break;
        case FieldInfo field:
            // Touching a static field can run the static constructor, where its initialiser is,
            // and Build reaches that.
            if (field.IsStatic)
                Build(field.DeclaringType!);
            // A field of Box<int> is a different FieldInfo from the one of Box<>. The report lists
            // the members of the definition, so that one must be marked.
            reached.Add(field.DeclaringType is { IsConstructedGenericType: true } of
                ? of.GetGenericTypeDefinition().GetField(field.Name, All) ?? field
                : field);
            break;
        case Type type:
            // A cast or typeof doesn't create an instance, so the type isn't built here. Follow
            // makes it if the same method uses Activator.
            reached.Add(Definition(type));
            break;
    }
}

void Make(Type type)
{
    // A type parameter also reports the assembly that declares it, so the assembly test alone
    // would let it through.
    if (type.IsGenericParameter || type.IsArray || !own.Contains(type.Assembly))
        return;
    Build(type);
    foreach (var constructor in FindConstructors(type))
        Reach(constructor);
}

// Constructors that can be called by reflection.
static IEnumerable<ConstructorInfo> FindConstructors(Type type) =>
    Definition(type).GetConstructors(All)
        .Where(constructor => constructor.GetParameters().Length == 0 || type.GetConstructors(All & ~BindingFlags.Static).Length == 1);
