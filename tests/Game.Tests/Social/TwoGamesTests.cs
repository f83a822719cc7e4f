using System.Text.Json.Nodes;
using Duskroll.Battle.Entry.Windows;
using Duskroll.Battle.Net;
using Duskroll.Core;
using Duskroll.Engine.Interface;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Players.Windows;
using Duskroll.Server;
using Duskroll.Server.Routes;
using Duskroll.Shell;
using Duskroll.Social.Legions;
using Duskroll.Social.Legions.Windows;
using Duskroll.Tests.Shell;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;
using static Duskroll.Players.Windows.LocalUserProfileWindow;

namespace Duskroll.Tests.Social;

/// <summary>Two complete clients on one server: what one player does appears in the other's client by itself.</summary>
public sealed class TwoGamesTests : OnlineRunTest
{
    private const int TakesEverybody = 0;
    private const int AsksFirst = 1;

    private readonly Host _friend;

    public TwoGamesTests()
    {
        var id = UniqueId.Generate();
        LeaveContext();
        Accounts.Use(id, player =>
        {
            (player.User.finishedTutorial, player.User.name) = (true, "Polly");
            player.AddBattle();
            Prepare(player);
            return true;
        }).AsTask().GetAwaiter().GetResult();
        _friend = new Host(Time);
        StartGame(_friend, id);
        Until(_friend, static () => App.ScreenManager is { Count: > 0 } && !App.ScreenOverlay.IsFading());
    }

    public override void Dispose()
    {
        _friend.Dispose();
        base.Dispose();
    }

    [Fact]
    public void FriendsFindOneAnotherAndFightTogether()
    {
        var legion = GatherSquad();
        // Leaving the legion also leaves its squad.
        In(_friend, () => App.LeaveClan(legion));
        Until(_friend, static () => App.UserProfile is { HasClan: false, CurrentParty: null });
        Until(Host, static () => App.UserProfile!.CurrentParty?.members?.Count == 1);
    }

    /// <summary>The leader has pressed "Battle" when his or his mate's line breaks. Both games connect again at once.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ASquadGoesTogetherThoughALineBreaks(bool isLeaders)
    {
        GatherSquad();
        using var line = ConnectOverRelay();
        In(_friend, static () => ToBattle.Click());
        Until(Host, static () => App.UserProfile!.CurrentParty?.members is [_, { ready: true }] && ToBattle.Verb == "Battle");
        if (isLeaders)
            line.LoseAnswerTo(BattleHandler.GetRoomServer);
        In(Host, static () => ToBattle.Click());
        if (!isLeaders)
            In(_friend, static () => App.ResyncServer());
        Until(Host, static () => App.NetworkManager.LocalController != null);
        Until(_friend, static () => App.NetworkManager.LocalController != null);
        Assert.Single(Rooms.Rooms.Running);
    }

    /// <summary>The squad is called while a member has no connection. When he is back, he is first told that the squad is gone.</summary>
    [Fact]
    public void AMateIsCalledAgainAlthoughHisSquadIsGone()
    {
        GatherSquad();
        var (mate, squad) = (UniqueId.Empty, UniqueId.Empty);
        In(_friend, () => (mate, squad) = (App.UserProfile!.Id, App.UserProfile!.CurrentParty!.party));
        In(_friend, static () => App.ResyncServer());
        Until(_friend, static () => App.GetMetagameHandlerClient() is { IsConnected: true, User: null });
        Accounts.Parties.LeaveForBattle([mate], squad);
        Accounts.Push(mate, "battle.start", new()
        {
            ["action"] = new JsonObject { ["host"] = "127.0.0.1", ["port"] = 9, ["partyId"] = $"{squad}" },
        });
        Until(_friend, static () => App.NetworkManager.Port == 9);
    }

    /// <summary>A legion that is open to everybody gives its leader no button for applications, so they would never be answered.</summary>
    [Fact]
    public void WhoWaitsComesInWhenTheLegionOpensToEverybody()
    {
        var legion = FoundAndAsk();
        In(Host, static () => SaveLegion(TakesEverybody));
        Until(_friend, static () => App.UserProfile!.HasClan && IsAtLegion);
        Until(Host, static () => App.UserProfile!.PlayerClan?.Clan is { membershipCount: 2, pendingApplications.Count: 0 });
        Assert.Equal(legion, Accounts.Legions.Of(App.UserProfile!.PlayerClan!.Clan!.members![0].publicId)!.Id);
    }

    protected override void Prepare(LocalServer.Accounts.Player player) => player.User.levelId = player.Data.PlayerLevels[^1].UniqueId;

    private static MainButton ToBattle => App.ScreenManager!.LevelSelect.GetAllBelow<MainButton>()[^1];

    private static bool IsAtLegion =>
        App.ScreenManager!.Take<LocalUserProfileWindow>() is { CurrentWindow: LocalUserProfileWindows.Legion } hub
        && App.ScreenManager!.IsOnTop(hub);

    /// <summary>Founds a legion, or changes who can join the player's own.</summary>
    private static void SaveLegion(int type)
    {
        CreateLegion.Open("Two of Us");
        var founding = App.ScreenManager!.Take<CreateLegion>();
        founding.GetAllBelow<Stepper>()[0].Chosen = type;
        founding.GetBelow<MainButton>()!.Click();
    }

    /// <summary>One player founds a legion that answers applications, and the other applies.</summary>
    private UniqueId FoundAndAsk()
    {
        In(Host, static () => SaveLegion(AsksFirst));
        Until(Host, static () => App.UserProfile!.HasClan);
        var legion = App.UserProfile!.ClanId;
        In(_friend, () => LegionWindow.Open(legion));
        Until(_friend, static () => App.ScreenManager!.IsOnTop(App.ScreenManager!.Take<LegionWindow>()));
        In(_friend, static () => App.ScreenManager!.Take<LegionWindow>().GetBelow<MainButton>()!.Click());
        Until(Host, static () => LegionButton.WaitingFor(App.UserProfile!) == 1);
        return legion;
    }

    /// <summary>One player takes the other into his legion and opens a squad, which the other joins. Both see both.</summary>
    private UniqueId GatherSquad()
    {
        var legion = FoundAndAsk();
        In(Host, () => App.ApproveOrDenyMembershipApplication(
            legion, App.UserProfile!.PlayerClan!.Clan!.pendingApplications![0].publicId, true));
        Until(_friend, static () => App.UserProfile!.HasClan && IsAtLegion);
        In(Host, static () => App.ScreenManager!.OpenSquad());
        Until(Host, static () => ToBattle.Verb == "Create squad");
        In(Host, static () => ToBattle.Click());
        Until(_friend, static () => App.ScreenManager!.BattleInvites.Parties.Count == 1);
        In(_friend, static () => App.ScreenManager!.OpenSquad());
        Until(_friend, static () => App.UserProfile!.CurrentParty?.members?.Count == 2);
        Until(Host, static () => App.UserProfile!.CurrentParty?.members?.Count == 2);
        return legion;
    }

    private static void In(Host game, Action what)
    {
        using (game.Enter())
            what();
    }

    /// <summary>Steps both clients.</summary>
    private void Until(Host game, Func<bool> condition) => FramesUntil(() =>
    {
        _friend.Step();
        using (game.Enter())
            return condition();
    });
}
