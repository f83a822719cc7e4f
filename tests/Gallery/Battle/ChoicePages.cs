/*
 * Brings the windows before and after a battle into a chosen state without playing one. Most pages
 * write made-up data into App and its UserProfile first and then open the window, because what is
 * shown depends on that data. TournamentPage.Show serves three pages with different scores, and
 * SquadPage.Gather supplies the party for three others. Several lists are read by fixed index, so
 * the game data must have enough tournaments, ranks and cards.
 */
using Duskroll.Battle.Entry;
using Duskroll.Battle.Entry.Windows;
using Duskroll.Battle.Entry.Windows.Unused;
using Duskroll.Battle.Net;
using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Gallery.Windows;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Social.Legions;
using Duskroll.Ui;

namespace Duskroll.Gallery.Battle;

/// <summary>A tournament run with four wins so far.</summary>
internal sealed class TournamentPage : WindowPage
{
    public override string Name => "windows/tournament";

    protected override void Open(ScreenManager manager) => Show(manager, wins: 4, losses: 1);

    internal static void Show(ScreenManager manager, int wins, int losses, bool isOver = false)
    {
        // The second tournament is used, so there have to be at least two.
        var (player, cup) = (App.UserProfile!, App.Tournaments[1]);
        // Adds the medals of the first two tournaments, the shown one included.
        foreach (var before in App.Tournaments.Take(2))
            player.AddMedal(before.Medal!.UniqueId);
        // The tank has to be of the tournament's tier and owned by the player; First throws if
        // there is none.
        player.EquippedTank =
            player.Inventory.FirstOrCreate(GameData.Current.Tanks.First(tank => tank.Tier == cup.Tier && player.HasTank(tank)));
        player.Tournaments =
            new()
            {
                tournaments = [new()
                {
                    // A run is either going on or finished and not yet acknowledged. Both flags
                    // follow from isOver, so they can't contradict each other.
                    tournamentId = cup.UniqueId, currentWins = wins, currentLoses = losses, isInTournament = !isOver,
                    pendingAcknowledgeEnd = isOver,
                }],
            };
        manager.OpenTournaments();
    }
}

internal sealed class TournamentWonPage : WindowPage
{
    public override string Name => "windows/tournament-won";

    /// <summary>
    /// Ends the run after seven wins, with the end still to be acknowledged.
    /// </summary>
    protected override void Open(ScreenManager manager) => TournamentPage.Show(manager, wins: 7, losses: 2, isOver: true);
}

internal sealed class TournamentLostPage : WindowPage
{
    public override string Name => "windows/tournament-lost";

    protected override void Open(ScreenManager manager) => TournamentPage.Show(manager, wins: 1, losses: 3, isOver: true);
}

internal sealed class MedalPage : WindowPage<MedalRewardWindow>
{
    protected override void Fill(MedalRewardWindow window) => window.Setup(App.Tournaments[1].Medal!);
}

/// <summary>Two legions before their battle. Of the opponents, only the ranks are known.</summary>
internal sealed class LobbyPage : WindowPage
{
    public override string Name => "windows/lobby";

    /// <summary>
    /// The lobby is named here because Open only calls OpenLevelSelect; the prepared ClanWar data
    /// is what leads to this window.
    /// </summary>
    public override Type Window => typeof(SyncBattleLobbyWindow);

    protected override void Open(ScreenManager manager)
    {
        var (own, other) = (UniqueId.Generate(), UniqueId.Generate());
        string[] ours = [App.UserProfile!.Nickname, "Muffler", "Saltlick", "Green Gremlin"];
        string[] theirs = ["Big Tuesday", "Old Spanner", "Kettle"];
        // The list is filled at once, so each generated id stays the same when the lobby reads it
        // again below. A lazy query would make new ids each time.
        List<ClanWarContribution> Describe(string[] names) =>
            [.. names.Select((name, i) => new ClanWarContribution
            {
                publicId = name == ours[0] ? App.UserProfile!.PublicId : UniqueId.Generate(), name = name,
                rankId = App.Ranks[3 + (2 * i)].UniqueId,
            })];
        // Has to be set before ClanWar, whose lobby is built from it.
        App.ClanWarContributionsDict = new()
        {
            [own] = new() { contributions = Describe(ours) }, [other] = new() { contributions = Describe(theirs) },
        };
        App.ClanWar = new()
        {
            clanId = own, clanName = "Night Column", opponentId = other, opponentName = "Salt and Iron",
            syncBattle = new()
            {
                lobby = new()
                {
                    players =
                    [
                        .. App.ClanWarContributionsDict.SelectMany(
                            clan => clan.Value.contributions!.Select(
                                player => new UserProfile.SyncBattleLobbyMember { clanId = clan.Key, publicId = player.publicId })),
                    ],
                },
            },
        };
        manager.OpenLevelSelect();
    }
}

/// <summary>A player who owns cards, but neither paint nor special shells.</summary>
internal sealed class EarlyChoicePage : WindowPage
{
    public override string Name => "windows/LevelSelectController-early";

    protected override void Open(ScreenManager manager)
    {
        // Moves both unlocks to the last player level, to keep paint and special shells locked for
        // the gallery's player.
        App.UserProfileData.AmmoUnlockLevel = App.UserProfileData.CustomUnlockLevel = App.PlayerLevels[^1];
        manager.OpenLevelSelect();
    }
}

/// <summary>A squad of three that waits for its last member.</summary>
internal sealed class SquadPage : WindowPage
{
    public override string Name => "windows/squad";

    protected override void Open(ScreenManager manager)
    {
        // The party has to exist before the window opens and PartySelected is called.
        Gather(App.UserProfile!);
        manager.OpenLevelSelect();
        manager.LevelSelect.PartySelected();
    }

    /// <summary>
    /// Gives the player a legion and a party of three, with himself as leader. Callers may then
    /// rely on PlayerClan, CurrentParty and at least two members; SquadWaitPage changes them
    /// further.
    /// </summary>
    internal static void Gather(LocalProfile player)
    {
        player.PlayerClan = new() { Clan = new PlayerClanData.PlayerClan { publicId = UniqueId.Generate(), name = "Night Column" } };
        // Decks are cut from this list at 0, 3 and 6 with three cards each. At least nine cards
        // are needed, or GetRange throws.
        var cards = App.NetworkManager.PowerUpCards.Select(card => (UniqueId?)card.UniqueId).ToList();
        FriendlyBattleParty.Party.Member Describe(string name, int rank, int card, bool isReady) =>
            new()
            {
                publicId = UniqueId.Generate(), name = name, rankId = App.Ranks[rank].UniqueId, ready = isReady,
                battleDeck = cards.GetRange(card, 3),
            };
        // Describe makes a new id for everyone, so the player's own entry gets his real one
        // afterwards.
        var own = Describe(player.Nickname, 8, 0, true);
        (own.publicId, own.leader) = (player.PublicId, true);
        player.CurrentParty = new()
        {
            party = UniqueId.Generate(), modeId = App.NetworkManager.Modes.First(mode => mode.IsTeam).UniqueId,
            members = [own, Describe("Pine Marten", 6, 3, true), Describe("Little Boss", 1, 6, false)],
        };
    }
}

/// <summary>The player has pressed "Again" before the squad's leader.</summary>
internal sealed class SquadWaitPage : WindowPage
{
    public override string Name => "windows/squad-waiting";

    protected override void Open(ScreenManager manager)
    {
        var player = App.UserProfile!;
        SquadPage.Gather(player);
        // Kept in a local, because the next statement clears CurrentParty while the routine still
        // needs the former party. Leadership passes from the player to the second member.
        var former = player.CurrentParty!;
        (former.members![0].leader, former.members[1].leader, player.CurrentParty) = (false, true, null);
        // Only members of the player's own legion are waited for.
        player.PlayerClan!.Clan!.ownerPublicID = former.members[1].publicId;
        manager.StartRoutine(manager.LevelSelect.GoOnWithSquad(former.modeId, former));
    }
}

/// <summary>A squad during matchmaking.</summary>
internal sealed class SquadSearchPage : WindowPage<JoinMatchWindow>
{
    protected override void Fill(JoinMatchWindow window)
    {
        // Comes before LookFor, so that the search starts with a squad.
        SquadPage.Gather(App.UserProfile!);
        window.LookFor(App.NetworkManager.Modes.First(static mode => mode.IsTeam));
    }
}

/// <summary>A battle has been found, and its map is being downloaded.</summary>
internal sealed class FetchingMapPage : WindowPage
{
    public override string Name => "windows/fetching-map";

    public override float ShotAfter => 4;

    protected override void Open(ScreenManager manager)
    {
        var mode = App.NetworkManager.Modes.First(static mode => mode.IsTeam);
        manager.JoinMatch.LookFor(mode);
        manager.AppendWindow(manager.JoinMatch);
        // Uses the last play of the team mode; there has to be one, or Last throws.
        manager.JoinMatch.StartRoutine(manager.JoinMatch.SortMap(App.NetworkManager.PlayDatas.Last(play => play.ModeId == mode.UniqueId)));
        // After 3 s the download is shown with fixed numbers, 3.4 of 8.1 million or about 42
        // percent. The picture follows a second later.
        manager.After(3, () =>
        {
            manager.JoinMatch.DownloadNeeded();
            manager.JoinMatch.UpdateProgress(3_400_000, 8_100_000);
        });
    }
}

/// <summary>Shown after a battle of a tournament, before its results.</summary>
internal sealed class TournamentFeedBackPage : GalleryPage
{
    public override string Name => "overlay/tournament-feedback";

    public override float ShotAfter => 2.5f;

    public override void Make(Scene scene)
    {
        // Has to come first, as UserProfile is used below.
        Veteran.SignIn();
        var panel = new TournamentFeedBack();
        scene.Add(new Engine.Interface.Canvas { Children = [panel] });
        App.UserProfile!.Tournaments = new()
        {
            tournaments = [new() { tournamentId = App.Tournaments[0].UniqueId, currentWins = 3, currentLoses = 1, isInTournament = true }],
        };
        // The id is the one of the run entered above, so the panel can find its three wins and one
        // loss. The panel is already in the canvas by then.
        panel.Setup(App.Tournaments[0].UniqueId, victory: true);
    }
}

internal sealed class ShortReportPage : WindowPage<BattleRewardWindow>
{
    public override float ShotAfter => 2.4f;

    protected override void Fill(BattleRewardWindow window)
    {
        window.LeveledUp();
        // Reward and statistics are given by hand; no battle stands behind them, so they needn't
        // agree with each other.
        window.SetReward(240, 0, 72, 1, 1, 15);
        window.Init(
            new BattleStats { Kills = 4, Deaths = 1, Score = 115, Combos = 2, OneShotKills = 1, RevengeKills = 1, DistanceDriven = 1840 });
    }
}
