/*
 * Checks how the client picks a game region from measured answer times and how a player's own pick
 * holds against that choice. A Map takes the place of the Echo service, so times come from a
 * dictionary instead of the network. Offer scripts the server's region list together with those
 * times, and Choose then runs the calculation to its end; the tests read the outcome from App.
 */
using Duskroll.Engine.Web;
using Duskroll.Server;
using Duskroll.Server.Routes;
using Duskroll.Server.Windows;

namespace Duskroll.Tests.Server;

public sealed class RegionTests : ServerTest
{
    private readonly Map _map = new();

    public RegionTests() => Host.Put<Echo>(_map);

    /// <summary>Another region must be much nearer than the home region to be chosen.</summary>
    [Theory]
    [InlineData("europe 150, asia 120", "europe", true)]
    [InlineData("europe 150, asia 100", "asia", true)]
    [InlineData("europe 80, asia 100", "europe", false)]
    [InlineData("america 90, asia 40", "asia", true)]
    [InlineData("europe -1, asia 300", "asia", true)]
    [InlineData("europe -1", null, false)]
    public void TheNearestRegionIsChosenUnlessHomeIsNearEnough(string times, string? chosen, bool canChoose)
    {
        SignIn();
        Offer(times);
        Choose();
        Assert.Equal((chosen, canChoose), (App.ServerRegion?.Region, App.CanShowRegionSelector));
    }

    [Fact]
    public void AHostThatDoesNotAnswerIsPassedOverAndARegionWithoutHostsBlocksNobody()
    {
        SignIn();
        _map.Times["far"] = 70;
        // "empty" lists no hosts, and "dead" has no entry in Times and so gets NoAnswer. Asia is
        // still chosen through "far", which is asked five times, while "dead" is asked once.
        Answer(MetagameHandler.GetRoomAvailableRegions, """{"empty":[],"asia":["dead","far"]}""");
        Choose();
        Assert.Equal(("asia", 70d), (App.ServerRegion!.Region, App.ServerRegion!.Time));
        Assert.Equal(["dead", "far", "far", "far", "far", "far"], _map.Asked);
    }

    [Fact]
    public void APlayersChoiceStaysWhenHeMakesItTwice()
    {
        SignIn();
        Offer("europe 50, asia 300, america 200");
        Choose();
        var window = new RegionSelectWindow();
        // Each pair is the pick and the region after the next calculation. Europe is the nearest
        // with 50, so a single pick of asia or america falls back to it. Only the second asia in a
        // row stays.
        foreach (var (pick, next) in
            (ReadOnlySpan<(string, string)>)[("asia", "europe"), ("america", "europe"), ("asia", "europe"), ("asia", "asia")])
        {
            window.Selected(App.AvailableRegions.Find(region => region.Region == pick)!);
            Assert.Equal(pick, App.ServerRegion!.Region);
            Assert.Equal(pick, Client.RoomRegion);
            Choose();
            Assert.Equal(next, App.ServerRegion!.Region);
        }
    }

    /// <summary>
    /// Uses the region's name as its only host: "europe 150" sets Times["europe"] to 150 and lists
    /// "europe":["europe"].
    /// </summary>
    private void Offer(string times)
    {
        var regions = times.Split(", ").Select(region => region.Split(' ')).ToList();
        foreach (var region in regions)
            _map.Times[region[0]] = int.Parse(region[1]);
        Answer(
            MetagameHandler.GetRoomAvailableRegions,
            $"{{{string.Join(',', regions.Select(region => $"\"{region[0]}\":[\"{region[0]}\"]"))}}}");
    }

    private void Choose()
    {
        var choice = App.Instance.StartRoutine(App.CalculateBestServerLocation());
        FramesUntil(() => choice.IsDone);
    }

    private sealed class Map : Echo
    {
        public Dictionary<string, int> Times { get; } = [];

        public List<string> Asked { get; } = [];

        public override void Ask(string address, Action<int> answered)
        {
            // Noted before the answer, which is given within the call, so Asked keeps the order of
            // the questions.
            Asked.Add(address);
            answered(Times.GetValueOrDefault(address, NoAnswer));
        }
    }
}
