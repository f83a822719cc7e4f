namespace Duskroll.Desktop.Native;

/// Something that the game needs and this machine doesn't have, told in one sentence for the player.
public sealed class DesktopException(string message) : Exception(message);
