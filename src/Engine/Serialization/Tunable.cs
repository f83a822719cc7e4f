using System.Diagnostics.CodeAnalysis;

namespace Duskroll.Engine.Serialization;

/// <summary>A value with a built-in default that the server's configuration can override until the game ends. JSON reads and writes the
/// default only.</summary>
public struct Tunable<T>(T builtIn) : ITunable
{
    private T? _served;
    private bool _isServed;

    public T BuiltIn { get; set; } = builtIn;

    /// <summary>The effective value. Setting it overrides the default; null removes the override.</summary>
    [AllowNull]
    public T Value
    {
        readonly get => _isServed ? _served! : BuiltIn;
        set => (_served, _isServed) = (value, value is not null);
    }

    readonly Type ITunable.Type => typeof(T);

    object? ITunable.BuiltIn
    {
        readonly get => BuiltIn;
        set => BuiltIn = (T)value!;
    }

    public override readonly string ToString() => Value?.ToString() ?? "";

    /// <summary>Overrides the default, also with null, for types where null is a valid value.</summary>
    public void Replace(T value) => (_served, _isServed) = (value, true);
}
