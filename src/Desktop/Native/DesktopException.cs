namespace Duskroll.Desktop.Native;

/// <summary>Something that the game needs and this machine doesn't have, told in one sentence for the player.</summary>
public sealed class DesktopException(string message) : Exception(message);
