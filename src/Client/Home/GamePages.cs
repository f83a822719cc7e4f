using Duskroll.Core.Languages;
using Duskroll.Engine.Web;
using Duskroll.Server;

namespace Duskroll.Home;

/// Pages about the game. They lie beside what the servers hand out.
public static class GamePages
{
    public const string Game = "game.html";
    public const string Group = "game.html#group";
    public const string Channel = "game.html#channel";
    public const string Privacy = "privacy.html";

    /// In the player's language.
    public static void Open(string page)
    {
        var parts = page.Split('#');
        Host.Current.Get<Browser>().Open($"{AddressOf(parts[0])}?language={LocalizationManager.CurrentLanguage}{(parts.Length > 1 ? $"#{parts[1]}" : "")}");
    }

    /// For friends, whose browsers know what they read.
    public static string AddressOf(string page) => $"{App.Env.OriginalAssetsUrl}pages/{page}";
}
