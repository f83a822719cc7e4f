using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Social.Chat.Windows;

/// <summary>How people talk here, before somebody does for the first time.</summary>
public sealed class TermsOfServiceWindow : Window
{
    public static void Open()
    {
        if (App.ScreenManager is { } menus && !menus.IsOpen(nameof(TermsOfServiceWindow)))
            menus.AppendWindow(menus.Take<TermsOfServiceWindow>());
    }

    /// <summary>Whether the player may write. Who hasn't agreed yet reads the rules first, and what he wrote waits for him.</summary>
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
