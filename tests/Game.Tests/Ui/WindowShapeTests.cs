/*
 * Checks that windows use the room they have when the screen changes its shape. A test opens its
 * windows at the base class's 1280 by 720, calls Resize, which also runs the frames that the
 * layout needs, and compares bounds rounded to whole pixels. Many checks take the gap between a
 * widget and an edge or a neighbour: below zero it overlaps or sticks out, and above the upper
 * limit room is wasted. Y grows upwards from the lower edge.
 */
using Duskroll.Career;
using Duskroll.Career.Windows;
using Duskroll.Crates;
using Duskroll.Crates.Shops.Windows;
using Duskroll.Engine.Interface;
using Duskroll.Events.Windows;
using Duskroll.Garage.Windows;
using Duskroll.Home;
using Duskroll.Players.Records;
using Duskroll.Players.Windows;
using Duskroll.Server;
using Duskroll.Shell;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Ui;

/// <summary>Layouts on very wide screens and on portrait ones.</summary>
public sealed class WindowShapeTests : WindowTest
{
    /// <summary>
    /// With the height of 1440 used below, this is about 2.4 times as wide as high.
    /// </summary>
    private const int Width = 3440;

    [Fact]
    public void TheLitTileStaysOverItsOwnWhenTheWindowChanges()
    {
        var home = (GarageHome)Manager.Take("GarageHome")!;
        Manager.ShowScreen(home);
        Frames(30, 0.02);
        LocalServer.TrialBilling.Open(Host, () => Server);
        Fetch();
        FramesUntil(static () => App.Store.CanMakePayments);
        Profile.Touch();
        Frames(70, 0.02);
        Press("Offers");
        // The button exists twice, once on the home screen and once in the strip of offers laid
        // over it. Single throws if either place has none or several.
        var (own, lit) = (home.GetAllBelow<OffersButton>().Single(), Manager.Take<OfferStrip>().GetAllBelow<OffersButton>().Single());
        foreach (var (width, height) in new[] { (1280, 720), (Width, 1440), (900, 1600), (1024, 768) })
        {
            // The strip stays open through all four shapes, so the lit button has to follow each
            // change, in place and in size.
            Resize(width, height);
            Assert.Equal(Round(own), Round(lit));
        }
    }

    /// <summary>The list reaches from the left edge to the panels.</summary>
    [Fact]
    public void TheTanksFillAWideWindow()
    {
        var tanks = Open<TankListWindow>();
        Resize(Width, 1440);
        var (strip, buy) =
            (Round(tanks.GetAllBelow<ChoiceStrip<TankItemList>>().Single()), Round(tanks.GetAllBelow<MainButton>().Single()));
        Assert.Equal(0, strip.X);
        // The gap between the end of the list and the button in the panels beside it.
        Assert.InRange(buy.X - strip.Right, 0, 60);
    }

    /// <summary>The missions' rows reach the right edge of a wide window, and share the height of a narrow one.</summary>
    [Fact]
    public void MissionsFillTheWindow()
    {
        var missions = Open<MissionsWindow>();
        Resize(Width, 1440);
        Assert.InRange(Width - Round(missions.GetAllBelow<MissionListItem>().First()).Right, 0, 60);
        foreach (var (width, height) in new[] { (1280, 720), (1024, 768) })
        {
            Resize(width, height);
            // The lowest visible row, as the smallest Y is nearest the lower edge. Inactive rows
            // are left out because they take no part in the layout on screen.
            var last = missions.GetAllBelow<MissionListItem>().Where(static row => row.ActiveInScene).Min(row => Round(row).Y);
            // The row must not hang below the window, and at most 16 percent of the height may
            // stay empty under it, about 115 pixels of 720.
            Assert.InRange(last, 0, height * 0.16f);
        }
    }

    [Fact]
    public void LoadoutLeaguesAndMedalsFillAWideWindow()
    {
        // All three are opened first, so that a single resize has to lay out each of them.
        var (loadout, leagues, profile) = (Open<InventoryWindow>(), Open<LeagueProgressionPopUp>(), Open<LocalUserProfileWindow>());
        Resize(Width, 1440);
        Assert.InRange(
            Round(loadout.GetAllBelow<MainButton>().Single()).X - Round(loadout.GetAllBelow<ScrollView>().Single()).Right, 0, 60);
        // The text leads to the widget around it whose edge counts: the button of the last league,
        // and below that the panel of the medals.
        Assert.InRange(Width - Round(Find(leagues, App.Leagues[^1].Title).GetAbove<Button>()!).Right, 0, 60);
        Assert.InRange(Width - Round(Find(profile, "Medals").GetAbove<Panel>()!).Right, 0, 60);

        static Label Find(Widget window, string text) => window.GetAllBelow<Label>().First(label => label.Text == text);
    }

    [Fact]
    public void CardsForSaleStayInTheirTilesInAPortraitWindow()
    {
        StoreWindow.OpenCards();
        // The cards for sale have to be loaded before there are tiles to measure.
        FramesUntil(static () => App.PowerupShopManager.HasLoaded);
        Resize(1080, 1920);
        var tiles = Manager.Take<StoreWindow>().GetAllBelow<PowerupStoreListItem>().FindAll(static tile => tile.ActiveInScene);
        // Assert.All passes on an empty list, so this makes sure that something is checked.
        Assert.NotEmpty(tiles);
        // The lower limit of 1 rules out a picture that has shrunk to nothing.
        Assert.All(tiles, static tile => Assert.InRange(Round(tile.GetBelow<Image>()!).Width, 1, Round(tile).Width));
    }

    /// <summary>The sky is the first thing that is shown.</summary>
    [Fact]
    public void TheSkyReachesBothEdgesOfTheWidestWindow()
    {
        var dusk = new DuskScene();
        // The scene is no window of the manager, so it gets a canvas of its own.
        Host.Scenes.Current.Add(new Canvas { Children = [dusk] });
        Resize(3840, 1080);
        var sky = Round(dusk.GetAllBelow<Image>().First());
        // The sky may stick out on both sides, but must leave no gap at either edge.
        Assert.InRange(sky.X, -1000, 0);
        Assert.InRange(sky.Right, 3840, 5000);
    }

    /// <summary>The row of days ends with the bar below it, and the days of the Christmas calendar are above its button.</summary>
    [Fact]
    public void CalendarsReachTheRightEdgeOfAWideWindow()
    {
        // The window shows what the profile holds, so the server's check-in rewards are put there
        // before it opens.
        Profile.CheckIn = Result(Client.GetNewCheckInRewards(App.GetMinutesTimeZone(), -1, false, false));
        var week = Open<SevenDayCheckIn>();
        // Made by hand, with 14 days and a start one hour ago, so that the event has already
        // begun.
        Profile.Christmas = new()
        {
            enabled = true, startDate = App.ServerTime.AddHours(-1), bigRewards = [], collectedRewards = [],
            rewards = [.. Enumerable.Range(0, 14).Select(static _ => new XmasEventReward { softCurrency = 120 })],
        };
        var christmas = Open<XmasEventWindow>();
        Resize(Width, 1440);
        Assert.Equal(
            Round(week.GetAllBelow<PriceButton>().Last().GetAbove<Panel>()!).Right,
            Round(week.GetAllBelow<SevenDayBigPackItem>().First()).Right);
        // The seventh cell is the one at the right end, and the button may reach up to 30 pixels
        // further.
        Assert.InRange(
            Round(christmas.GetAllBelow<MainButton>().Single()).Right - Round(christmas.GetAllBelow<XmasEventCell>().ElementAt(6)).Right,
            0, 30);
    }

    /// <summary>
    /// Rounds the edges, not position and size, so that edges which meet stay together. From 10.4
    /// to 20.6 becomes 10 to 21; rounding the start 10.4 and the width 10.2 separately would end at
    /// 20.
    /// </summary>
    private static Rect Round(Widget widget)
    {
        var bounds = widget.Placement.GetBounds();
        return Rect.Between(Vector2.Round(bounds.Min), Vector2.Round(bounds.Max));
    }

    /// <summary>
    /// The layout follows the new size only in the frames after it, so bounds read without them
    /// would still be the old ones.
    /// </summary>
    private void Resize(int width, int height)
    {
        Host.Get<Display>().Resize(width, height);
        Frames(3, 0.02);
    }
}
