namespace Duskroll.Ui;

/// <summary>Describes a popup, and shows it.</summary>
public interface IPopUpBuilder
{
    SceneObject PopUp { get; }

    IPopUpBuilder WithConfirmation(PopUpLabel titleLabel, PopUpLabel contentLabel, PopUpButtonData okButton, Action? cancelAction);

    IPopUpBuilder WithConfirmation(PopUpLabel titleLabel, PopUpLabel contentLabel, Action? okAction, Action? cancelAction);

    IPopUpBuilder WithYesNo(PopUpLabel titleLabel, PopUpLabel contentLabel, Action? yesAction, Action? noAction);

    IPopUpBuilder WithNoYes(PopUpLabel titleLabel, PopUpLabel contentLabel, Action? yesAction, Action? noAction);

    /// <summary>Asks before something is given up, in verbs: "Stay" and "Leave". Only the second one does anything.</summary>
    IPopUpBuilder WithChoice(PopUpLabel titleLabel, PopUpLabel contentLabel, PopUpLabel keep, PopUpLabel act, Action? action);

    IPopUpBuilder WithOk(PopUpLabel titleLabel, PopUpLabel contentLabel, Action? okAction);

    IPopUpBuilder WithTitle(PopUpLabel label);

    IPopUpBuilder WithContent(PopUpLabel label);

    /// <summary>What it is about, above the text.</summary>
    IPopUpBuilder WithPicture(Picture? picture);

    /// <summary>None takes the close button away.</summary>
    IPopUpBuilder WithCloseButton(PopUpButtonData? closeButton);

    IPopUpBuilder WithButtons(List<PopUpButtonData> buttons);

    IPopUpBuilder WithButtons(params PopUpButtonData[] buttons);

    IPopUpBuilder WithAllowBackgroundClick(bool allow);

    /// <summary>What a click beside the popup does instead of closing it.</summary>
    IPopUpBuilder WithBackgroundClick(Action? action);

    /// <summary>Closes the popup, as its cross does, once the player's profile is fetched anew: what a question is about belongs to the
    /// former one, and nothing would come of an answer.</summary>
    IPopUpBuilder WithProfile();

    IPopUpBuilder WithDisplayer(IPopUpDisplayer displayer);

    void Show();

    void Hide();
}
