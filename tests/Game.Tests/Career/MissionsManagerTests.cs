using System.Text.Json.Nodes;
using Duskroll.Career;
using Duskroll.Players;
using Duskroll.Server.Routes;
using Duskroll.Tests.Server;

namespace Duskroll.Tests.Career;

public sealed class MissionsManagerTests : ServerTest
{
    /// <summary>The server may be busy for a moment. Nothing else would bring the mission before the next battle.</summary>
    [Fact]
    public void AFailedQuestionForTheClansMissionIsAskedAgain()
    {
        SignIn();
        var (profile, mission, asked) = (App.UserProfile!, App.ClanMissions[0].UniqueId, 0);
        (profile.Stats, profile.ClanId) = (profile.Stats with { Battles = 9 }, UniqueId.Generate());
        Answers[MetagameHandler.GetFullClanMission] = _ => new((JsonObject)Json.Parse(
            ++asked == 1 ? """{"code":500}""" : $$"""{"clanMission":{"mission":{"progress":4,"missionId":"{{mission}}"} } }""")!);
        Host.Scenes.Lasting.Add(new MissionsManager());
        FramesUntil(static () => MissionsManager.Instance!.ClanMission != null);
        Assert.Equal(2, asked);
    }
}
