/*
 * Leads the player through the pages of the rating popup and keeps the outcome in `Result`. `Init`
 * resets the popup, the main button runs `PressedOk`, which moves on through `Turn`, and `OnFrame`
 * animates stars and head. Five stars set `Result` and leave at once; fewer lead through a
 * question and a text field to the thanks. Every other way out leaves `Result` false.
 */
using System.Text.RegularExpressions;
using Duskroll.Players;
using Duskroll.Tracking;
using Duskroll.Ui;

namespace Duskroll.Services.Windows;

/// <summary>Asks the player to rate the game. Fewer than five stars lead to a text field for feedback.</summary>
public sealed partial class RatingPopUpScreen : Window
{
    private const int MaxStars = 5;
    private const int FirstBattles = 5;
    private const float Tilt = 14;
    private const float TiltTime = 0.3f;

    private static readonly LocalizationKey[] _verbs = [Texts.OneStar, Texts.TwoStars, Texts.ThreeStars, Texts.FourStars, Texts.FiveStars];

    private int _nStars = MaxStars;
    private Page _page;

    private enum Page { Stars, Question, Words, Thanks }

    /// <summary>True when the player wants to rate the game in its store.</summary>
    public bool Result { get; private set; }

    public void Init(bool hardMessage)
    {
        var battles = App.UserProfile?.Stats.Battles ?? 0;
        // Cleared together with the text, so that a popup shown again doesn't keep its last
        // answer.
        Result = false;
        _inputField.Text = "";
        // Also sets the button's text, which `Turn` leaves alone below because it gets no verb.
        ChooseRating(MaxStars);
        Turn(Page.Stars, hardMessage ? Texts.RateUs.GetLocalized($"{battles:N0}")
            : battles == FirstBattles ? Texts.FiveBattles
            : Texts.SoManyBattles.GetLocalized($"{battles:N0}"));
    }

    public void ChooseRating(int nStars)
    {
        _nStars = nStars;
        // Needs a number from 1 to 5, as the array counts from 0: three stars take index 2.
        _okButton.Verb = _verbs[nStars - 1];
    }

    protected override void OnFrame()
    {
        _stars.Fill(_nStars);
        var head = _person.Head;
        // The step is scaled by the frame's time, so the full tilt takes 0.3 s in either direction
        // at any frame rate.
        _tilt = Maths.MoveTowards(_tilt, _page is Page.Question or Page.Words ? Tilt : 0, Tilt * Clock.UnscaledDelta / TiltTime);
        head.LocalRotation = Maths.Euler(0, 0, _tilt);
        // Only the page with the text field asks for input, and blanks alone don't count.
        _okButton.Interactable = _page != Page.Words || _inputField.Text.Trim().Length > 0;
    }

    private void PressedOk()
    {
        switch (_page)
        {
            // With four stars the condition fails, and the next case asks what is missing.
            case Page.Stars when _nStars == MaxStars:
                Result = true;
                Back();
                break;
            case Page.Stars:
                Turn(Page.Question, Texts.WhatIsMissing, Texts.TellMore);
                break;
            case Page.Question:
                Turn(Page.Words, Texts.WhatIsMissing, Texts.Send);
                _inputField.Edit();
                break;
            case Page.Words:
                PressedSend();
                Turn(Page.Thanks, Texts.ThanksForWords, Texts.Close);
                break;
            default:
                Back();
                break;
        }
    }

    /// <summary>Sends the feedback; analytics only accepts letters, digits, spaces and hyphens.</summary>
    private void PressedSend() => Analytics.ReviewComment(NotPlain().Replace(_inputField.Text, ""), _nStars);

    private void Turn(Page page, string message, string? verb = null)
    {
        (_page, _message.Text) = (page, message);
        _okButton.Verb = verb ?? _okButton.Verb;
        (_stars.Active, _inputField.Active) = (page is Page.Stars or Page.Question, page == Page.Words);
        _stars.StopsPointer = page == Page.Stars;
    }

    /// <summary>
    /// Combining marks are kept as well, since many scripts need them to spell a word; "Good,
    /// really!" becomes "Good really".
    /// </summary>
    [GeneratedRegex(@"[^\p{L}\p{M}\p{Nd} -]")]
    private static partial Regex NotPlain();
}
