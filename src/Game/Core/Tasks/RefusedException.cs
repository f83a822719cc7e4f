namespace Duskroll.Core.Tasks;

/// <summary>Somebody was asked for something and said no: nothing has changed. The words are for the player, when there are any.</summary>
public sealed class RefusedException(string words = "") : Exception(words.Length > 0 ? words : "It was refused")
{
    public string Words { get; } = words;
}
