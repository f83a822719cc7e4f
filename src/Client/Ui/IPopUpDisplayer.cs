namespace Duskroll.Ui;

/// <summary>Shows and hides popups.</summary>
public interface IPopUpDisplayer
{
    void ShowPopUp(SceneObject popUp);

    void HidePopUp(SceneObject popUp);
}
