using Duskroll.Core.Languages;
using Duskroll.Engine.Input;
using Duskroll.Engine.Text;
using Duskroll.Engine.Web;
using Duskroll.Server;
using Duskroll.Ui;

namespace Duskroll.Home;

/// <summary>Opens web pages about the game, which the asset server hosts.</summary>
public static class GamePages
{
    public const string Game = "game.html";
    public const string Group = "game.html#group";
    public const string Channel = "game.html#channel";
    public const string Privacy = "Privacy_Policy.html";
    public const string Terms = "Terms_Conditions.html";

    /// <summary>Opens a page in the player's language.</summary>
    public static void Open(string page)
    {
        var parts = page.Split('#');
        Visit($"{AddressOf(parts[0])}?language={LocalizationManager.CurrentLanguage}{(parts.Length > 1 ? $"#{parts[1]}" : "")}");
    }

    /// <summary>Opens a web address. When no browser starts, a message shows the address to copy.</summary>
    public static void Visit(string address)
    {
        var host = Host.Current;
        host.Get<Browser>().Open(address, () =>
        {
            var copy = new PopUpButtonData(
                PopUpButtonData.StyleType.OK, () => IClipboard.Of(host).Text = address, new PopUpStaticLabel(Texts.Copy));
            PopUp.Build().WithConfirmation(Texts.NoBrowser, Markup.Escape(address), copy, null).Show();
        });
    }

    /// <summary>Address without a language, to share with friends: their browsers choose it.</summary>
    public static string AddressOf(string page) => $"{App.Env.OriginalAssetsUrl}pages/{page}";
}
