using System.Text.Json.Nodes;
using Duskroll.Battle.Entry.Windows;
using Duskroll.Battle.Entry.Windows.Unused;
using Duskroll.Battle.Net;
using Duskroll.Career;
using Duskroll.Core;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Storage;
using Duskroll.Events;
using Duskroll.Garage.Windows;
using Duskroll.Home;
using Duskroll.LocalServer.Accounts;
using Duskroll.Offers.Windows;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Players.Windows;
using Duskroll.Server.Routes;
using Duskroll.Shell;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Social.Chat;
using Duskroll.Social.Chat.Windows;
using Duskroll.Social.Legions;
using Duskroll.Tests.Accounts;
using Duskroll.Tests.Ui;
using Duskroll.Tracking;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;
using EntryTexts = Duskroll.Battle.Entry.Texts;

namespace Duskroll.Tests.Battle.Entry;

/// <summary>The window for choosing a battle, with its tabs for single players, squads and cups.</summary>
public sealed class BattleChoiceTests : WindowTest
{
    private static TournamentData Cup => App.Tournaments[0];

    private TournamentPanel Panel => Manager.LevelSelect.GetBelow<TournamentPanel>()!;

    /// <summary>A badge at home leads to the prize, also after a restart of the game.</summary>
    [Fact]
    public void ACupsPrizeIsSeenFromHome()
    {
        var home = (GarageHome)Manager.Take("GarageHome")!;
        Host.Scenes.Current.Add(new CupsAtHome());
        Manager.ShowScreen(home);
        Frames(30, 0.02);
        var way = home.Object.GetBelow<HomeBottonBarWindow>()!.GetBelow<AlertBadge>(inactive: true)!;
        Assert.False(way.IsOn);
        Manager.OpenLevelSelect();
        Change(static player => player.Account.Cups.Add(
            new() { tournamentId = player.Data.Tournaments[0].UniqueId, currentWins = 3, pendingAcknowledgeEnd = true }));
        Manager.Back();
        Await(() => way.IsOn);
    }

    [Fact]
    public void TheLongestNameEndsBeforeTheLevel()
    {
        Profile.Nickname = new string('W', 20);
        Manager.OpenLevelSelect();
        Frames(30, 0.02);
        var bar = Manager.LevelSelect.GetBelow<ScreenBar>()!;
        var name = bar.GetAllBelow<Label>().Single(static label => label.Text == App.UserProfile!.Nickname);
        Assert.True(name.Fits);
        Assert.False(name.Placement.GetBounds().Overlaps(bar.GetBelow<Meter>()!.Placement.GetBounds()));
    }

    /// <summary>Its founder has written it.</summary>
    [Fact]
    public void ALegionsNameHasNoMarkup()
    {
        const string Name = "<size=900>WWW";
        Profile.PlayerClan = new() { Clan = new() { name = Name } };
        Manager.OpenLevelSelect();
        Frames(30, 0.02);
        Assert.Contains(Manager.LevelSelect.GetBelow<ScreenBar>()!.GetAllBelow<Label>(), static label => label.ShownText == Name);
    }

    [Fact]
    public void ATournamentIsEnteredFoughtAndCollected()
    {
        var tank = GameData.Current.Tanks.First(tank => tank.Tier == Cup.Tier);
        Change(player =>
        {
            player.AddTank(tank.UniqueId);
            player.AddTank(GameData.Current.Tanks.First(tank => tank.Tier == App.Tournaments[1].Tier).UniqueId);
            (player.User.activeTankId, player.User.medals) = (tank.UniqueId, []);
        });
        Fetch();
        Manager.OpenTournaments();
        Frames(30, 0.02);
        Assert.Equal(TournamentPanel.TournamentState.CanEnter, Panel.State);
        // The player owns a tank for the next cup, but lacks this cup's medal.
        Assert.Contains(Manager.LevelSelect.GetAllBelow<Label>(), label => label.Text == EntryTexts.NeedsMedal.GetLocalized($"{Cup.Tier}"));
        Press("Enter");
        Assert.Equal(TournamentPanel.TournamentState.InTournament, Panel.State);
        Assert.True(Run().isInTournament);

        // Six wins bring the smaller prize.
        End(wins: 6);
        var (silver, cards) = (Kept().softCurrency, Kept().cardCollection!.Values.Sum());
        Press("Collect");
        var kept = Kept();
        Assert.Equal((silver + Cup.MinRewardSoft, kept.softCurrency), (kept.softCurrency, Profile.SoftCurrency));
        Assert.Equal(cards + Cup.MinRewardCards, kept.cardCollection!.Values.Sum());
        Assert.DoesNotContain(Profile.Medals!, medal => medal == Cup.Medal);
        // Closing the window also confirms the result.
        Manager.Escape();
        Manager.OpenTournaments();
        Frames(30, 0.02);
        // The next free entry is days away.
        Assert.Equal(TournamentPanel.TournamentState.CanEnter, Panel.State);
        // The prize was collected with the same button, so a paid entry has to be confirmed.
        var gold = Profile.HardCurrency;
        var enter = Panel.GetBelow<MainButton>()!;
        Host.Put<Store.IClerk>(new StoreClerk());
        Press(enter);
        Press("Cancel");
        Assert.Equal((gold, TournamentPanel.TournamentState.CanEnter), (Kept().hardCurrency, Panel.State));
        Press(enter);
        var agree = Host.Scenes.FindAll<PopUpBuilder>()[^1].GetAllBelow<Button>().First(static button => button.Style == Look.Premium);
        // A double click pays only once.
        agree.Click();
        agree.Click();
        Settle();
        Frames(30, 0.02);
        Assert.Equal((gold - Cup.EntryPrice, gold - Cup.EntryPrice), (Profile.HardCurrency, Kept().hardCurrency));

        End(wins: 7);
        Press("Collect");
        Assert.True(Manager.Take<MedalRewardWindow>().ActiveInScene);
        Assert.Contains(Profile.Medals!, medal => medal == Cup.Medal);
        Press(Manager.Take<MedalRewardWindow>().GetBelow<MainButton>()!);
        Press("Continue");
        Assert.Equal("Enter", Panel.GetBelow<MainButton>()!.Verb);
    }

    [Fact]
    public void WhoLacksOnlyAMedalIsLedToTheCupThatHeCanWin()
    {
        Change(player =>
        {
            foreach (var cup in App.Tournaments.Take(3))
                player.AddTank(GameData.Current.Tanks.First(tank => tank.Tier == cup.Tier).UniqueId);
            player.User.medals = [];
        });
        Fetch();
        Manager.OpenTournaments();
        Frames(30, 0.02);
        Press(Manager.LevelSelect.GetAllBelow<TournamentItem>().Single(static item => item.Data == App.Tournaments[2]));
        var main = Panel.GetBelow<MainButton>()!;
        Assert.Equal(("Show the way", EntryTexts.NeedsMedal.GetLocalized($"{App.Tournaments[1].Tier}")), (main.Verb, main.Note));
        Press(main);
        Assert.Equal((Cup.UniqueId, "Enter"), (Panel.GetCurrentTournament, main.Verb));
    }

    /// <summary>Some tanks need a medal that isn't won in tournaments.</summary>
    [Fact]
    public void WhoLacksATankForACupIsLedToOneThatHeCanGet()
    {
        var cup = App.Tournaments[^1];
        Change(player =>
        {
            player.User.medals = [cup.RequiredTournament!.Medal!.UniqueId];
            player.User.softCurrency = 100_000;
            player.AddScore(Data.Ranks[^1].ScoreNeeded);
            player.User.duroz!.RemoveAll(tank => Data.Tanks.Get(tank.tankId)?.Tier == cup.Tier);
        });
        Fetch();
        Manager.OpenTournaments();
        Frames(30, 0.02);
        Press(Manager.LevelSelect.GetAllBelow<TournamentItem>().Single(item => item.Data == cup));
        Press("Choose a tank");
        var tank = Manager.Take<TankListWindow>().SelectedTank!.Data;
        Assert.Equal((cup.Tier, true), (tank.Tier, Profile.HasMedalRequirements(tank.MedalsRequirements)));
        // A player who presses again after a second buys nothing.
        Frames(20, 0.02);
        PressInHaste(Manager.TankList.GetBelow<MainButton>()!);
        Settle();
        Assert.False(Profile.HasTank(tank));
    }

    /// <summary>Squads can't play every mode.</summary>
    [Fact]
    public void ALookAtTheSquadsChangesNoModeForOne()
    {
        Manager.OpenLevelSelect();
        Frames(30, 0.02);
        Press("Free for All");
        Press("Squad");
        Press("Solo");
        Assert.Equal("Free for All", Manager.LevelSelect.GetBelow<LevelListWindow>()!.Selected!.ModeData!.Title);
    }

    [Theory]
    [InlineData(2, "Cards unlock at Level 3", "Paint unlocks at Level 4", "Special shells unlock at Level 5")]
    [InlineData(4, "Special shells unlock at Level 5")]
    [InlineData(5)]
    public void WhatOpensLaterIsTold(int level, params string[] told)
    {
        Become(level, player => player.Cards.Clear());
        Assert.Equal(told, ReadLocks());
    }

    /// <summary>The store's free crate brings cards before the level that unlocks them, and they can be played at once.</summary>
    [Fact]
    public void CardsOfNewcomersAreShown()
    {
        Become(level: 2, static _ => { });
        Assert.Equal(["Paint unlocks at Level 4", "Special shells unlock at Level 5"], ReadLocks());
        var card = Profile.BattleDeck![0]!.Thumbnail;
        Assert.Contains(Manager.LevelSelect.GetAllBelow<CardTile>(), tile => tile.ActiveInScene && tile.Picture == card);
    }

    /// <summary>A mode shows the daily mission that requires it, until the mission is done.</summary>
    [Fact]
    public void AModeTellsWhatAMissionAsksForThere()
    {
        var manager = MissionsManager.Instance!;
        var mission =
            GameData.Current.Missions.First(
                mission => mission is { Mode.GameMode: GameMode.Conquest, Counts: MissionData.Deed.Battle }
                    && mission.IsFor(Profile.PlayerLevel.Level));
        foreach (var (progress, isTold) in new[] { (0, true), (1, true), (2, false) })
        {
            Change(
                player => player.Missions.missions = new()
                {
                    [mission.UniqueId.ToString()] = new() { missionId = mission.UniqueId, targetValue = 2, progress = progress },
                });
            manager.UpdateMission();
            FramesUntil(() => manager.DailyMissions?.Find(mission.UniqueId)?.CurrentAttribute == progress);
            Manager.OpenLevelSelect();
            Frames(30, 0.02);
            var texts = Manager.LevelSelect.GetAllBelow<ModeListItem>().First(item => item.PlayingMode?.ModeData == mission.Mode)
                .GetAllBelow<Label>().Where(static label => label.ActiveInScene).Select(static label => label.ShownText).ToList();
            Assert.Equal(
                (isTold, isTold, !isTold),
                (texts.Contains($"{progress} / 2"), texts.Contains("Fight 2 battles in Conquest"), texts.Contains(mission.Mode!.Goal)));
        }
    }

    [Fact]
    public void ShellsThatAreUsedUpAreSeenBeforeTheBattle()
    {
        Change(static player => player.User.ammoCollection![player.User.equippedAmmos![0]] = 0);
        Fetch();
        Manager.OpenLevelSelect();
        Frames(30, 0.02);
        Assert.Equal(["0", "21", "34"], Manager.LevelSelect.AmmoSlots.Select(static slot => slot.GetBelow<Label>()!.Text));
    }

    /// <summary>A prize isn't lost when the connection fails during the request.</summary>
    [Fact]
    public void APrizeThatIsntGrantedCanStillBeCollected()
    {
        Change(player => player.Account.Cups.Add(new() { tournamentId = Cup.UniqueId }));
        Change(player => player.AddTank(GameData.Current.Tanks.First(tank => tank.Tier == Cup.Tier).UniqueId));
        Fetch();
        Manager.OpenTournaments();
        // The first request for the cups is still pending; the last one's answer counts.
        End(wins: 6);
        var (button, silver) = (Panel.GetBelow<MainButton>()!, Profile.SoftCurrency);
        Client.Disconnect();
        button.Click();
        FramesUntil(() => !button.IsWaiting);
        Assert.Equal((TournamentPanel.TournamentState.RewardCollect, "Collect", silver), (Panel.State, button.Verb, Profile.SoftCurrency));
    }

    [Theory]
    [InlineData(0, "0 of 7 wins")]
    [InlineData(6, "Your prize is waiting")]
    public void ARunThatIsOverPromisesOnlyWhatItHasBrought(int wins, string words)
    {
        Change(player => player.Account.Cups.Add(new() { tournamentId = Cup.UniqueId }));
        Fetch();
        Manager.OpenTournaments();
        End(wins);
        Frames(10, 0.02);
        var cup = Manager.LevelSelect.GetAllBelow<TournamentItem>().First(static item => item.Data == Cup);
        Assert.Equal(words, cup.GetAllBelow<Label>().Last().Text);
    }

    /// <summary>The cups belong to the profile for which they were fetched, so a new profile needs them again.</summary>
    [Fact]
    public void ARunIsStillThereWhenThePlayerWasFetchedAnew()
    {
        Change(player =>
        {
            player.AddTank(GameData.Current.Tanks.First(tank => tank.Tier == Cup.Tier).UniqueId);
            player.Account.Cups.Add(new() { tournamentId = Cup.UniqueId, isInTournament = true });
        });
        Fetch();
        Manager.OpenTournaments();
        FramesUntil(() => Profile.Tournaments != null);
        Fetch();
        Assert.Null(Profile.Tournaments);
        FramesUntil(
            () => Panel.State is TournamentPanel.TournamentState.InTournament or TournamentPanel.TournamentState.RequiredTankNeeded);
    }

    [Fact]
    public void ACupIsShownAsFreeOnceItsCountdownHasEnded()
    {
        Change(player =>
        {
            player.AddTank(GameData.Current.Tanks.First(tank => tank.Tier == Cup.Tier).UniqueId);
            player.Account.Cups.Add(
                new()
                {
                    tournamentId = Cup.UniqueId,
                    lastFreeTournamentPlayedDate = player.Now - Cup.FreeWaitTime + TimeSpan.FromSeconds(4),
                });
        });
        Fetch();
        Manager.OpenTournaments();
        FramesUntil(() => Panel.GetBelow<Countdown>()?.Text.StartsWith("Free again in", StringComparison.Ordinal) == true);
        var cup = Manager.LevelSelect.GetAllBelow<TournamentItem>().First(static item => item.Data == Cup);
        Assert.DoesNotContain(cup.GetAllBelow<Label>(), static label => label.Text == "Free");
        FramesUntil(() => Panel.GetBelow<Countdown>()?.Until == null);
        Frames(3);
        Assert.Contains(cup.GetAllBelow<Label>(), static label => label.Text == "Free");
    }

    /// <summary>Until the server has answered, the price is unknown, and must not be shown as free.</summary>
    [Fact]
    public void NobodyEntersBeforeHeKnowsThePrice()
    {
        Change(player =>
        {
            player.AddTank(GameData.Current.Tanks.First(tank => tank.Tier == Cup.Tier).UniqueId);
            player.Account.Cups.Add(new() { tournamentId = Cup.UniqueId, lastFreeTournamentPlayedDate = player.Now });
        });
        Fetch();
        var gold = Profile.HardCurrency;
        using (var answers = HoldAnswers())
        {
            Manager.OpenTournaments();
            Frames(30, 0.02);
            var button = Panel.GetBelow<MainButton>()!;
            Assert.Equal((false, "…"), (button.Interactable, button.Note));
            Assert.DoesNotContain(
                Manager.LevelSelect.GetAllBelow<TournamentItem>().First().GetAllBelow<Label>(), static label => label.Text == "Free");
            answers.Set();
            FramesUntil(() => button.Interactable);
        }
        Press("Enter");
        Assert.Equal((gold - Cup.EntryPrice, gold - Cup.EntryPrice), (Profile.HardCurrency, Kept().hardCurrency));
    }

    /// <summary>A free entry becomes available on time. During a run the countdown has no effect.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AnEntryGetsFreeWhenItsTimeHasCome(bool isRunning)
    {
        Change(player =>
        {
            player.AddTank(GameData.Current.Tanks.First(tank => tank.Tier == Cup.Tier).UniqueId);
            player.Account.Cups.Add(new()
            {
                tournamentId = Cup.UniqueId, isInTournament = isRunning,
                lastFreeTournamentPlayedDate = App.ServerTime - Cup.FreeWaitTime + TimeSpan.FromSeconds(8),
            });
        });
        Fetch();
        Manager.OpenTournaments();
        // Waits until home has sent all its requests.
        Frames(200, 0.02);
        Settle();
        Frames(30, 0.02);
        var (button, times) = (Panel.GetBelow<MainButton>()!, 0);
        Assert.NotEqual("Free", button.Note);
        Panel.Changed += () => times++;
        FramesUntil(() => Profile.Tournaments!.tournaments![0].IsFree);
        Frames(60, 0.02);
        Assert.Equal((!isRunning, isRunning ? 0 : 1), (button.Note == "Free", times));
    }

    /// <summary>A battle that the player left is lost when the others have finished it, which may be while the cup's window is
    /// open.</summary>
    [Fact]
    public void ABattleThatGoesOnWithoutThePlayerCountsWhileHeLooks()
    {
        Change(player =>
        {
            player.AddTank(GameData.Current.Tanks.First(tank => tank.Tier == Cup.Tier).UniqueId);
            player.Account.Cups.Add(new() { tournamentId = Cup.UniqueId, isInTournament = true });
        });
        Fetch();
        Manager.OpenTournaments();
        Settle();
        Frames(30, 0.02);
        Change(static player => player.Account.Cups.Single().currentLoses = 1);
        FramesUntil(() => Profile.Tournaments!.tournaments![0].currentLoses == 1);
    }

    /// <summary>The event for a failed search doesn't name the cup, which isn't to blame.</summary>
    [Fact]
    public void ASearchThatFindsNobodyIsReportedOnceAndWithoutTheCup()
    {
        List<string> reports = [];
        Host.Get<Analytics.Reports>().Reported += (name, values) => reports.Add($"{name} {string.Join(' ', values)}");
        App.Instance.Object.Add(new StartBattleController()).FindTournamentMatchNow(Cup.UniqueId);
        Frames(40, 1);
        // One event goes to the loggers, the other one to external services.
        Assert.Equal(
            [$"FindMatch 0 {Cup.Name}", "FindMatchError 0 none", "FindMatchError 0 none"],
            reports.Where(
                static line => line.StartsWith("FindMatch", StringComparison.Ordinal)
                    && !line.StartsWith("FindMatchRetry", StringComparison.Ordinal)));
    }

    [Fact]
    public void EveryModeThatIsOfferedCanBeChosen()
    {
        Change(player => (player.User.levelId, player.User.totalBattles) = (player.Data.PlayerLevels[^1].UniqueId, 40));
        Fetch();
        Manager.OpenLevelSelect();
        Frames(30, 0.02);
        var offered = App.PlayingModes.PlayingModes.Select(mode => mode.ModeData!).ToList();
        Assert.Equal(Enum.GetValues<GameMode>(), offered.Select(mode => mode.GameMode).Order());
        foreach (var mode in offered)
        {
            Press(Manager.LevelSelect.GetAllBelow<ModeListItem>().Single(item => item.PlayingMode?.ModeData == mode));
            Assert.Equal(mode, Profile.LastPlay?.ModeData);
        }
        var (list, last) = (Manager.LevelSelect.GetBelow<LevelListWindow>()!, Profile.LastPlay);
        list.LevelSelectFromMission(offered.Count);
        Frames(30, 0.02);
        Assert.Same(last, Profile.LastPlay);
        list.LevelSelectFromMission(0);
        Frames(30, 0.02);
        Assert.Same(list.GetAllBelow<ModeListItem>()[0].PlayingMode, Profile.LastPlay);
    }

    [Fact]
    public void WithoutALegionThereIsNoSquad()
    {
        Manager.OpenLevelSelect();
        Frames(30, 0.02);
        Press("Squad");
        Press("Create squad");
        Assert.Null(Profile.CurrentParty);
        // The button leads to the list of legions.
        var hub = Manager.Take<LocalUserProfileWindow>();
        Assert.Equal((true, LocalUserProfileWindow.LocalUserProfileWindows.SearchLegion), (Manager.IsOnTop(hub), hub.CurrentWindow));
    }

    /// <summary>A member of the legion gathers a squad. The button in the chat joins it, also when the connection breaks meanwhile, and
    /// home leads back to it.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhoJoinsASquadFromTheChatStandsInIt(bool isCut)
    {
        var own = Profile.Id;
        SignIn();
        EnterLegion();
        Change(mate => Server.Parties.Create(mate, mate.Legion!, Data.Modes.First(static mode => mode.Name == "Team Battle"), default));
        SignIn(own);
        EnterLegion();
        using var line = ConnectOverRelay();
        Host.Put<IConnectionKeeper>(new ScriptedKeeper());
        Host.Get<Preferences>().Set(MessagesController.CheckTermsOfServiceSaveKey, 1);
        Host.Scenes.Current.Add(new ChatController());
        Host.Scenes.Current.Add(new MessagesController());
        App.UpdatePlayerClan();
        FramesUntil(() => Profile.HasClan);
        Manager.BattleInvites.GetParties();
        FramesUntil(() => Manager.BattleInvites.Parties.Count == 1);
        ChatWindow.Open(ChatState.Type.FRIENDLY_BATTLE);
        Frames(30, 0.02);
        Assert.Equal("Team Battle", Manager.GetAllBelow<BattleMessage>().Single().Note);
        if (isCut)
        {
            line.LoseAnswerTo(BattleHandler.JoinParty);
            PressInHaste(Manager.GetAllBelow<BattleMessage>().Single().GetBelow<WaitButton>()!);
            FramesUntil(static () => !Client.IsConnected);
            SignIn(own);
            FramesUntil(static () => Profile.CurrentParty != null);
        }
        else
        {
            Press("Join");
        }
        Frames(30, 0.02);
        Assert.Equal((2, true), (Profile.CurrentParty!.members!.Count, Manager.IsOnTop(Manager.LevelSelect)));
        Assert.Equal(LevelSelectController.Mode.Squad, Manager.LevelSelect.Current);

        Manager.Back();
        var home = Open<HomeBottonBarWindow>();
        Assert.Contains(home.GetAllBelow<Label>(), static label => label.Text == "Team Battle · Squad of 2");
        home.Next();
        Frames(30, 0.02);
        Assert.True(Manager.IsOnTop(Manager.LevelSelect));
    }

    /// <summary>The player pressed "Again" before the squad's leader did: the client waits for the leader's new squad, also while its
    /// window is minimised, and joins no other one.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhoIsBackBeforeHisLeaderWaitsForHim(bool isPatient)
    {
        Host.Put<IConnectionKeeper>(new ScriptedKeeper());
        Host.Scenes.Lasting.Add(new MinimisedRun());
        var (mode, mates) = (Data.Modes.First(static mode => mode.Name == "Conquest"), JoinLegionOf("Ben", "Kofi"));
        var (leader, stranger) = (mates[0], mates[1]);
        (App.LastFight, App.StartsNextBattle) = ((mode.UniqueId, new()
        {
            members = [new() { publicId = leader.PublicId, name = "Ben", leader = true }, new() { publicId = Profile.PublicId }],
        }), true);
        Host.Scenes.Current.Add(new SceneObject("Road").Add(new StartBattleController()).Object);
        FramesUntil(() => Manager.IsOnTop(Manager.LevelSelect));
        Gather(stranger.Id, mode);
        Await(() => Manager.BattleInvites.Parties.Count == 1);
        for (var second = 0; second < 25; second++)
        {
            Frames(25, 0.04);
            Settle();
        }
        var button = Manager.LevelSelect.GetAllBelow<MainButton>().First(static button => button.ActiveInScene);
        Assert.Equal((null, "Cancel", "Waiting for Ben"), (Profile.CurrentParty, button.Verb, button.Note));
        Assert.True(Host.RunsMinimised);
        if (!isPatient)
        {
            Press(button);
            Frame();
            Assert.Equal(("Create squad", false), (button.Verb, Host.RunsMinimised));
        }
        Gather(leader.Id, mode);
        Await(() => Manager.BattleInvites.Parties.Count == 2);
        if (isPatient)
            Await(() => Profile.CurrentParty != null);
        Frames(60, 0.1);
        Assert.Equal(isPatient ? leader.PublicId : null, Profile.CurrentParty?.members![0].publicId);
    }

    /// <summary>Either the leader has left it, or the player himself was thrown out.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void NobodyWaitsForALeaderOfAnotherLegion(bool hasLeaderLeft)
    {
        var (mode, leader) = (Data.Modes.First(static mode => mode.Name == "Conquest"), JoinLegionOf("Ben")[0]);
        // As after a battle, the clan's members aren't loaded yet.
        Profile.PlayerClan!.Clan = new() { publicId = Profile.ClanId };
        Manager.StartRoutine(Manager.LevelSelect.GoOnWithSquad(mode.UniqueId, new()
        {
            members = [new() { publicId = leader.PublicId, name = "Ben", leader = true }, new() { publicId = Profile.PublicId }],
        }));
        Frames(30, 0.04);
        var button = Manager.LevelSelect.GetAllBelow<MainButton>().First(static button => button.ActiveInScene);
        Assert.Equal("Waiting for Ben", button.Note);
        Use(hasLeaderLeft ? leader.Id : Profile.Id, player => Server.Legions.Leave(player, player.Legion!.Id));
        App.UpdatePlayerClan();
        Await(() => button.Verb == "Create squad");
        Assert.Equal(hasLeaderLeft, Host.Scenes.FindAll<Label>().Exists(
            static label => label.ActiveInScene && label.Text == "Ben has left the legion."));
    }

    /// <summary>The player goes on waiting, in case the leader returns, but is told that the leader fights elsewhere, or that waiting isn't
    /// necessary.</summary>
    [Fact]
    public void WhoWaitsHearsWhatHisLeaderDoes()
    {
        var (mode, leader) = (Data.Modes.First(static mode => mode.Name == "Conquest"), JoinLegionOf("Ben")[0]);
        var ben = SilentClient.Call(Server);
        ben.SignIn(leader.Id);
        Manager.StartRoutine(Manager.LevelSelect.GoOnWithSquad(mode.UniqueId, new()
        {
            members = [new() { publicId = leader.PublicId, name = "Ben", leader = true }, new() { publicId = Profile.PublicId }],
        }));
        Await(() => IsTold("As soon as Ben gathers the squad again, you are in it."));
        var (play, seats) = (Data.Plays.First(static play => play.Mode.Name == "Team Battle"), new List<MatchSeat>());
        Use(leader.Id, mate => seats.Add(mate.TakeSeat(play.Mode, default, "")));
        var battle = Server.OpenRoom(play.UniqueId, seats, []).GetAwaiter().GetResult().BattleId;
        Use(leader.Id, mate => mate.BeginBattle(battle, play.UniqueId));
        Await(() => IsTold("Ben is in battle right now."));
        Use(leader.Id, mate => mate.LeaveBattle(battle, new([], [])));
        ben.End();
        Await(() => IsTold("Ben isn’t in the game right now. You needn’t wait."));
        Gather(leader.Id, mode);
        Await(() => Profile.CurrentParty != null);

        bool IsTold(string words) => Manager.LevelSelect.GetAllBelow<Label>().Exists(label => label.ActiveInScene && label.Text == words);
    }

    /// <summary>The leader's new squad would take the player out of the clash's lobby.</summary>
    [Fact]
    public void WhoGoesToTheClashWaitsForNoSquad()
    {
        var (mode, leader) = (Data.Modes.First(static mode => mode.Name == "Conquest"), JoinLegionOf("Ben")[0]);
        Manager.StartRoutine(Manager.LevelSelect.GoOnWithSquad(mode.UniqueId, new()
        {
            members = [new() { publicId = leader.PublicId, name = "Ben", leader = true }, new() { publicId = Profile.PublicId }],
        }));
        Frames(30, 0.04);
        App.ClanWar = new() { syncBattle = new() { lobby = new() { players = [new() { publicId = Profile.PublicId }] } } };
        Manager.OpenLevelSelect();
        Gather(leader.Id, mode);
        Await(() => Manager.BattleInvites.Parties.Count == 1);
        Frames(60, 0.1);
        Assert.Null(Profile.CurrentParty);
    }

    /// <summary>Members see the mode that the leader has chosen, and all changes.</summary>
    [Fact]
    public void OnlyTheLeaderChoosesForHisSquad()
    {
        var (first, next) =
            (Data.Modes.First(static mode => mode.Name == "Capture the Flag"), Data.Modes.First(static mode => mode.Name == "Conquest"));
        var leader = JoinLegionOf("Ben")[0];
        Gather(leader.Id, first);
        Await(() => Manager.BattleInvites.Parties.Count == 1);
        Manager.OpenSquad();
        Await(() => Profile.CurrentParty != null);
        Frames(30, 0.02);
        Press(Manager.LevelSelect.GetAllBelow<ModeListItem>().First(item => item.ActiveInScene && item.Title == next.Title));
        Settle();
        Assert.Equal(
            (first.UniqueId, first.UniqueId), (Chosen(), Server.Parties.Of(Server.Legions.Of(Profile.PublicId)!).parties!.Single().modeId));
        Press("OK");
        Use(leader.Id, mate => Server.Parties.Choose(mate, Profile.CurrentParty!.party, next, default));
        Await(() => Chosen() == next.UniqueId);

        UniqueId Chosen() => Manager.LevelSelect.GetBelow<LevelListWindow>()!.Selected!.ModeData!.UniqueId;
    }

    [Fact]
    public void AMemberIsReadyWhenHeSaysSo()
    {
        var leader = JoinLegionOf("Ben")[0];
        Gather(leader.Id, Data.Modes.First(static mode => mode.Name == "Conquest"));
        Await(() => Manager.BattleInvites.Parties.Count == 1);
        Manager.OpenSquad();
        Await(() => Profile.CurrentParty != null);
        Frames(30, 0.02);
        Press("Ready");
        Await(() => Profile.CurrentPartyMembership!.ready);
        Frames(30, 0.02);
        Press("Cancel");
        Await(() => !Profile.CurrentPartyMembership!.ready);
    }

    [Fact]
    public void TheLeaderIsAskedBeforeHeFightsWithoutAMate()
    {
        var mate = JoinLegionOf("Ben")[0];
        Manager.OpenLevelSelect();
        Frames(30, 0.02);
        Press("Squad");
        Press("Create squad");
        Await(() => Profile.CurrentParty != null);
        Use(mate.Id, player => Server.Parties.Join(player, player.Legion!, Profile.CurrentParty!.party));
        Await(() => Profile.CurrentParty!.members!.Count == 2);
        Frames(30, 0.02);
        Press("Battle");
        Frames(10, 0.02);
        Assert.False(Manager.IsOnTop(Manager.JoinMatch));
        Press("Stay");
    }

    /// <summary>A mate's VIP time, which has unlocked the mode, ends in the squad; or he lacks the level of the squad's map.</summary>
    [Theory]
    [InlineData("Conquest", null)]
    [InlineData("Team Battle", "Old Harbour")]
    public void TheLeaderReadsWhoKeepsHisSquadFromFighting(string mode, string? map)
    {
        Host.Put<IConnectionKeeper>(new ScriptedKeeper());
        var mate = JoinLegionOf("Ben")[0];
        SilentClient.Enter(Server, id: mate.Id);
        var play = Data.Plays.First(play => play.Mode.Name == mode && (map == null || play.MapSceneData.Name == map));
        if (map == null)
            Use(mate.Id, static player => player.AddVipTime(TimeSpan.FromHours(1)));
        else
        {
            App.PlayingModes.Reset();
            App.PlayingModes.AddPlayingMode(new(new() { modeId = play.ModeId, mapId = play.MapSceneId }));
        }
        Manager.OpenSquad();
        Frames(30, 0.02);
        Press(Manager.LevelSelect.GetAllBelow<ModeListItem>().First(item => item.PlayingMode?.ModeData?.Name == mode));
        Press("Create squad");
        Await(() => Profile.CurrentParty != null);
        Use(mate.Id, player => Server.Parties.Join(player, player.Legion!, Profile.CurrentParty!.party));
        Use(mate.Id, player => Server.Parties.SetReady(player, Profile.CurrentParty!.party, true));
        if (map != null)
            Change(player => Server.Parties.Choose(player, Profile.CurrentParty!.party, play.Mode, play.MapSceneId));
        Await(() => Profile.CurrentParty is { members: [_, { ready: true }] } party && party.mapId != null == (map != null));
        Time.Offset += TimeSpan.FromHours(2);
        Frames(30, 0.02);
        Press("Battle");
        Await(() => Host.Scenes.FindAll<Label>().Exists(static label => label.ActiveInScene && label.Text == "Ben can’t play this yet."));
    }

    /// <summary>Opening the tab joins an open squad, but none that the player has left, neither after another one nor after a
    /// battle.</summary>
    [Fact]
    public void WhoLeavesASquadStaysOutOfItUntilHeJoins()
    {
        foreach (var (leader, _) in JoinLegionOf("Ben", "Eva"))
            Gather(leader, Data.Modes.First(static mode => mode.Name == "Conquest"));
        Await(() => Manager.BattleInvites.Parties.Count == 2);
        for (var squad = 0; squad < 2; squad++)
        {
            Manager.OpenSquad();
            Await(() => Profile.CurrentParty != null);
            Frames(30, 0.02);
            Press("Leave");
            Await(() => Profile.CurrentParty == null);
            Manager.Back();
            Frames(30, 0.02);
        }
        // The menus are created anew after a battle.
        Manager.BattleInvites.Object.Destroy();
        Frames(2);
        Await(() => Manager.BattleInvites.Parties.Count == 2);
        Manager.OpenSquad();
        Frames(60, 0.02);
        Settle();
        Assert.Null(Profile.CurrentParty);
        Press("Join");
        Await(() => Profile.CurrentParty != null);
    }

    /// <summary>Unlike a player who has pressed "Leave".</summary>
    [Fact]
    public void WhoLeavesHisSquadForAnotherTabFindsItAgain()
    {
        Gather(JoinLegionOf("Ben")[0].Id, Data.Modes.First(static mode => mode.Name == "Conquest"));
        Await(() => Manager.BattleInvites.Parties.Count == 1);
        Manager.OpenSquad();
        Await(() => Profile.CurrentParty != null);
        Frames(30, 0.02);
        Press("Solo");
        Press("Leave squad");
        Frames(60, 0.02);
        Settle();
        Assert.Null(Profile.CurrentParty);
        Press("Squad");
        Await(() => Profile.CurrentParty != null);
    }

    /// <summary>A mission leads to its mode. A squad's leader can play it with his squad; others are asked whether they want to leave
    /// theirs.</summary>
    [Theory]
    [InlineData(true, "Capture the Flag")]
    [InlineData(false, "Last Tank Standing")]
    public void AMissionsModeIsChosenAlsoByWhoIsInASquad(bool isLeader, string wanted)
    {
        var (mate, mode) = (JoinLegionOf("Ben")[0], Data.Modes.First(mode => mode.Name == wanted));
        Manager.OpenSquad();
        Frames(30, 0.02);
        if (isLeader)
            Press("Create squad");
        else
        {
            Gather(mate.Id, Data.Modes.First(static mode => mode.Name == "Conquest"));
            Await(() => Manager.BattleInvites.Parties.Count == 1);
            Press("Join");
        }
        Await(() => Profile.CurrentParty != null);
        Manager.Back();
        Frames(30, 0.02);
        Manager.OpenLevelSelect();
        Manager.LevelSelect.ChooseMode(mode.GameMode);
        Frames(30, 0.02);
        Assert.DoesNotContain(
            Host.Scenes.FindAll<Label>(), static label => label.ActiveInScene && label.Text == EntryTexts.OnlyLeaderChooses);
        if (!isLeader)
            Press("Leave squad");
        Await(() => Profile.CurrentParty != null == isLeader);
        Assert.Equal(mode.UniqueId, Manager.LevelSelect.GetBelow<LevelListWindow>()!.Selected!.ModeData!.UniqueId);
        Assert.DoesNotContain(
            Host.Scenes.FindAll<Label>(), static label => label.ActiveInScene && label.Text == EntryTexts.LeaveSquadQuestion);
        Assert.Equal(isLeader ? LevelSelectController.Mode.Squad : LevelSelectController.Mode.Single, Manager.LevelSelect.Current);
    }

    /// <summary>The squads' tab was open last, and opens again for a moment.</summary>
    [Fact]
    public void AMissionLeadsIntoNoSquad()
    {
        LeaveWindowBeforeASquadOpens();
        Manager.OpenLevelSelect();
        Manager.LevelSelect.ChooseMode(Data.Modes.First(static mode => mode.Name == "Last Tank Standing").GameMode);
        Frames(30, 0.02);
        Settle();
        Assert.Null(Profile.CurrentParty);
    }

    /// <summary>The tab opens with the window, because it was the last one, and is selected again.</summary>
    [Fact]
    public void ASquadIsAskedOnceForAPlace()
    {
        LeaveWindowBeforeASquadOpens();
        Manager.OpenSquad();
        Await(() => Profile.CurrentParty != null);
        Settle();
        Assert.DoesNotContain(Logged, static line => line.Contains("joinParty", StringComparison.Ordinal));
    }

    /// <summary>The server refuses a squad for it.</summary>
    [Fact]
    public void ALockedModeCantBeChosenForASquad()
    {
        JoinLegionOf("Ben");
        Change(static player =>
        {
            var level = player.Data.PlayerLevels.First(static level => level.Level == 6);
            (player.User.levelId, player.User.totalBattles, player.User.vipEndingDate) = (level.UniqueId, level.BattlesNeeded, null);
        });
        Fetch();
        App.UpdatePlayerClan();
        Await(static () => Profile.PlayerClan?.Clan != null);
        Manager.OpenLevelSelect();
        Frames(30, 0.02);
        Press("Squad");
        var modes = Manager.LevelSelect.GetBelow<LevelListWindow>()!;
        PressInHaste(modes.GetAllBelow<ModeListItem>().First(static item => item is { ActiveInScene: true, Title: "No Way Back" }));
        Frames(30, 0.02);
        Assert.True(Manager.IsOnTop(Manager.Take<SubscriptionOfferPopUp>()));
        Assert.True(modes.Selected!.Unlocked);
    }

    /// <summary>The player was disconnected for so long that he has lost his place. The squad still gathers.</summary>
    [Fact]
    public void WhoWasAwayForLongIsNotShownInHisFormerSquad()
    {
        var (own, leader) = (Profile.Id, JoinLegionOf("Ben")[0]);
        Gather(leader.Id, Data.Modes.First(static mode => mode.Name == "Team Battle"));
        Await(() => Manager.BattleInvites.Parties.Count == 1);
        Manager.OpenSquad();
        Await(() => Profile.CurrentParty != null);
        Client.Disconnect();
        Server.Parties.Leave(own, isMissing: true);
        SignIn(own);
        App.NotifyServerSyncDone();
        Await(() => !Manager.BattleInvites.IsAsking);
        Assert.Equal((null, 1), (Profile.CurrentParty, Manager.BattleInvites.Parties.Count));
    }

    /// <summary>The player's connection was lost when his squad went into battle, perhaps on his own way there, or when its leader closed
    /// it.</summary>
    [Theory]
    [InlineData(true, false)]
    [InlineData(true, true)]
    [InlineData(false, false)]
    public void WhoComesBackReadsThatHisSquadWentWithoutHim(bool isFought, bool isCalled)
    {
        var (own, leader) = (Profile.Id, JoinLegionOf("Ben")[0]);
        SilentClient.Enter(Server, id: leader.Id);
        Gather(leader.Id, Data.Modes.First(static mode => mode.Name == "Team Battle"));
        Await(() => Manager.BattleInvites.Parties.Count == 1);
        Manager.OpenSquad();
        Await(() => Profile.CurrentParty != null);
        var party = Profile.CurrentParty!.party;
        if (isCalled)
        {
            _ = Manager.StartBattle;
            App.BattleStart.Raise(new(new JsonObject { ["host"] = "127.0.0.1", ["port"] = 9 }));
        }
        Client.Disconnect();
        Await(() => Server.PlayersHere == 1 && App.NetworkManager.LocalClient == null);
        Use(leader.Id, mate =>
        {
            mate.User.energy = 10;
            if (isFought)
                Server.Parties.Fight(mate, party, 10);
            else
                Server.Parties.Leave(mate.User.id);
        });
        if (!isFought)
            Server.Parties.Leave(own);
        Await(() => Server.Parties.Of(Server.Legions.Of(leader.PublicId)!).parties!.Count == 0);
        SignIn(own);
        App.UpdatePlayerClan();
        App.NotifyServerSyncDone();
        Await(() => Profile.HasClan && !Manager.BattleInvites.IsAsking);
        Frames(30, 0.02);
        Assert.Equal(isFought, Host.Scenes.FindAll<Label>().Exists(
            static label => label.ActiveInScene && label.Text == "The battle began without you"));
        Assert.Null(Profile.CurrentParty);
    }

    /// <summary>The button fits even beside the longest possible name.</summary>
    [Fact]
    public void AnOpenSquadCanBeJoinedWithinItsRow()
    {
        var leader = JoinLegionOf(new string('M', PlayerName.MaxLength))[0];
        Manager.OpenSquad();
        Frames(30, 0.02);
        Gather(leader.Id, Data.Modes.First(static mode => mode.Name == "Capture the Flag"));
        Await(() => Manager.BattleInvites.Parties.Count == 1);
        Frames(10, 0.02);
        var row = Manager.LevelSelect.GetAllBelow<BattleMessage>().First(static row => row.ActiveInScene);
        var (own, join) = (row.Placement.GetBounds(), row.GetAllBelow<SmallButton>().Single().Placement.GetBounds());
        Assert.InRange(own.Max.X - join.Max.X, 1, own.Width / 10);
    }

    /// <summary>The message disappears after seconds, but the badge stays until the tab is opened, and isn't shown again for the same
    /// squad.</summary>
    [Fact]
    public void ASquadThatGathersIsMarkedUntilItIsSeen()
    {
        var party = new FriendlyBattleParty.Party
        {
            party = UniqueId.Generate(), members = [new() { publicId = UniqueId.Generate(), name = "Kofi" }],
        };
        Host.Scenes.Current.Add(new GameEventsController());
        Manager.OpenLevelSelect();
        Frames(30, 0.02);
        var mark = Manager.LevelSelect.GetAllBelow<Tab>().Single(static tab => tab.Text == "Squad").Badge;
        Assert.False(mark.IsOn);
        Tell();
        Assert.True(mark.IsOn);
        Press("Squad");
        Press("Solo");
        Assert.False(mark.IsOn);
        Manager.BattleInvites.GetParties();
        Tell();
        Assert.False(mark.IsOn);
        Assert.Contains(Host.Scenes.FindAll<Label>(), static label => label.Text == "Kofi is gathering a squad");

        // Another one closes before the player has seen it.
        party = new() { party = UniqueId.Generate(), members = [new() { publicId = UniqueId.Generate(), name = "Polly" }] };
        Tell();
        Assert.True(mark.IsOn);
        // The menus are created anew after a battle, which the player fights meanwhile.
        var next = Host.Scenes.Current.Add(new BattleInvitesMessageController());
        next.UpdateParty(new() { ["action"] = Json.Write(party) });
        Assert.True(next.HasNews);
        party.members = [];
        Tell();
        Assert.False(mark.IsOn);

        void Tell()
        {
            Manager.BattleInvites.UpdateParty(new() { ["action"] = Json.Write(party) });
            Frames(5, 0.02);
        }
    }

    /// <summary>The game was started again while the player was in the squad.</summary>
    [Fact]
    public void ThePlayersOwnSquadIsNoNews()
    {
        Manager.BattleInvites.UpdateParty(new()
        {
            ["action"] = Json.Write(new FriendlyBattleParty.Party
            {
                party = UniqueId.Generate(),
                members = [new() { publicId = UniqueId.Generate(), name = "Kofi" }, new() { publicId = Profile.PublicId }],
            }),
        });
        Assert.False(Manager.BattleInvites.HasNews);
    }

    /// <summary>The waiting player's client repeats the request.</summary>
    [Fact]
    public void WhoWaitsForThePlayersNextSquadIsNamedOnce()
    {
        var (news, polly) = (Host.Scenes.Current.Add(new GameEventsController()), UniqueId.Generate());
        news.SquadAwaited(polly, "Polly");
        news.SquadAwaited(polly, "Polly");
        var shown = 0;
        for (var frame = 0; frame < 600; frame++)
        {
            var before = IsShown();
            Frame(0.02);
            shown += !before && IsShown() ? 1 : 0;
        }
        Assert.Equal(1, shown);

        bool IsShown() => Host.Scenes.FindAll<Label>().Exists(
            static label => label.ActiveInScene && label.Text == "Polly is waiting for another battle with you");
    }

    [Fact]
    public void WhoLeavesTheSquadTabIsAskedFirst()
    {
        var legion = Server.Legions.Find(EnterLegion())!;
        Client.EventPushReceived += (route, body) => (route == "party.update" ? App.PartyUpdated : null)?.Invoke(body);
        App.UpdatePlayerClan();
        FramesUntil(() => Profile.PlayerClan?.Clan != null);
        Manager.OpenLevelSelect();
        Frames(30, 0.02);
        Press("Squad");
        // The button names the selected mode.
        foreach (var mode in (string[])["Capture the Flag", "Conquest"])
        {
            PressInHaste(Manager.LevelSelect.GetAllBelow<ModeListItem>().First(item => item.ActiveInScene && item.Title == mode));
            Frames(3);
            Assert.Equal(mode, Manager.LevelSelect.GetAllBelow<MainButton>().First(static button => button.Verb == "Create squad").Note);
        }
        Press("Create squad");
        FramesUntil(() => Profile.CurrentParty != null);
        Frames(10, 0.02);
        Press("Solo");
        Assert.Equal(LevelSelectController.Mode.Squad, Manager.LevelSelect.Current);
        Press("Stay");
        Assert.NotNull(Profile.CurrentParty);
        Press("Solo");
        Press("Leave squad");
        FramesUntil(() => Server.Parties.Of(legion).parties!.Count == 0);
        Assert.Equal(LevelSelectController.Mode.Single, Manager.LevelSelect.Current);
    }

    /// <summary>A squad can only choose maps that all its members have unlocked, and a press asks the squad first.</summary>
    [Fact]
    public void APlaysItemAnswersToTheParty()
    {
        var (late, heard) = (Data.Plays.MaxBy(static play => play.UnlockedLevel?.Level ?? 0)!, new List<object>());
        var item = new LevelListItem(late, () => heard.Add("party"));
        Manager.Object.AddChild(item.Object);
        Frames(30, 0.02);
        Press(item);
        item.EventItemSelected += heard.Add;
        Press(item);
        Assert.True(LevelListItem.CheckLevelUnlocked(late));
        Profile.CurrentParty = new() { members = [new() { levelId = Data.PlayerLevels[0].UniqueId }] };
        Press(item);
        Assert.False(LevelListItem.CheckLevelUnlocked(late));
        Assert.Equal([item, "party"], heard);
        var picture = item.GetBelow<Image>()!;
        Assert.True(picture.Grey);
        item.Selected(true);
        Assert.False(picture.Grey);
    }

    /// <summary>Adds the player and these mates to one legion, and listens for updates of its squads.</summary>
    private List<(UniqueId Id, UniqueId PublicId)> JoinLegionOf(params string[] mates)
    {
        var (own, all) = (Profile.Id, new List<(UniqueId Id, UniqueId PublicId)>());
        foreach (var name in mates)
        {
            SignIn();
            EnterLegion();
            Change(player => player.User.name = name);
            all.Add((Profile.Id, Profile.PublicId));
        }
        SignIn(own);
        EnterLegion();
        Client.EventPushReceived += (route, body) => (route == "party.update" ? App.PartyUpdated : null)?.Invoke(body);
        App.UpdatePlayerClan();
        FramesUntil(static () => Profile.HasClan);
        return all;
    }

    /// <summary>Closes the window at the squads' tab. Then a mate creates a squad.</summary>
    private void LeaveWindowBeforeASquadOpens()
    {
        var leader = JoinLegionOf("Ben")[0];
        Manager.OpenSquad();
        Frames(30, 0.02);
        Manager.Back();
        Frames(30, 0.02);
        Gather(leader.Id, Data.Modes.First(static mode => mode.Name == "Conquest"));
        Await(() => Manager.BattleInvites.Parties.Count == 1);
    }

    /// <summary>Connects a member of the legion, who then creates a squad.</summary>
    private void Gather(UniqueId leader, ModeData mode)
    {
        SilentClient.Enter(Server, id: leader);
        Use(leader, mate => Server.Parties.Create(mate, mate.Legion!, mode, default));
    }

    private UserTournament Run() => Use(Profile.Id, static player => player.Account.Cups.Single());

    private void End(int wins)
    {
        Change(player =>
        {
            var run = player.Account.Cups.Single();
            (run.currentWins, run.isInTournament, run.pendingAcknowledgeEnd) = (wins, false, true);
        });
        App.UpdateTournaments();
        Settle();
        Frames(10, 0.02);
    }

    private void Become(int level, Action<Player> change)
    {
        Change(player =>
        {
            var reached = player.Data.PlayerLevels.First(known => known.Level == level);
            (player.User.levelId, player.User.totalBattles) = (reached.UniqueId, reached.BattlesNeeded);
            change(player);
        });
        Fetch();
        Manager.OpenLevelSelect();
        Frames(30, 0.02);
    }

    private IEnumerable<string> ReadLocks() => Manager.LevelSelect.GetAllBelow<Label>()
        .Where(static label => label.ActiveInScene && label.Text.Contains("unlock"))
        .SelectMany(static label => label.Text.Split('\n')).Order();
}
