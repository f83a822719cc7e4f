namespace Duskroll.Ui;

/// <summary>Switches popups on and off, where there are no screens for them to lie over.</summary>
public sealed class DefaultPopupDisplayer : IPopUpDisplayer
{
    public void ShowPopUp(SceneObject popUp) => popUp.Active = true;

    public void HidePopUp(SceneObject popUp) => popUp.Active = false;
}
