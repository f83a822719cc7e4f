using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Social.Chat.Windows;

/// <summary>The rules of the chat, to accept before the first message.</summary>
public sealed class TermsOfServiceWindow : Window
{
    public static void Open()
    {
        if (App.ScreenManager is { } menus && !menus.IsOpen(nameof(TermsOfServiceWindow)))
            menus.AppendWindow(menus.Take<TermsOfServiceWindow>());
    }

    /// <summary>Returns true when the player has accepted the rules; otherwise opens them.</summary>
    public static bool Ask(MessagesController? messages)
    {
        if (messages is not { HasAcceptedTerms: false })
            return true;
        Open();
        return false;
    }

    protected override void Build() => Children =
    [
        new WindowFrame(this, Texts.Rules, new Label(Texts.RulesNote, Look.Body with { Size = 26 }))
        {
            Actions = [new Button(Texts.Agree, Look.Main) { Clicked = Accept, TakesEnter = true }],
        },
    ];

    private void Accept()
    {
        Host.Scenes.Find<MessagesController>()?.AcceptTermsOfService();
        Back();
    }
}
