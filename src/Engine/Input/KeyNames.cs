namespace Duskroll.Engine.Input;

/// <summary>Labels of the keys in the player's keyboard layout. The game's key codes are positions, which have other letters in other
/// layouts: W is Z on a French keyboard. The window sets the layout; the default is American.</summary>
public sealed class KeyNames
{
    private IReadOnlyDictionary<Key, string> _letters = new Dictionary<Key, string>();

    /// <summary>Raised when the layout changes.</summary>
    public event Action? Changed;

    public string this[Key key] => _letters.GetValueOrDefault(key) ?? key switch
    {
        >= Key.Digit0 and <= Key.Digit9 => $"{key - Key.Digit0}",
        Key.Escape => "Esc",
        Key.LeftAlt or Key.RightAlt => "Alt",
        _ => key.ToString(),
    };

    /// <summary>Sets the letters of those keys that differ from an American keyboard.</summary>
    public void Set(IReadOnlyDictionary<Key, string> letters)
    {
        _letters = letters;
        Changed.Raise();
    }
}
