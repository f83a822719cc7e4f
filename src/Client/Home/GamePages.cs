using Duskroll.Core.Languages;
using Duskroll.Engine.Input;
using Duskroll.Engine.Text;
using Duskroll.Engine.Web;
using Duskroll.Server;
using Duskroll.Ui;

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
        Visit($"{AddressOf(parts[0])}?language={LocalizationManager.CurrentLanguage}{(parts.Length > 1 ? $"#{parts[1]}" : "")}");
    }

    /// <summary>Opens any web address. Where no browser starts, the player gets to read and copy it.</summary>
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

    /// <summary>For friends, whose browsers know what they read.</summary>
    public static string AddressOf(string page) => $"{App.Env.OriginalAssetsUrl}pages/{page}";
}
