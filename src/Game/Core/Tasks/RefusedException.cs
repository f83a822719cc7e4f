namespace Duskroll.Core.Tasks;

/// <summary>Thrown when a request was refused and nothing has changed. <see cref="Words"/> tell the player why; they may be
/// empty.</summary>
public sealed class RefusedException(string words = "") : Exception(words.Length > 0 ? words : "It was refused")
{
    public string Words { get; } = words;
}
