namespace Duskroll.Ui;

/// <summary>Decides how a finished popup is shown and taken away.</summary>
public interface IPopUpDisplayer
{
    void ShowPopUp(SceneObject popUp);

    void HidePopUp(SceneObject popUp);
}
