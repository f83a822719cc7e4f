/*
 * Shows legions, their wars and their invitations, using sample data made from the local server's
 * population. SampleLegions turns a planned legion into a clan record and writes it into the
 * places the windows read: Join and Invite change the player's profile, while Fight sets the war,
 * contributions and rewards in App. The pages call these first and open their window afterwards,
 * since the window shows the state it finds. That state is shared, so pages that need a player
 * without a legion clear PlayerClan themselves.
 */
using Duskroll.Career;
using Duskroll.Events;
using Duskroll.Gallery.Home;
using Duskroll.LocalServer.Accounts.People;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Players.Windows;
using Duskroll.Social.Legions;
using Duskroll.Social.Legions.Windows;
using Duskroll.Social.Mail.Windows;
using Duskroll.Ui;
using static Duskroll.Players.Windows.LocalUserProfileWindow;
using Member = Duskroll.Players.Records.Clans.Player;

namespace Duskroll.Gallery.Windows;

/// <summary>Two legions as the account server describes them, and a war between them.</summary>
internal static class SampleLegions
{
    /// <summary>
    /// Taken once, when the class is initialized. Contributions to the war count the kills from
    /// this moment on.
    /// </summary>
    private static readonly DateTime _start = App.ServerTime.AddDays(-4);

    /// <summary>
    /// Fixed ids tie the sample together: Join gives Own to the player's legion, and Fight uses
    /// both ids for the war and as keys of the contributions.
    /// </summary>
    public static readonly UniqueId Own = new("11111111-1111-5111-8111-111111111111");
    public static readonly UniqueId Other = new("22222222-2222-5222-8222-222222222222");

    /// <summary>
    /// Built once and shared by the methods here, so a legion's roster and its war contributions
    /// come from the same people.
    /// </summary>
    private static Population People { get; } = new(Data.GameData.Current, PeoplePlan.Read(), App.ServerTime.AddDays(-100));

    /// <summary>
    /// Builds the clan record of a planned legion. Members are sorted by total score, and the best
    /// becomes the owner. The owner is left out of the roster but counted in membershipCount, so
    /// ten members give a roster of nine. An unknown name makes First throw, and a legion without
    /// members fails at members[0].
    /// </summary>
    public static Clan Describe(string name)
    {
        var plan = People.Legions.First(legion => legion.Name == name);
        var members = MembersOf(plan).OrderByDescending(static user => user.totalScore).Select(static user => new Member
        {
            publicId = user.publicId,
            name = user.name,
            metadata = new() { countryFlagId = user.countryFlagId, rankId = user.rankId, totalScore = user.totalScore },
        }).ToList();
        // The index starts after the owner, because Skip runs before Select: positions 0 and 1 get
        // level 4, positions 2 to 5 get level 3, and the rest level 1.
        return new()
        {
            name = name,
            clanType = plan.Type,
            membershipCount = members.Count,
            owner = members[0],
            roster = [.. members.Skip(1).Select(static (user, i) => new Membership { user = user, level = i < 2 ? 4 : i < 6 ? 3 : 1 })],
            metadata = new()
            {
                icon = IconOf(plan), minimumRank = App.Ranks.First(rank => rank.Name == plan.MinimumRank).UniqueId, score = 1840,
                description = Helper.CreateLocalizationKey("", plan.Description)!,
            },
            memberships = new(),
        };
    }

    /// <summary>
    /// Makes the player the owner of Night Column. The player takes the place of the owner chosen
    /// by Describe, who isn't in the roster and so disappears; membershipCount therefore still
    /// fits, for example nine members and the player for a count of ten. The profile must have a
    /// country flag.
    /// </summary>
    public static void Join(LocalProfile profile)
    {
        var clan = Describe("Night Column");
        profile.PlayerClan = new PlayerClanData
        {
            Clan = new()
            {
                publicId = Own, name = clan.name, description = clan.metadata!.description!, pattern = clan.metadata.icon!.pattern,
                background = clan.metadata.icon.background, score = clan.metadata.score,
                minimumRank = clan.metadata.minimumRank, membershipCount = clan.membershipCount, clanType = 1,
                ownerPublicID = profile.PublicId, ownerName = profile.Nickname, ownerRankId = profile.Rank.UniqueId,
                ownerCountryFlagId = profile.CountryFlag!.UniqueId, ownerTotalScore = profile.Stats.Score, participatingInClanWar = false,
                members = clan.roster!.ConvertAll(static member => new PlayerClanData.PlayerClan.Member
                {
                    level = member.level, publicId = member.user!.publicId, name = member.user.name,
                    countryFlagId = member.user.metadata!.countryFlagId, rankId = member.user.metadata.rankId,
                    totalScore = member.user.metadata.totalScore,
                }),
            },
        };
        // Must equal the publicId of the clan above, which is also the clanId that Fight gives to
        // the war.
        profile.ClanId = Own;
    }

    /// <summary>Invites a player without a legion.</summary>
    public static void Invite(LocalProfile profile)
    {
        // This PlayerClan holds invitations but no Clan, and the id is reset with it, so a legion
        // joined earlier doesn't linger in the profile.
        profile.PlayerClan = new() { PendingInvites = [InviteTo("Night Column"), InviteTo("Copper Kettles"), InviteTo("Iron Hedgehogs")] };
        profile.ClanId = default;

        static PlayerClanData.PlayerClans InviteTo(string name)
        {
            // Only the badge is taken from the described legion. The id is generated on each call
            // and matches neither Own nor Other.
            var badge = Describe(name).metadata!.icon!;
            return new() { publicId = UniqueId.Generate(), name = name, background = badge.background, pattern = badge.pattern };
        }
    }

    /// <summary>
    /// Sets up the war between the two sample legions. By default it is still running, at 317 to
    /// 353 with 5.2 hours left; with isOver it ended an hour ago at 1930 to 940 and is no longer
    /// valid. It doesn't put the player into a legion, which is what Join is for.
    /// </summary>
    public static void Fight(bool isOver = false)
    {
        var (own, other) = (Describe("Night Column").metadata!.icon!, Describe("Iron Hedgehogs").metadata!.icon!);
        App.ClanWar = new()
        {
            clanId = Own, clanName = "Night Column", clanBadgeBg = own.background, clanBadgePattern = own.pattern,
            clanScore = isOver ? 1930 : 317, clanSyncBattleWins = 3, clanMedals = 1840,
            opponentId = Other, opponentName = "Iron Hedgehogs", opponentBadgeBg = other.background, opponentBadgePattern = other.pattern,
            opponentScore = isOver ? 940 : 353, opponentSyncBattleWins = 1,
            valid = !isOver, chatId = Other, endDate = App.ServerTime.AddHours(isOver ? -1 : 5.2), syncBattle = new() { results = "WWLW" },
        };
        // The keys have to be the clanId and opponentId of the war above, so that each list can be
        // found for its side.
        App.ClanWarContributionsDict = new() { [Own] = Contributions("Night Column"), [Other] = Contributions("Iron Hedgehogs") };
        var best = App.ClanWarData.ChestRewards[^1];
        // A finished war brings three chests, small, big and small, with ids from the last entry
        // of ChestRewards. A running war sets null, which also removes rewards left from a
        // finished one.
        App.ClanWarRewards = isOver
            ? new() { enoughContribution = true, chests = [best.smallChestId, best.bigChestId, best.smallChestId] }
            : null;
    }

    /// <summary>
    /// Lists what each member of the named legion has contributed, counted as kills between _start
    /// and now. People without a legion drop out through the null check on HomeLegion.
    /// </summary>
    private static ClanWarContributions Contributions(string name)
    {
        var members = People.All.Where(person => person.HomeLegion?.Name == name).Select(person => new ClanWarContribution
        {
            publicId = person.PublicId, name = person.Name, countryFlagId = person.Flag.UniqueId,
            rankId = People.Describe(person, App.ServerTime).rankId, contribution = person.KillsForLegion(_start, App.ServerTime),
        }).ToList();
        // The player isn't part of the population and is added by hand, only to Night Column, the
        // legion that Join uses. Without a profile, the list holds the population's members alone.
        if (name == "Night Column" && App.UserProfile is { } player)
            members.Add(new()
            {
                publicId = player.PublicId, name = player.Nickname, countryFlagId = player.CountryFlag?.UniqueId,
                rankId = player.Rank.UniqueId, contribution = 41,
            });
        return new() { contributions = members };
    }

    /// <summary>
    /// Looks up the badge parts by the names in the plan. First throws if a name is missing from
    /// the App lists, so the plan may only use names found there.
    /// </summary>
    private static Icon IconOf(PeoplePlan.Legion plan) => new()
    {
        background = App.ClanBadgeBackgrounds.First(colours => colours.Name == plan.Colours).UniqueId,
        pattern = App.ClanBadgePatterns.First(sign => sign.Name == plan.Sign).UniqueId,
    };

    private static IEnumerable<UserProfile> MembersOf(PeoplePlan.Legion plan) =>
        People.All.Where(person => person.HomeLegion == plan).Select(static person => People.Describe(person, App.ServerTime));
}

/// <summary>The home screen during a war of legions.</summary>
internal sealed class WarAtHomePage : GalleryPage
{
    public override string Name => "screens/home-war";

    public override float ShotAfter => 3;

    /// <summary>
    /// The ordinary home screen is made first, and the herald then brings the war to it.
    /// </summary>
    public override void Make(Scene scene)
    {
        new HomePage().Make(scene);
        scene.Add(new Herald());
    }

    private sealed class Herald : Component
    {
        /// <summary>
        /// The delay of one second lets the home screen start without the war, so the page shows it
        /// reacting to a change.
        /// </summary>
        protected override void OnStart() => After(1, static () =>
        {
            SampleLegions.Join(App.UserProfile!);
            SampleLegions.Fight();
            // Touch comes last, when both the legion and the war are in place for whatever
            // responds to it.
            App.UserProfile!.Touch();
        });
    }
}

public sealed class LegionPageShown : WindowPage
{
    public override string Name => "legion/war";

    protected override void Open(ScreenManager manager)
    {
        SampleLegions.Join(App.UserProfile!);
        SampleLegions.Fight();
        LocalUserProfileWindow.Open(LocalUserProfileWindows.Legion);
    }
}

/// <summary>A new legion with an application and free places.</summary>
public sealed class NewLegionPage : WindowPage
{
    public override string Name => "legion/new";

    protected override void Open(ScreenManager manager)
    {
        var player = App.UserProfile!;
        SampleLegions.Join(player);
        // Join has made a full legion, which is cut down here: no other members, one application,
        // and a count of 1 for the owner, who isn't listed among the members.
        var clan = player.PlayerClan!.Clan!;
        (clan.ownerPublicID, clan.ownerName, clan.ownerTotalScore, clan.ownerRankId) =
            (player.PublicId, player.Nickname, player.Stats.Score, player.Rank.UniqueId);
        (clan.members, clan.membershipCount, clan.pendingApplications) = ([], 1, [new() { name = "Milo" }]);
        LocalUserProfileWindow.Open(LocalUserProfileWindows.Legion);
    }
}

public sealed class WithoutLegionPage : WindowPage
{
    public override string Name => "legion/none";

    protected override void Open(ScreenManager manager)
    {
        SampleLegions.Invite(App.UserProfile!);
        LocalUserProfileWindow.Open(LocalUserProfileWindows.Legion);
    }
}

public sealed class InvitationsPage : WindowPage
{
    public override string Name => "legion/invitations";

    protected override void Open(ScreenManager manager)
    {
        // The invitations must be in the profile before the mail window opens on them.
        SampleLegions.Invite(App.UserProfile!);
        MailPopUp.Open(typeof(ClanInvites));
    }
}

public sealed class OtherLegionPage : WindowPage
{
    public override string Name => "windows/LegionWindow";

    public override Type Window => typeof(LegionWindow);

    protected override void Open(ScreenManager manager)
    {
        // The viewer has no legion here, so the one in the window is a stranger's. It has the id
        // Other, although its description is that of Night Column.
        App.UserProfile!.PlayerClan = null;
        var window = manager.Take<LegionWindow>();
        window.Init(SampleLegions.Other, SampleLegions.Describe("Night Column"));
        manager.ShowScreen(window.Screen);
    }
}

public sealed class FoundingPage : WindowPage
{
    public override string Name => "windows/CreateLegion";

    public override Type Window => typeof(CreateLegion);

    protected override void Open(ScreenManager manager)
    {
        // Cleared first, so that the player has no legion when the window for founding one opens.
        App.UserProfile!.PlayerClan = null;
        CreateLegion.Open("Night Column");
    }
}

public sealed class WarEndPage : WindowPage
{
    public override string Name => "windows/ClanWarResultsPopUp";

    public override float ShotAfter => 3;

    public override Type Window => typeof(ClanWarResultsPopUp);

    protected override void Open(ScreenManager manager)
    {
        SampleLegions.Join(App.UserProfile!);
        // isOver also fills App.ClanWarRewards, which stays null for a running war.
        SampleLegions.Fight(isOver: true);
        ClanWarResultsPopUp.Open();
    }
}

public sealed class WarJoinPage : WindowPage
{
    public override string Name => "windows/ClanWarJoinPopUp";

    public override Type Window => typeof(ClanWarJoinPopUp);

    protected override void Open(ScreenManager manager)
    {
        SampleLegions.Join(App.UserProfile!);
        // Fight isn't called: this page is about a war that is still to come, 14.3 hours ahead.
        App.ClanWarDate = new() { isWarDefinitionDay = true, nextClanWarStartingDate = App.ServerTime.AddHours(14.3) };
        ClanWarJoinPopUp.Open();
    }
}

public sealed class WarRewardsPage : WindowPage
{
    public override string Name => "windows/ClanWarRewardsPopUp";

    public override Type Window => typeof(ClanWarRewardsPopUp);

    protected override void Open(ScreenManager manager)
    {
        SampleLegions.Join(App.UserProfile!);
        // The war is still running, so App.ClanWarRewards is null when this window opens.
        SampleLegions.Fight();
        ClanWarRewardsPopUp.Open();
    }
}

public sealed class FindLegionPage : WindowPage
{
    public override string Name => "legion/find";

    public override float ShotAfter => 2;

    protected override void Open(ScreenManager manager)
    {
        App.UserProfile!.PlayerClan = null;
        LocalUserProfileWindow.Open(LocalUserProfileWindows.SearchLegion);
        // The search page is looked up only after 0.3 seconds, because it has to exist below the
        // profile window by then; the call fails if it doesn't.
        manager.After(0.3f, () => manager.Take<LocalUserProfileWindow>().GetBelow<SearchLegionPage>()!.ShowSuggested(
            [.. new[] { "Night Column", "Low Lanterns", "Iron Hedgehogs", "Rusty Anchors", "Late Ravens", "Sons of Thistle", "Crown of Mud",
                "Seventh Gear", "Old Bones" }.Select(static name =>
            {
                // Name, member count and badge come from the plan, while all nine entries share
                // the id Other. Each name must exist in the plan, or Describe throws.
                var clan = SampleLegions.Describe(name);
                return ClanItem.ClanInfo.Of(SampleLegions.Other, name, clan.membershipCount, clan.metadata);
            })]));
    }
}
