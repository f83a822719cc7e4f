/*
 * Shows the home screen for different players and occasions. HomePage signs in a veteran, prepares
 * the military order and piggy bank, opens the garage and holds back popups; the full, gains and
 * strip pages call its Make and then add their own state or a component that acts after a delay.
 * The newcomer and winter pages sign in and open the garage themselves, without holding popups
 * back. Sign-in comes first everywhere, since the later steps use the profile and the managers.
 */
using Duskroll.Core;
using Duskroll.Crates;
using Duskroll.Engine.Platform;
using Duskroll.Gallery.Windows;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Shell;
using Duskroll.Ui;

namespace Duskroll.Gallery.Home;

/// <summary>The home screen of a returning player.</summary>
internal sealed class HomePage : GalleryPage
{
    public override string Name => "screens/home";

    public override float ShotAfter => 2;

    public override void Make(Scene scene)
    {
        Veteran.SignIn();
        MilitaryOrderPage.Prepare();
        PiggyBankManager.Instance!.Apply(new() { bankLoad = 260, expiringDate = App.ServerTime.AddDays(9) });
        GarageHome.Open(scene);
        // Added after the garage is opened, because its OnStart needs the screen manager to exist.
        scene.Add(new Quiet());
    }

    /// <summary>Keeps windows from opening automatically.</summary>
    private sealed class Quiet : Component
    {
        /// <summary>
        /// With the largest float as the delay, no popup comes due while the page is open.
        /// </summary>
        protected override void OnStart() => App.ScreenManager!.DelayPopUps(float.MaxValue);
    }
}

/// <summary>Piggy bank and battle pack are full and about to expire. The platform has achievements.</summary>
internal sealed class FullHomePage : GalleryPage
{
    public override string Name => "screens/home-full";

    public override float ShotAfter => 2.3f;

    public override void Make(Scene scene)
    {
        // Set before the home screen is made, so that the platform already has achievements when
        // the screen is built.
        scene.Host.Get<PlatformServices>().Achievements = new KeptAchievements { IsAvailable = true };
        new HomePage().Make(scene);
        // Replaces what HomePage has just applied: the load goes from 260 to 400 and the time left
        // from 9 days to 3.
        PiggyBankManager.Instance!.Apply(new() { bankLoad = 400, expiringDate = App.ServerTime.AddDays(3) });
        BattlePackManager.Instance!.Apply(new() { level = 2, pointsAccumulated = 9000, fullAt = App.ServerTime });
    }
}

/// <summary>The toast with gains of all kinds.</summary>
internal sealed class GainsPage : GalleryPage
{
    public override string Name => "screens/home-gains";

    public override float ShotAfter => 2.5f;

    public override void Make(Scene scene)
    {
        new HomePage().Make(scene);
        scene.Add(new Giver());
    }

    private sealed class Giver : Component
    {
        /// <summary>
        /// Waits until the home screen has started. With the shot at 2.5 s, the toast has 1.7 s to
        /// appear.
        /// </summary>
        protected override void OnStart() => After(0.8f, () =>
        {
            var events = Host.Scenes.Find<GameEventsController>()!;
            events.NotificaSoftCurrencyReward(240);
            events.NotificaDiamondGetReward(5);
            events.NotificaIntegralTokenCurrencyReward(10);
        });
    }
}

/// <summary>The home screen of a new player.</summary>
internal sealed class NewcomersHomePage : GalleryPage
{
    public override string Name => "screens/home-newcomer";

    public override float ShotAfter => 2;

    public override void Make(Scene scene)
    {
        GameRun.SignIn();
        // Otherwise he would be asked for his name first.
        App.UserProfile!.EditUserTutorialFinished = true;
        GarageHome.Open(scene);
    }
}

/// <summary>With an unfolded tile.</summary>
internal abstract class HomeStripPage<TButton, TStrip> : GalleryPage where TButton : StripButton<TStrip> where TStrip : HomeStrip, new()
{
    public override string Name => $"screens/home-{typeof(TStrip).Name}";

    public override float ShotAfter => 3;

    public override Type Window => typeof(TStrip);

    public override void Make(Scene scene)
    {
        new HomePage().Make(scene);
        scene.Add(new Finger());
    }

    private sealed class Finger : Component
    {
        /// <summary>
        /// The button is looked up only when the delay is over, and First throws if none is active
        /// by then. The strip has 2.2 s to unfold before the shot at 3 s.
        /// </summary>
        protected override void OnStart() =>
            After(0.8f, () => Host.Scenes.FindAll<TButton>().First(static button => button.ActiveInScene).Click());
    }
}

internal sealed class EventStripPage : HomeStripPage<EventsButton, EventStrip>;

internal sealed class OfferStripPage : HomeStripPage<OffersButton, OfferStrip>;

/// <summary>The fourth day of Christmas, with snow.</summary>
internal sealed class WinterHomePage : GalleryPage
{
    public override string Name => "screens/home-winter";

    public override float ShotAfter => 2;

    public override void Make(Scene scene)
    {
        Veteran.SignIn();
        EventsPage.Prepare();
        ChristmasPage.Prepare();
        // Cleared before the garage opens, so the home screen starts without this data.
        App.UserProfile!.NewPlayerScoreData = null;
        GarageHome.Open(scene);
    }
}
