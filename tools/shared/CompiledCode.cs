using System.Reflection;
using System.Reflection.Emit;
using System.Runtime.CompilerServices;

namespace Duskroll.Tools;

/// <summary>Reads what a method's code names: for those who look at who calls whom.</summary>
internal static class CompiledCode
{
    public const BindingFlags All =
        BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance | BindingFlags.Static | BindingFlags.DeclaredOnly;

    private static readonly Dictionary<short, OpCode> _codes =
        typeof(OpCodes).GetFields().Select(static field => (OpCode)field.GetValue(null)!).ToDictionary(static code => code.Value);

    /// <summary>The game's own, from above, as far as they are here.</summary>
    public static Assembly[] Own { get; } =
    [
        .. new[] { "Duskroll", "Duskroll.Client", "Duskroll.LocalServer", "Duskroll.Game", "Duskroll.Engine" }
            .Where(static name => File.Exists(Path.Combine(AppContext.BaseDirectory, $"{name}.dll"))).Select(Assembly.Load),
    ];

    /// <summary>Members and texts, in their order. A routine's steps lie in a class that the compiler made, and count as its own.</summary>
    public static IEnumerable<object> NamedBy(MethodBase method)
    {
        foreach (var state in method.GetCustomAttributes<StateMachineAttribute>())
        {
            foreach (var step in state.StateMachineType.GetMethods(All))
                yield return step;
        }
        if (!Own.Contains(method.Module.Assembly) || method.GetMethodBody()?.GetILAsByteArray() is not { } body)
            yield break;
        var typeArguments = method.DeclaringType?.GetGenericArguments();
        var methodArguments = method.IsGenericMethod ? method.GetGenericArguments() : null;
        for (var at = 0; at < body.Length;)
        {
            var code = body[at++] is 0xFE ? _codes[(short)(0xFE00 | body[at++])] : _codes[body[at - 1]];
            if (code.OperandType == OperandType.InlineString)
                yield return method.Module.ResolveString(BitConverter.ToInt32(body, at));
            if (code.OperandType is OperandType.InlineMethod or OperandType.InlineField or OperandType.InlineTok or OperandType.InlineType
                && method.Module.ResolveMember(BitConverter.ToInt32(body, at), typeArguments, methodArguments) is { } member)
                yield return member;
            at += code.OperandType switch
            {
                OperandType.InlineNone => 0,
                OperandType.ShortInlineBrTarget or OperandType.ShortInlineI or OperandType.ShortInlineVar => 1,
                OperandType.InlineVar => 2,
                OperandType.InlineI8 or OperandType.InlineR => 8,
                OperandType.InlineSwitch => 4 + (4 * BitConverter.ToInt32(body, at)),
                _ => 4,
            };
        }
    }

    /// <summary>The definition of what is used with certain types.</summary>
    public static MethodBase Plain(MethodBase method)
    {
        if (method is MethodInfo { IsGenericMethod: true } generic)
            method = generic.GetGenericMethodDefinition();
        return method.DeclaringType is { IsConstructedGenericType: true } type
            ? type.GetGenericTypeDefinition().GetMembers(All).OfType<MethodBase>()
                .FirstOrDefault(other => other.MetadataToken == method.MetadataToken) ?? method
            : method;
    }
}
