/*
 * Shows the garage screen just as GarageDraft makes it.
 */
using Duskroll.Garage.Windows;

namespace Duskroll.Gallery.Garage;

internal sealed class GaragePage : GalleryPage
{
    public override string Name => "screens/garage";

    public override void Make(Scene scene) => GarageDraft.Make(scene);
}
