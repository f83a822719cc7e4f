using Duskroll.Engine.Assets;
using DrawnPicture = Duskroll.Engine.Interface.Picture;

namespace Duskroll.Ui;

/// The interface's small pictures, content/pictures/icons.
public static class Icons
{
    /// By the file's name without its ending; a stand-in for one that is not there.
    public static DrawnPicture Get(string name) => Host.Current.Get<AssetStore>().Load<DrawnPicture>($"icons/{name}");
}
