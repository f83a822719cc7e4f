/*
 * Shows the Battlefield component in the gallery, with nothing added.
 */
namespace Duskroll.Gallery.Battle;

internal sealed class BattlefieldPage : GalleryPage
{
    public override string Name => "scenes/battlefield";

    public override void Make(Scene scene) => scene.Add(new Battlefield());
}
