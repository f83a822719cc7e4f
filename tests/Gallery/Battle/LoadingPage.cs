/*
 * Signs in, puts the loading screen on a canvas and then fills it with the offline battle from the
 * game data and that battle's own map.
 */
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Shell;

namespace Duskroll.Gallery.Battle;

/// <summary>The loading screen of a battle.</summary>
internal sealed class LoadingPage : GalleryPage
{
    public override string Name => "screens/loading";

    public override float ShotAfter => 3;

    public override void Make(Scene scene)
    {
        GameRun.SignIn();
        var (play, loading) = (GameData.Current.OfflineBattle, new Loading());
        scene.Add(new Canvas { Children = [loading] });
        loading.ShowBattle(play, play.MapSceneData);
    }
}
