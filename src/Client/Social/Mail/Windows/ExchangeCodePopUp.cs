/*
 * Lets the player type a gift code and receive the letter that belongs to it. The code is looked
 * up in App.UserCDKeys, so an unknown one is refused without a request. OkButtonClick returns the
 * coroutine ReceiveEmailReward for a valid code; otherwise it returns null and starts the shake,
 * which OnFrame plays.
 */
using System.Collections;
using Duskroll.Career;
using Duskroll.Crates.Windows;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Social.Mail.Windows;

/// <summary>Input for a gift code. Shakes when the code is invalid.</summary>
public sealed class ExchangeCodePopUp : Window
{
    private const float ShakeTime = 0.4f;
    private const float ShakeWay = 22;
    private const float Turn = 1.5f;

    private static readonly Color _ink = new(0x2A2520);

    private Widget _sheet = null!;
    private InputField _code = null!;
    private WaitButton _okButton = null!;
    private Label _invalid = null!;
    private float _shake;

    /// <summary>
    /// Clears what an earlier use left behind, then starts editing so that the player can type at
    /// once.
    /// </summary>
    public override void Show()
    {
        base.Show();
        (_code.Text, _invalid.Active) = ("", false);
        _code.Edit();
    }

    protected override void Build() => Children =
    [
        _sheet = new Widget
        {
            Size = new(820, 460), Position = new(0, 60), Angle = Turn, StopsPointer = true, Components = { new Backdrop() }, Children =
            [
                new Image(new("mail/paper")) { Anchor = Anchor.Fill, KeepsShape = false, StopsPointer = false },
                new Label(Texts.GiftCode, Look.Heading with { Size = 42, Color = _ink })
                {
                    Anchor = Anchor.TopEdge, Margins = new(60, 44, 60, 0), Height = 56, Wraps = false,
                },
                _code = new InputField(Texts.CodeHere)
                {
                    Anchor = Anchor.TopEdge, Margins = new(60, 130, 60, 0), Height = 84, Limit = 60,
                    Style = Look.Value with { Spacing = 2 }, Changed = _ => _invalid.Active = false, Submitted = _ => _okButton.Click(),
                },
                _invalid = new Label(Texts.UnknownCode, Look.Strong with { Color = new(0x9C3B2E) })
                {
                    Anchor = Anchor.TopEdge, Margins = new(60, 222, 60, 0), Height = 40, Wraps = false, Active = false,
                },
                new HorizontalLayout
                {
                    Anchor = Anchor.BottomEdge, Margins = new(60, 0, 60, 50), Height = 92, Spacing = 20, Children =
                    [
                        new Button(Ui.Texts.Cancel) { Grow = 1, Clicked = Back },
                        _okButton = new WaitButton(Texts.Open, Look.Main) { Grow = 1, Run = OkButtonClick },
                    ],
                },
            ],
        },
    ];

    protected override void OnFrame()
    {
        // Checked each frame, so the button follows the text however it changes, including the
        // reset in Show.
        _okButton.Interactable = _code.Text.Length > 0;
        if (_shake <= 0)
            return;
        _shake = MathF.Max(0, _shake - Clock.UnscaledDelta);
        // Three full swings that die away. With 0.3 seconds left the ratio is 0.75, the sine is 1
        // and the offset is 22 * 0.75 = 16.5. At 0 the sheet is back at the position given in
        // Build.
        _sheet.Position = new(MathF.Sin(_shake / ShakeTime * MathF.Tau * 3) * ShakeWay * _shake / ShakeTime, 60);
    }

    /// <summary>Codes are case-sensitive.</summary>
    private IEnumerator? OkButtonClick()
    {
        var (code, now) = (_code.Text, App.TrustedTime);
        // A code that was already used is refused like an unknown one. Both time limits are
        // exclusive, and a default endTime means that the code doesn't expire.
        var letter = App.UserCDKeys.FirstOrDefault(other => other.cdkey == code && other.status == Email.EMAIL_AVAILABLE_REWARD);
        if (letter != null && now > letter.startTime && (now < letter.endTime || letter.endTime == default))
            return ReceiveEmailReward(letter);
        (_invalid.Active, _shake) = (true, ShakeTime);
        App.GarageAudio?.PlayRefused();
        // The text is kept, so that the player can correct a typing error.
        _code.Edit();
        return null;
    }

    private IEnumerator ReceiveEmailReward(Email.UserEmail email)
    {
        // Worked out before the request, from the profile as it is before the reward arrives.
        var rewards = email.annex?.ForWhoHas(App.UserProfile!);
        var request = App.ReceiveEmailReward(email.emailId);
        yield return request;
        var crates = request.Demand();
        // The player may have left or opened something else during the request, so the pop-up
        // closes only if it is on top. It closes before the rewards open, and a letter without an
        // annex shows none.
        BackIfOnTop();
        if (rewards != null)
            RewardsWindow.Open(rewards, crates);
    }
}
