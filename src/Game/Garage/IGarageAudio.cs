namespace Duskroll.Garage;

/// The sounds of the menus.
public interface IGarageAudio
{
    void PlayBackWithoutAnimation();

    void PlayScrollLists();
}
