/*
 * Shows the missions window at different points of a player's week. MissionsPage.Open calls Fill
 * before it shows the screen; Fill gives the player a legion and passes mission states, built by
 * Tell, to MissionsManager. Subclasses vary this by overriding Fill, with or without the base
 * version, or by changing IsNewInClan. MissionsManager.Instance has to exist before any of these
 * pages is opened.
 */
using Duskroll.Career;
using Duskroll.Career.Windows;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Events.Windows;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Social.Legions;
using Duskroll.Ui;

namespace Duskroll.Gallery.Windows;

/// <summary>The middle of the week: two missions are completed, and the legion is on its way to level 4.</summary>
public class MissionsPage : WindowPage<MissionsWindow>
{
    public override float ShotAfter => 4;

    protected virtual bool IsNewInClan => false;

    /// <summary>
    /// Fills first and shows afterwards, so the screen appears with the missions in place. This
    /// relies on both Take calls giving the same window.
    /// </summary>
    protected override void Open(ScreenManager manager)
    {
        Fill(manager.Take<MissionsWindow>());
        manager.ShowScreen(manager.Take<MissionsWindow>().Screen);
    }

    protected override void Fill(MissionsWindow window)
    {
        var (profile, clan) = (App.UserProfile!, App.ClanMissions[0]);
        profile.ClanId = UniqueId.Generate();
        // The contributions add up to the final progress told below: 96 + 71 + 30 + 14 = 211. The
        // player's 14 is also Tell's default for own. Ines88 adds nothing, having contributed to
        // another legion today.
        profile.PlayerClan = new()
        {
            Clan = new()
            {
                name = "Night Column", publicId = profile.ClanId, ownerPublicID = UniqueId.Generate(), ownerName = "Tofte the Tall",
                ownerMissionContribution = 96, ownerRankId = App.Ranks[9].UniqueId,
                members =
                [
                    new() { name = "Marek", level = 4, missionContribution = 71, rankId = App.Ranks[6].UniqueId },
                    new() { name = "Kofi", missionContribution = 30, rankId = App.Ranks[3].UniqueId },
                    new()
                    {
                        name = "Ines88", rankId = App.Ranks[2].UniqueId, clanIdContributingTo = UniqueId.Generate(),
                        lastClanMissionContributionDate = App.ServerTime,
                    },
                    new()
                    {
                        name = profile.Nickname, publicId = profile.PublicId, missionContribution = 14, rankId = profile.Rank.UniqueId,
                    },
                ],
            },
        };
        // A newcomer's contribution belongs to a random id, so it differs from the present legion;
        // otherwise both ids are the same.
        profile.ClanIdContributingTo = IsNewInClan ? UniqueId.Generate() : profile.ClanId;
        profile.LastClanMissionContributionDate = App.ServerTime;
        // Two states are applied in turn, so the manager learns of progress: the legion goes from
        // 140 to 211, and the daily missions from nothing to partly completed.
        MissionsManager.Instance!.Apply(Tell(clan, 0, 140));
        MissionsManager.Instance!.Apply(Tell(clan, 1, 211));
    }

    /// <summary>
    /// Builds a mission state as the server would tell it. Step 0 leaves each daily mission at
    /// zero; step 1 completes the first two and brings the others halfway, so a goal of 10 gives 10
    /// or 5. DistinctBy keeps one mission for each pair of slot and IsEvent. Without a clan there
    /// is no clan mission, and an own contribution of 0 dates its last update a week back.
    /// </summary>
    protected static Missions Tell(ClanMissionData? clan, int step, int progress, int own = 14) => new()
    {
        dailyMissions = new()
        {
            lastUpdate = App.ServerTime,
            missions = GameData.Current.Missions.Where(static mission => mission.IsFor(25))
                .DistinctBy(static mission => (mission.Slot, mission.IsEvent)).Select((mission, i) => new DailyMissions.DailyMission
                {
                    missionId = mission.UniqueId, targetValue = mission.Goal, progress = step * (i < 2 ? mission.Goal : mission.Goal / 2),
                }).ToDictionary(static mission => mission.missionId.ToString()),
        },
        clanMission = clan == null ? null : new()
        {
            mission = new() { missionId = clan.UniqueId, progress = progress }, ownContribution = own,
            lastUpdate = App.ServerTime.AddDays(own > 0 ? 0 : -7),
        },
    };
}

/// <summary>The list of the members' contributions to the legion's mission.</summary>
public sealed class ContributionsPage : MissionsPage
{
    public override string Name => "windows/MissionsWindow-members";

    protected override void Fill(MissionsWindow window)
    {
        base.Fill(window);
        // Presses the info button two seconds later, when the list item and its handler have to be
        // present.
        window.After(2, () => window.GetBelow<ClanMissionListItem>()!.OnPressClanMissionInfo!());
    }
}

public sealed class MissionsWithoutClanPage : MissionsPage
{
    public override string Name => "windows/MissionsWindow-without-clan";

    protected override void Fill(MissionsWindow window)
    {
        // The base version isn't called, as it would put the player into a legion.
        App.UserProfile!.PlayerClan = null;
        MissionsManager.Instance!.Apply(Tell(null, 0, 0));
    }
}

/// <summary>The player has collected most of today's rewards.</summary>
public sealed class FewMissionsPage : MissionsPage
{
    public override string Name => "windows/MissionsWindow-few";

    protected override void Fill(MissionsWindow window)
    {
        App.UserProfile!.PlayerClan = null;
        var told = Tell(null, 0, 0);
        // The first two missions stay uncollected. The flags are set before Apply, so the manager
        // gets the finished state at once.
        foreach (var mission in told.dailyMissions!.missions!.Values.Skip(2))
            mission.rewardCollected = true;
        MissionsManager.Instance!.Apply(told);
    }
}

/// <summary>For a player who has been in another legion until now.</summary>
public sealed class NewInClanPage : MissionsPage
{
    public override string Name => "windows/MissionsWindow-new-in-clan";

    protected override bool IsNewInClan => true;
}

/// <summary>The legion's week is over, and the player hasn't contributed.</summary>
public sealed class MissedClanMissionPage : MissionsPage
{
    public override string Name => "windows/MissionsWindow-missed";

    protected override void Fill(MissionsWindow window)
    {
        base.Fill(window);
        // Follows the states from base.Fill with the same progress of 211, but without a
        // contribution of the player's and dated seven days ago.
        MissionsManager.Instance!.Apply(Tell(App.ClanMissions[0], 1, 211, own: 0));
    }
}
