/*
 * A window with three buttons, each of which opens one of the game's community pages through
 * GamePages. StartPopups enqueues it among the offers, though it sells nothing itself.
 */
using Duskroll.Engine.Interface;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Home;

/// <summary>Links to the game's communities outside the game.</summary>
public sealed class XsollaBannerPopup : Window
{
    protected override void Build() => Children =
    [
        new WindowFrame(this, Texts.MeetOthers, new Label(Texts.MeetOthersNote, Look.Body))
        {
            Actions =
            [
                new SmallButton(Texts.OurPage) { Clicked = OpenFb },
                new SmallButton(Texts.PlayersGroup) { Clicked = OpenVK },
                new SmallButton(Texts.News) { Clicked = OpenTelegram },
            ],
        },
    ];

    /// <summary>
    /// The page is chosen by the GamePages value, here and in the two methods below, and not by the
    /// method's name.
    /// </summary>
    private static void OpenFb() => GamePages.Open(GamePages.Game);

    private static void OpenVK() => GamePages.Open(GamePages.Group);

    private static void OpenTelegram() => GamePages.Open(GamePages.Channel);
}
