namespace Duskroll.Engine.Input;

/// <summary>What is written on the player's keys. The game's keys are places on the keyboard, and other layouts have other letters there:
/// where Americans find W, the French find Z. The window tells them, also when another layout is chosen; without one they are
/// American.</summary>
public sealed class KeyNames
{
    private IReadOnlyDictionary<Key, string> _letters = new Dictionary<Key, string>();

    /// <summary>Another layout was chosen.</summary>
    public event Action? Changed;

    public string this[Key key] => _letters.GetValueOrDefault(key) ?? key switch
    {
        >= Key.Digit0 and <= Key.Digit9 => $"{key - Key.Digit0}",
        Key.Escape => "Esc",
        Key.LeftAlt or Key.RightAlt => "Alt",
        _ => key.ToString(),
    };

    /// <summary>Takes over a layout: the letters of those keys that have others than an American keyboard.</summary>
    public void Set(IReadOnlyDictionary<Key, string> letters)
    {
        _letters = letters;
        Changed.Raise();
    }
}
