namespace Duskroll.Ui;

/// Decides how a finished popup is shown and taken away.
public interface IPopUpDisplayer
{
    void ShowPopUp(SceneObject popUp);

    void HidePopUp(SceneObject popUp);
}
