namespace Duskroll.Ui;

/// <summary>Shows popups by activating them, in scenes without a screen manager.</summary>
public sealed class DefaultPopupDisplayer : IPopUpDisplayer
{
    public void ShowPopUp(SceneObject popUp) => popUp.Active = true;

    public void HidePopUp(SceneObject popUp) => popUp.Active = false;
}
