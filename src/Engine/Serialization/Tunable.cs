using System.Diagnostics.CodeAnalysis;

namespace Duskroll.Engine.Serialization;

/// <summary>A stored value that a server may change for the rest of the run. The built-in one stays beside it, and is what JSON
/// fills and shows, as if the member held nothing else.</summary>
public struct Tunable<T>(T builtIn) : ITunable
{
    private T? _served;
    private bool _isServed;

    public T BuiltIn { get; set; } = builtIn;

    /// <summary>The value in force. Setting one puts it over the built-in value; null gives that back.</summary>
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

    /// <summary>Puts a value over the built-in one where none is a value, too: a tank that needs no rank any more.</summary>
    public void Replace(T value) => (_served, _isServed) = (value, true);
}
