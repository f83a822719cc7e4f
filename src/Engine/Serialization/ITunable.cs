namespace Duskroll.Engine.Serialization;

/// <summary>Non-generic access to a <see cref="Tunable{T}"/>.</summary>
internal interface ITunable
{
    Type Type { get; }

    object? BuiltIn { get; set; }
}
