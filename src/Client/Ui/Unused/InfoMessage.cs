namespace Duskroll.Ui.Unused;

/// <summary>One message of a sequence.</summary>
public sealed class InfoMessage(LocalizationKey localizationKey)
{
    public LocalizationKey LocalizationKey { get; } = localizationKey;

    public string Message => LocalizationKey.GetLocalized();

    /// <summary>The next one follows by itself.</summary>
    public bool Auto { get; init; }

    /// <summary>The text jumps in with a sound.</summary>
    public bool Animate { get; init; }

    /// <summary>Seconds before the next one follows.</summary>
    public float DisplayTime { get; init; } = 3;

    public Action? OnDisplay { get; set; }
}
