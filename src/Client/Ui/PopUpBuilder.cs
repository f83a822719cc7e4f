/*
 * Configures one popup and then runs it. The ready-made forms, such as yes/no or a single OK,
 * create button data and pass through Describe, which sets title, text, close button and buttons
 * in that order. Show and Hide only forward to the displayer. While the popup lives, OnFrame
 * refreshes its labels and closes it if the watched profile is replaced. The data of the close
 * button is shared state: it decides which button is the main one and which action runs on
 * dismissal.
 */
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Shop;

namespace Duskroll.Ui;

/// <summary>A popup with title, text and a row of buttons, and the builder that configures it.</summary>
public sealed partial class PopUpBuilder : Widget, IPopUpBuilder
{
    /// <summary>
    /// The texts are read when a ready-made form is called, so other keys must be set before that.
    /// </summary>
    private PopUpLocalizationKeys _localizationKeys = new();
    private PopUpLabel? _titleLabel;
    private PopUpLabel? _contentLabel;
    /// <summary>
    /// Null if the popup has no close button; Dismiss then only hides it.
    /// </summary>
    private PopUpButtonData? _closeData;
    private Action? _backgroundClickAction;
    private bool _allowBackgroundClick = true;

    /// <summary>The popup closes when this profile is replaced; null to ignore that.</summary>
    private LocalProfile? _profile;

    public PopUpBuilder()
    {
        Anchor = Anchor.Fill;
        // Clicking beside the popup therefore counts as the close button, unless
        // WithBackgroundClick replaces it.
        _backgroundClickAction = Dismiss;
    }

    public SceneObject PopUp => Object;

    /// <summary>
    /// Show and Hide both read this when they run. It must not change in between, or the popup
    /// would be hidden by a displayer that didn't show it.
    /// </summary>
    public required IPopUpDisplayer Displayer { get; set; }

    public IPopUpBuilder WithConfirmation(PopUpLabel titleLabel, PopUpLabel contentLabel, PopUpButtonData okButton, Action? cancelAction)
    {
        // The same data serves as close button and as first button, so closing in any way runs
        // cancelAction, and WithButtons can tell that this button isn't the main one.
        var cancel = new PopUpButtonData(PopUpButtonData.StyleType.CANCEL, cancelAction, new PopUpStaticLabel(_localizationKeys.Cancel));
        return Describe(titleLabel, contentLabel, cancel, cancel, okButton);
    }

    public IPopUpBuilder WithConfirmation(PopUpLabel titleLabel, PopUpLabel contentLabel, Action? okAction, Action? cancelAction) =>
        WithConfirmation(titleLabel, contentLabel, MakeButton(_localizationKeys.OK, okAction), cancelAction);

    public IPopUpBuilder WithYesNo(PopUpLabel titleLabel, PopUpLabel contentLabel, Action? yesAction, Action? noAction)
    {
        var (yes, no) = (MakeButton(_localizationKeys.Yes, yesAction), MakeButton(_localizationKeys.No, noAction));
        // "No" is the close data, so "yes" is the main button although it stands first. WithNoYes
        // only swaps the places.
        return Describe(titleLabel, contentLabel, no, yes, no);
    }

    public IPopUpBuilder WithNoYes(PopUpLabel titleLabel, PopUpLabel contentLabel, Action? yesAction, Action? noAction)
    {
        var (yes, no) = (MakeButton(_localizationKeys.Yes, yesAction), MakeButton(_localizationKeys.No, noAction));
        return Describe(titleLabel, contentLabel, no, no, yes);
    }

    public IPopUpBuilder WithChoice(PopUpLabel titleLabel, PopUpLabel contentLabel, PopUpLabel keep, PopUpLabel act, Action? action)
    {
        // No action: keeping things as they are just closes the popup. The other button has the
        // Loss style, which makes it look dangerous and keeps it off the Enter key.
        var close = new PopUpButtonData(PopUpButtonData.StyleType.CANCEL, null, keep);
        return Describe(titleLabel, contentLabel, close, close, new PopUpButtonData(PopUpButtonData.StyleType.Loss, action, act));
    }

    public IPopUpBuilder WithOk(PopUpLabel titleLabel, PopUpLabel contentLabel, Action? okAction)
    {
        var ok = MakeButton(_localizationKeys.OK, okAction);
        // The only button is also the close button, so okAction runs too when the popup is closed
        // by the back key or a click beside it.
        return Describe(titleLabel, contentLabel, ok, ok);
    }

    public IPopUpBuilder WithTitle(PopUpLabel label)
    {
        // Kept so that OnFrame can go on updating the text, for example for a label that changes
        // with time.
        _titleLabel = label;
        label.Start(_title);
        return this;
    }

    public IPopUpBuilder WithContent(PopUpLabel label)
    {
        _contentLabel = label;
        label.Start(_content);
        return this;
    }

    public IPopUpBuilder WithPicture(Picture? picture)
    {
        (_picture.Picture, _picture.Active) = (picture, picture != null);
        return this;
    }

    public IPopUpBuilder WithCloseButton(PopUpButtonData? closeButton)
    {
        _closeData = closeButton;
        // Hide looks up the displayer only when called, so WithDisplayer may come after the
        // buttons.
        _closeButton.Setup(closeButton, Hide);
        _closeButton.Active = closeButton != null;
        return this;
    }

    /// <summary>
    /// Call this after WithCloseButton, because the main button is found by comparing with the
    /// close data. With [cancel, ok] the main one is ok; with a lone ok that also closes, the
    /// search finds nothing and the first button is taken. An empty list hides the whole row.
    /// </summary>
    public IPopUpBuilder WithButtons(List<PopUpButtonData> buttons)
    {
        _buttonsPanel.Active = buttons.Count > 0;
        // The last button that does more than close is the main one.
        var main = buttons.FindLast(b => b != _closeData) ?? buttons.FirstOrDefault();
        for (var i = 0; i < _buttons.Length; i++)
        {
            _buttons[i].Active = i < buttons.Count;
            if (i >= buttons.Count)
                continue;
            _buttons[i].Setup(buttons[i], Hide);
            // Enter goes to the main button only, and not if it would lose something.
            _buttons[i].TakesEnter = buttons[i] == main && buttons[i].Style != PopUpButtonData.StyleType.Loss;
            // The first match wins: a button that isn't main is plain, then loss comes before a
            // price in hard currency, and everything else gets the main look.
            _buttons[i].Style = buttons[i] != main ? Look.Plain
                : buttons[i].Style == PopUpButtonData.StyleType.Loss ? Look.Danger
                : buttons[i].Elements.Exists(e => e is PopUpImgElement { Type: Store.Currency.Hard }) ? Look.Premium
                : Look.Main;
        }
        return this;
    }

    public IPopUpBuilder WithButtons(params PopUpButtonData[] buttons) => WithButtons(buttons.ToList());

    public IPopUpBuilder WithAllowBackgroundClick(bool allow)
    {
        // False blocks an action set by WithBackgroundClick as well, since BackgroundClick checks
        // this first.
        _allowBackgroundClick = allow;
        return this;
    }

    public IPopUpBuilder WithBackgroundClick(Action? action)
    {
        // Null makes a click beside the popup do nothing.
        _backgroundClickAction = action;
        return this;
    }

    public IPopUpBuilder WithProfile()
    {
        // If no profile is loaded yet, this stays null and the popup watches nothing.
        _profile = App.UserProfile;
        return this;
    }

    public IPopUpBuilder WithDisplayer(IPopUpDisplayer displayer)
    {
        Displayer = displayer;
        return this;
    }

    [Unused]
    public PopUpBuilder WithLocalizationKeys(PopUpLocalizationKeys localizationKeys)
    {
        _localizationKeys = localizationKeys;
        return this;
    }

    public void Show() => Displayer.ShowPopUp(Object);

    public void Hide() => Displayer.HidePopUp(Object);

    /// <summary>Closes the popup and calls the action of the close button. Used by the back key and clicks beside the popup.</summary>
    public void Dismiss()
    {
        // Hidden first, so the action runs when the displayer has already been told to remove this
        // popup.
        Hide();
        _closeData?.Action?.Invoke();
    }

    /// <summary>Called for clicks beside the popup.</summary>
    public void BackgroundClick()
    {
        if (_allowBackgroundClick)
            _backgroundClickAction?.Invoke();
    }

    /// <summary>
    /// Compares the profile object itself, so a profile that becomes null closes the popup too.
    /// </summary>
    protected override void OnFrame()
    {
        _titleLabel?.Update(_title);
        _contentLabel?.Update(_content);
        if (_profile == null || _profile == App.UserProfile)
            return;
        // Cleared before dismissing, so that the close action runs once and not again on a later
        // frame.
        _profile = null;
        Dismiss();
    }

    private static PopUpButtonData MakeButton(string text, Action? action) =>
        new(PopUpButtonData.StyleType.OK, action, new PopUpStaticLabel(text));

    /// <summary>
    /// The close button must be set before the buttons, which are compared with it.
    /// </summary>
    private IPopUpBuilder Describe(PopUpLabel title, PopUpLabel content, PopUpButtonData close, params PopUpButtonData[] buttons) =>
        WithTitle(title).WithContent(content).WithCloseButton(close).WithButtons(buttons);
}
