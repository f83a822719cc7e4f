namespace Duskroll.Engine.Serialization;

/// <summary>A <see cref="Tunable{T}"/> of any type.</summary>
internal interface ITunable
{
    Type Type { get; }

    object? BuiltIn { get; set; }
}
