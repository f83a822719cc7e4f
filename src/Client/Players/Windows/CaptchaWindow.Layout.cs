/*
 * Lays out the captcha's picture, error label, answer field and OK button, which the window's
 * other methods fill and switch, so Build has to run before Show.
 */
using Duskroll.Engine.Interface;
using Duskroll.Ui.Widgets;

namespace Duskroll.Players.Windows;

public sealed partial class CaptchaWindow
{
    private const int MaxAnswerLength = 32;

    private WindowFrame _panel = null!;
    private Image _captcha = null!;
    private InputField _answer = null!;
    private Label _error = null!;
    /// <summary>
    /// Usable while a loaded picture awaits its answer: FetchPicture enables it, and Refresh and
    /// Verify disable it.
    /// </summary>
    private WaitButton _ok = null!;

    protected override void Build() => Children =
    [
        _panel = new WindowFrame(
            this,
            Texts.CaptchaTitle,
            new Label(Texts.CaptchaWhy, Look.Note),
            new Panel(Look.Plate) { Height = 240, Children = [_captcha = new Image { Anchor = Anchor.Fill, Margins = new(16) }] },
            _error = new Label(Texts.CaptchaWrong, Look.Note with { Color = Look.Bad }) { Active = false },
            _answer = new InputField(Texts.CaptchaAnswer) { Height = 84, Limit = MaxAnswerLength })
        {
            // Enter works like a click, and Verify ignores an empty answer.
            Actions = [_ok = new WaitButton(Texts.CaptchaOk, Look.Main) { TakesEnter = true, Run = Verify, Refused = static _ => { } }],
        },
    ];
}
