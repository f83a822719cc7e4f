namespace Duskroll.Ui;

/// The sounds of the menus.
public interface IGarageAudio
{
    void PlayBackWithoutAnimation();

    void PlayScrollLists();
}
