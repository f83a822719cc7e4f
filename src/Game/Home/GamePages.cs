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

    public static void Open(string page) => Host.Current.Get<Browser>().Open(AddressOf(page));

    public static string AddressOf(string page) => $"{App.Env.OriginalAssetsUrl}pages/{page}";
}
