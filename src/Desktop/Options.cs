using Duskroll.Desktop.Native;

namespace Duskroll.Desktop;

/// What the game is started with.
internal sealed class Options
{
    public Options(string[] arguments)
    {
        for (var i = 0; i < arguments.Length; i++)
        {
            switch (arguments[i])
            {
                case "--user" when i + 1 < arguments.Length:
                    UserFolder = arguments[++i];
                    break;
                default:
                    throw new DesktopException($"'{arguments[i]}' is unknown here. --user FOLDER keeps a player's things in a folder of their own.");
            }
        }
    }

    /// Where the player's things are kept instead of the usual place.
    public string? UserFolder { get; }
}
