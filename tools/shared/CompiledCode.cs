/*
 * Decodes the IL bytes of a method to find the members and strings it refers to. NamedBy walks the
 * bytes one instruction at a time, and _codes gives each instruction's operand type and so its
 * length. Bodies are read only from the assemblies in Own. Plain maps a method of a constructed
 * generic to its definition, so that references with different type arguments can be matched.
 */
using System.Reflection;
using System.Reflection.Emit;
using System.Runtime.CompilerServices;

namespace Duskroll.Tools;

/// <summary>Reads the members and strings that compiled code references, for tools that analyse calls.</summary>
internal static class CompiledCode
{
    public const BindingFlags All =
        BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance | BindingFlags.Static | BindingFlags.DeclaredOnly;

    private static readonly Dictionary<short, OpCode> _codes =
        typeof(OpCodes).GetFields().Select(static field => (OpCode)field.GetValue(null)!).ToDictionary(static code => code.Value);

    /// <summary>The game's own assemblies, as far as they are available.</summary>
    public static Assembly[] Own { get; } =
    [
        .. new[] { "Duskroll", "Duskroll.Client", "Duskroll.LocalServer", "Duskroll.Game", "Duskroll.Engine" }
            .Where(static name => File.Exists(Path.Combine(AppContext.BaseDirectory, $"{name}.dll"))).Select(Assembly.Load),
    ];

    /// <summary>Referenced members and strings, in order. The compiler-generated steps of a coroutine count as part of its
    /// method.</summary>
    public static IEnumerable<object> NamedBy(MethodBase method)
    {
        // Only the methods of the generated type are returned here, not what they refer to: for
        // that, a caller has to pass them to NamedBy in turn.
        foreach (var state in method.GetCustomAttributes<StateMachineAttribute>())
        {
            foreach (var step in state.StateMachineType.GetMethods(All))
                yield return step;
        }
        if (!Own.Contains(method.Module.Assembly) || method.GetMethodBody()?.GetILAsByteArray() is not { } body)
            yield break;
        var typeArguments = method.DeclaringType?.GetGenericArguments();
        // Constructors don't support GetGenericArguments, hence the check.
        var methodArguments = method.IsGenericMethod ? method.GetGenericArguments() : null;
        for (var at = 0; at < body.Length;)
        {
            // 0xFE starts a two-byte code: FE 01 is looked up as (short)0xFE01, a negative key as
            // in OpCode.Value. Other codes are the single byte just passed.
            var code = body[at++] is 0xFE ? _codes[(short)(0xFE00 | body[at++])] : _codes[body[at - 1]];
            if (code.OperandType == OperandType.InlineString)
                yield return method.Module.ResolveString(BitConverter.ToInt32(body, at));
            if (code.OperandType is OperandType.InlineMethod or OperandType.InlineField or OperandType.InlineTok or OperandType.InlineType
                && method.Module.ResolveMember(BitConverter.ToInt32(body, at), typeArguments, methodArguments) is { } member)
                yield return member;
            // Skips the operand; a wrong length would make the loop read operand bytes as codes. A
            // switch holds a count and that many four-byte targets, so 3 targets take 16 bytes.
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

    /// <summary>The generic definition of a constructed method.</summary>
    public static MethodBase Plain(MethodBase method)
    {
        if (method is MethodInfo { IsGenericMethod: true } generic)
            method = generic.GetGenericMethodDefinition();
        // A method and its definition share a metadata token, which tells overloads apart where a
        // name wouldn't.
        return method.DeclaringType is { IsConstructedGenericType: true } type
            ? type.GetGenericTypeDefinition().GetMembers(All).OfType<MethodBase>()
                .FirstOrDefault(other => other.MetadataToken == method.MetadataToken) ?? method
            : method;
    }
}
