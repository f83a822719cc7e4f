/*
 * Runs a MissionsManager against scripted server answers, and checks when it asks again, how often
 * it asks, and what progress it remembers. Answers maps a route to a function that also counts the
 * requests. Profile and answers are prepared before the manager is added to the lasting scene,
 * because it begins asking by itself; frames then move time and requests on. The last test skips
 * the server and hands its missions to Apply.
 */
using System.Text.Json.Nodes;
using Duskroll.Career;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server.Routes;
using Duskroll.Tests.Server;

namespace Duskroll.Tests.Career;

public sealed class MissionsManagerTests : ServerTest
{
    /// <summary>The server may be busy for a moment, and the mission isn't requested again before the next battle otherwise.</summary>
    [Fact]
    public void AFailedQuestionForTheClansMissionIsAskedAgain()
    {
        SignIn();
        var (profile, mission, asked) = (App.UserProfile!, App.ClanMissions[0].UniqueId, 0);
        (profile.Stats, profile.ClanId) = (profile.Stats with { Battles = 9 }, UniqueId.Generate());
        // The first request gets an error and the second the mission. The spaces between the
        // closing braces are needed: in a raw string with two dollar signs, two braces in a row
        // can't be plain text.
        Answers[MetagameHandler.GetFullClanMission] = _ => new((JsonObject)Json.Parse(
            ++asked == 1 ? """{"code":500}""" : $$"""{"clanMission":{"mission":{"progress":4,"missionId":"{{mission}}"} } }""")!);
        Host.Scenes.Lasting.Add(new MissionsManager());
        FramesUntil(static () => MissionsManager.Instance!.ClanMission != null);
        Assert.Equal(2, asked);
    }

    /// <summary>However often the window asks for the members' contributions, the client sends at most one request a second.</summary>
    [Fact]
    public void WhoDidHowMuchIsAskedOnceASecond()
    {
        SignIn();
        var (profile, mission, asked, days) = (App.UserProfile!, App.ClanMissions[0].UniqueId, 0, 0);
        (profile.Stats, profile.ClanId) = (profile.Stats with { Battles = 9 }, UniqueId.Generate());
        // The "s" format writes no time zone, so the Z is added by hand.
        var today = $"{App.ServerTime:s}Z";
        Answers[MetagameHandler.GetMissions] = _ => Tell(ref days, $$"""{"dailyMissions":{"lastUpdate":"{{today}}","missions":{} } }""");
        Answers[MetagameHandler.GetFullClanMission] =
            _ => Tell(ref asked, $$"""{"clanMission":{"lastUpdate":"{{today}}","mission":{"progress":4,"missionId":"{{mission}}"} } }""");
        var manager = Host.Scenes.Lasting.Add(new MissionsManager());
        FramesUntil(() => manager.ClanMission != null);
        // The manager's own first request counts as 1, so each round may add just one: 2, then 3.
        foreach (var expected in (int[])[2, 3])
        {
            // Two seconds pass, so the limit of the round before is over. The three calls below
            // then fall within 0.6 seconds.
            Frames(10, 0.2);
            for (var i = 0; i < 3; i++)
            {
                manager.OnNeedContributions();
                Frames(1, 0.2);
            }
            FramesUntil(() => asked >= expected);
            // Requests are sent in order: after two others were answered, none of this kind is pending.
            for (var last = days + 2; days < last; Frames(3, 0.01))
            {
                // Waiting for each answer before asking again makes sure that two separate
                // requests went through after the calls above. A surplus question would have been
                // counted by then.
                var next = days + 1;
                manager.UpdateMission();
                FramesUntil(() => days >= next);
            }
            Assert.Equal(expected, asked);
        }

        static System.Threading.Tasks.ValueTask<JsonObject> Tell(ref int count, string answer)
        {
            count++;
            return new((JsonObject)Json.Parse(answer)!);
        }
    }

    /// <summary>Some missions come every day. Yesterday's progress isn't animated in today's bar.</summary>
    [Theory]
    [InlineData("2026-03-01T09:00:00Z", 1f)]
    [InlineData("2026-03-02T09:00:00Z", 0f)]
    public void ANewDaysBarBeginsAtNothing(string next, float seen)
    {
        SignIn();
        var profile = App.UserProfile!;
        profile.Stats = profile.Stats with { Battles = 9 };
        var manager = Host.Scenes.Lasting.Add(new MissionsManager());
        manager.Apply(Tell("2026-03-01T09:00:00Z", 5));
        manager.Apply(Tell(next, 2));
        // Progress of 5 out of 5 was seen first, which is 1. On the same day it is kept as the
        // bar's start, even though the second answer says 2; a new date resets it to 0, although
        // the mission's id is the same.
        Assert.Equal(seen, manager.DailyMissions!.Items.Single().LastProgress);

        static Missions Tell(string day, int progress) => Json.Read<Missions>(
            $$"""{"dailyMissions":{"lastUpdate":"{{day}}","missions":{"a":{"missionId":"{{App.Missions[0].UniqueId}}","progress":{{progress}},"targetValue":5} } } }""")!;
    }
}
