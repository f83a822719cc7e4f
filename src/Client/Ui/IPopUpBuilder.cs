namespace Duskroll.Ui;

/// <summary>Fluent interface that configures and shows a popup.</summary>
public interface IPopUpBuilder
{
    SceneObject PopUp { get; }

    IPopUpBuilder WithConfirmation(PopUpLabel titleLabel, PopUpLabel contentLabel, PopUpButtonData okButton, Action? cancelAction);

    IPopUpBuilder WithConfirmation(PopUpLabel titleLabel, PopUpLabel contentLabel, Action? okAction, Action? cancelAction);

    IPopUpBuilder WithYesNo(PopUpLabel titleLabel, PopUpLabel contentLabel, Action? yesAction, Action? noAction);

    IPopUpBuilder WithNoYes(PopUpLabel titleLabel, PopUpLabel contentLabel, Action? yesAction, Action? noAction);

    /// <summary>Asks for confirmation with verbs, such as "Stay" and "Leave"; only the second button calls
    /// <paramref name="action"/>.</summary>
    IPopUpBuilder WithChoice(PopUpLabel titleLabel, PopUpLabel contentLabel, PopUpLabel keep, PopUpLabel act, Action? action);

    IPopUpBuilder WithOk(PopUpLabel titleLabel, PopUpLabel contentLabel, Action? okAction);

    IPopUpBuilder WithTitle(PopUpLabel label);

    IPopUpBuilder WithContent(PopUpLabel label);

    /// <summary>Shows a picture above the text.</summary>
    IPopUpBuilder WithPicture(Picture? picture);

    /// <summary>Sets the close button; null hides it.</summary>
    IPopUpBuilder WithCloseButton(PopUpButtonData? closeButton);

    IPopUpBuilder WithButtons(List<PopUpButtonData> buttons);

    IPopUpBuilder WithButtons(params PopUpButtonData[] buttons);

    IPopUpBuilder WithAllowBackgroundClick(bool allow);

    /// <summary>Replaces the default action of a click beside the popup, which closes it.</summary>
    IPopUpBuilder WithBackgroundClick(Action? action);

    /// <summary>Closes the popup when the player's profile is reloaded, since the answer would apply to outdated data.</summary>
    IPopUpBuilder WithProfile();

    IPopUpBuilder WithDisplayer(IPopUpDisplayer displayer);

    void Show();

    void Hide();
}
