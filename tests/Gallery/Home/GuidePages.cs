using Duskroll.Battle.Entry;
using Duskroll.Crates.Windows;
using Duskroll.Engine.Interface;
using Duskroll.Gallery.Windows;
using Duskroll.Garage.Windows;
using Duskroll.Home;
using Duskroll.LocalServer.Accounts;
using Duskroll.Players;
using Duskroll.Shell;
using Duskroll.Tutorial.Windows;
using Duskroll.Ui;

namespace Duskroll.Gallery.Home;

/// <summary>Wren explains the next step on the home screen.</summary>
internal abstract class GuidePage : GalleryPage
{
    public override float ShotAfter => 4;

    public override Type Window => typeof(HostessWindow);

    public override void Make(Scene scene)
    {
        SignIn();
        Become(App.UserProfile!);
        GarageHome.Open(scene);
        // Until then she waits, since the player might have to return to a battle.
        BattleReconnectManager.Instance!.OnMenusLoaded(App.MenusScreen.Garage);
        scene.Add(new Reader { Messages = Messages });
    }

    /// <summary>Number of messages that have been read.</summary>
    protected virtual int Messages => 0;

    protected virtual void SignIn()
    {
        GameRun.SignIn();
        var profile = App.UserProfile!;
        (profile.EditUserTutorialFinished, profile.Nickname, profile.SoftCurrency, profile.HardCurrency) = (true, "Mara", 500, 20);
    }

    protected virtual void Become(LocalProfile profile)
    {
    }

    private sealed class Reader : Component
    {
        public int Messages { get; set; }

        protected override void OnStart() => After(1.2f, Read);

        private void Read()
        {
            if (Messages-- <= 0)
                return;
            var hostess = App.ScreenManager!.Take<HostessWindow>();
            hostess.NextMessage();
            hostess.NextMessage();
            After(0.6f, Read);
        }
    }
}

internal sealed class GuideWelcomePage : GuidePage
{
    public override string Name => "screens/guide-welcome";
}

/// <summary>The button that she explains is at the left, so she stands at the right.</summary>
internal sealed class GuideArmoryPage : GuidePage
{
    public override string Name => "screens/guide-upgrade";

    protected override int Messages => 2;
}

/// <summary>After her last message, only this button can be pressed.</summary>
internal sealed class GuideLitPage : GuidePage
{
    public override string Name => "screens/guide-lit";

    protected override int Messages => 3;
}

internal sealed class GuideBattlePage : GuidePage
{
    public override string Name => "screens/guide";

    protected override int Messages => 1;

    protected override void Become(LocalProfile profile) => profile.EquippedTank!.PartsUpgrades.Muzzle = 1;
}

/// <summary>The first crate, until it can be opened.</summary>
internal sealed class GuideCratePage : GuidePage
{
    public override string Name => "screens/guide-crate";

    public override float ShotAfter => 13;

    public override Type Window => typeof(ChestOpeningPopUp);

    protected override int Messages => 1;

    public override void Make(Scene scene)
    {
        base.Make(scene);
        scene.Add(new Visitor());
    }

    protected override void Become(LocalProfile profile)
    {
        (profile.PlayerLevel, profile.Stats) = (App.UserProfileData.PlayerLevels[2], profile.Stats with { Battles = 4 });
        (profile.LeagueTutorialDone, profile.EquippedTank!.PartsUpgrades.Muzzle) = (true, 1);
    }

    private sealed class Visitor : Component
    {
        protected override void OnStart()
        {
            After(3, static () => ChestOpeningPopUp.Open(0));
            After(6, static () => ((Button)App.ScreenManager!.Take<ChestOpeningPopUp>().Steps[0]).Click());
        }
    }
}

/// <summary>She introduces a new feature to an experienced player.</summary>
internal abstract class LatePage : GuidePage
{
    public override float ShotAfter => 5;

    protected override void SignIn() => Veteran.SignIn();
}

/// <summary>A player who reaches level 5 without a legion is shown the legions.</summary>
internal sealed class GuideLegionPage : LatePage
{
    public override string Name => "screens/guide-legion";

    protected override void Become(LocalProfile profile) => (profile.PlayerClan, profile.LastLevelClanTutorialDone) = (null, 0);
}

/// <summary>The equipment for the next battle is above her text.</summary>
internal sealed class GuideLoadoutPage : LatePage
{
    public override string Name => "screens/guide-loadout";

    public override void Make(Scene scene)
    {
        base.Make(scene);
        scene.Add(new Visitor());
    }

    protected override void Become(LocalProfile profile) => profile.InventoryTutorialDone = false;

    private sealed class Visitor : Component
    {
        protected override void OnStart() => After(1, static () => App.ScreenManager!.OpenLoadout());
    }
}

internal sealed class LeagueBoardPage : Windows.ServedPage
{
    public override string Name => $"windows/{nameof(LeaderboardTutorial)}";

    public override Type Window => typeof(LeaderboardTutorial);

    public override float ShotAfter => 8;

    protected override void Open(ScreenManager manager, AccountServer server) => manager.AppendWindow(manager.Take<LeaderboardTutorial>());
}
