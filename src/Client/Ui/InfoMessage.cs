namespace Duskroll.Ui;

/// One message of a sequence.
public sealed class InfoMessage(LocalizationKey localizationKey)
{
    public LocalizationKey LocalizationKey { get; } = localizationKey;

    public string Message => LocalizationKey.GetLocalized();

    /// The next one follows by itself.
    public bool Auto { get; init; }

    /// The text jumps in with a sound.
    public bool Animate { get; init; }

    /// Seconds before the next one follows.
    public float DisplayTime { get; init; } = 3;

    public Action? OnDisplay { get; set; }
}
