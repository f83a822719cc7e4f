using Duskroll.Core.Languages;
using Duskroll.Engine.Web;
using Duskroll.Server;

namespace Duskroll.Home;

/// <summary>Pages about the game. They lie beside what the servers hand out.</summary>
public static class GamePages
{
    public const string Game = "game.html";
    public const string Group = "game.html#group";
    public const string Channel = "game.html#channel";
    public const string Privacy = "privacy.html";

    /// <summary>In the player's language.</summary>
    public static void Open(string page)
    {
        var parts = page.Split('#');
        Host.Current.Get<Browser>()
            .Open($"{AddressOf(parts[0])}?language={LocalizationManager.CurrentLanguage}{(parts.Length > 1 ? $"#{parts[1]}" : "")}");
    }

    /// <summary>For friends, whose browsers know what they read.</summary>
    public static string AddressOf(string page) => $"{App.Env.OriginalAssetsUrl}pages/{page}";
}
