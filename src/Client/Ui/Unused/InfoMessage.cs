namespace Duskroll.Ui.Unused;

/// <summary>A message of a sequence.</summary>
public sealed class InfoMessage(LocalizationKey localizationKey)
{
    public LocalizationKey LocalizationKey { get; } = localizationKey;

    public string Message => LocalizationKey.GetLocalized();

    /// <summary>Whether the next message follows automatically.</summary>
    public bool Auto { get; init; }

    /// <summary>Whether the text appears with an animation and a sound.</summary>
    public bool Animate { get; init; }

    /// <summary>Seconds until the next message.</summary>
    public float DisplayTime { get; init; } = 3;

    public Action? OnDisplay { get; set; }
}
