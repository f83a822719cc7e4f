namespace Duskroll.Engine.Serialization;

/// A <see cref="Tunable{T}"/> of any type.
internal interface ITunable
{
    Type Type { get; }

    object? BuiltIn { get; set; }
}
