namespace Duskroll.Ui;

/// Describes a popup, and shows it.
public interface IPopUpBuilder
{
    SceneObject PopUp { get; }

    IPopUpBuilder WithConfirmation(PopUpLabel titleLabel, PopUpLabel contentLabel, PopUpButtonData okButton, Action? cancelAction);

    IPopUpBuilder WithConfirmation(PopUpLabel titleLabel, PopUpLabel contentLabel, Action? okAction, Action? cancelAction);

    IPopUpBuilder WithYesNo(PopUpLabel titleLabel, PopUpLabel contentLabel, Action? yesAction, Action? noAction);

    IPopUpBuilder WithNoYes(PopUpLabel titleLabel, PopUpLabel contentLabel, Action? yesAction, Action? noAction);

    /// Asks before something is given up, in verbs: "Stay" and "Leave". Only the second one does anything.
    IPopUpBuilder WithChoice(PopUpLabel titleLabel, PopUpLabel contentLabel, PopUpLabel keep, PopUpLabel act, Action? action);

    IPopUpBuilder WithOk(PopUpLabel titleLabel, PopUpLabel contentLabel, Action? okAction);

    IPopUpBuilder WithTitle(PopUpLabel label);

    IPopUpBuilder WithContent(PopUpLabel label);

    /// What it is about, above the text.
    IPopUpBuilder WithPicture(Picture? picture);

    /// None takes the close button away.
    IPopUpBuilder WithCloseButton(PopUpButtonData? closeButton);

    IPopUpBuilder WithButtons(List<PopUpButtonData> buttons);

    IPopUpBuilder WithButtons(params PopUpButtonData[] buttons);

    IPopUpBuilder WithAllowBackgroundClick(bool allow);

    /// What a click beside the popup does instead of closing it.
    IPopUpBuilder WithBackgroundClick(Action? action);

    IPopUpBuilder WithDisplayer(IPopUpDisplayer displayer);

    void Show();

    void Hide();
}
