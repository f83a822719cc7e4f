using Duskroll.Data;
using Duskroll.Engine.Assets;
using Duskroll.Engine.Drawing;
using Duskroll.Home;

namespace Duskroll.Battle.Entry.Windows;

/// <summary>Preloads the mode pictures while the player is at home, so that the mode selection opens without delay.</summary>
public sealed class PhotoReader : HomeController
{
    public override void OnGarageHomeShown()
    {
        if (!Host.Get<Graphics>().IsSeen)
            return;
        var assets = Host.Get<AssetStore>();
        foreach (var photo in LevelListWindow.GetOffered().Select(static mode => mode.ModeData?.Thumbnail)
            .Concat(GameData.Current.Maps.Select(static map => map.Thumbnail)))
        {
            if (photo != null)
                assets.LoadLater<Picture>(photo.Path);
        }
    }
}
