using Duskroll.Battle.Entry.Windows;
using Duskroll.Battle.Entry.Windows.Unused;
using Duskroll.Battle.Net;
using Duskroll.Career;
using Duskroll.Core;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Storage;
using Duskroll.Events;
using Duskroll.Home;
using Duskroll.LocalServer.Accounts;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Players.Windows;
using Duskroll.Social.Chat;
using Duskroll.Social.Chat.Windows;
using Duskroll.Social.Legions;
using Duskroll.Tests.Accounts;
using Duskroll.Tests.Ui;
using Duskroll.Tracking;
using Duskroll.Ui.Widgets;
using EntryTexts = Duskroll.Battle.Entry.Texts;

namespace Duskroll.Tests.Battle.Entry;

/// <summary>The tabs of the window in which the player chooses how to fight.</summary>
public sealed class BattleChoiceTests : WindowTest
{
    private static TournamentData Cup => App.Tournaments[0];

    private TournamentPanel Panel => Manager.LevelSelect.GetBelow<TournamentPanel>()!;

    /// <summary>The dot leads him there from home, also in a game that he has just started.</summary>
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
        // He has a tank for the next one, but not what is won here.
        Assert.Contains(Manager.LevelSelect.GetAllBelow<Label>(), label => label.Text == EntryTexts.NeedsMedal.GetLocalized($"{Cup.Tier}"));
        Press("Enter");
        Assert.Equal(TournamentPanel.TournamentState.InTournament, Panel.State);
        Assert.True(Run().isInTournament);

        // Six wins: the smaller prize.
        End(wins: 6);
        var (silver, cards) = (Kept().softCurrency, Kept().cardCollection!.Values.Sum());
        Press("Collect");
        var kept = Kept();
        Assert.Equal((silver + Cup.MinRewardSoft, kept.softCurrency), (kept.softCurrency, Profile.SoftCurrency));
        Assert.Equal(cards + Cup.MinRewardCards, kept.cardCollection!.Values.Sum());
        Assert.DoesNotContain(Profile.Medals!, medal => medal == Cup.Medal);
        // Who leaves without a word has seen it, too.
        Manager.Escape();
        Manager.OpenTournaments();
        Frames(30, 0.02);
        // The next free entry is days away.
        Assert.Equal(TournamentPanel.TournamentState.CanEnter, Panel.State);
        // Who is in a hurry pays only once.
        var gold = Profile.HardCurrency;
        var enter = Panel.GetBelow<MainButton>()!;
        enter.Click();
        // The answer may be there already, and then it is another button.
        if (enter.IsWaiting)
            enter.Click();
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

    [Theory]
    [InlineData(2, "Cards unlock at Level 3", "Paint unlocks at Level 4", "Special shells unlock at Level 5")]
    [InlineData(4, "Special shells unlock at Level 5")]
    [InlineData(5)]
    public void WhatOpensLaterIsTold(int level, params string[] told)
    {
        Change(player =>
        {
            var reached = player.Data.PlayerLevels.First(known => known.Level == level);
            (player.User.levelId, player.User.totalBattles) = (reached.UniqueId, reached.BattlesNeeded);
        });
        Fetch();
        Manager.OpenLevelSelect();
        Frames(30, 0.02);
        Assert.Equal(told, Manager.LevelSelect.GetAllBelow<Label>()
            .Where(static label => label.ActiveInScene && label.Text.Contains("unlock"))
            .SelectMany(static label => label.Text.Split('\n')).Order());
    }

    /// <summary>Where he chooses he sees what the day's missions ask for, until it is done.</summary>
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

    /// <summary>It isn't lost when the server is away just then.</summary>
    [Fact]
    public void APrizeThatIsntGrantedCanStillBeCollected()
    {
        Change(player => player.Account.Cups.Add(new() { tournamentId = Cup.UniqueId }));
        Change(player => player.AddTank(GameData.Current.Tanks.First(tank => tank.Tier == Cup.Tier).UniqueId));
        Fetch();
        Manager.OpenTournaments();
        // The cups are still being fetched, and what is asked for last counts.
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

    /// <summary>Coming home brings a new profile, which may take the place of the one that the runs were fetched for.</summary>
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

    /// <summary>Free is only what the server has told of.</summary>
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

    /// <summary>The clock that tells when an entry is free again has nothing to say while a run goes on.</summary>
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
        // Until home has asked for all that it wants to know.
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

    /// <summary>Who gave up sees his loss once the others have fought it out.</summary>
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

    /// <summary>Whoever reads of a cup among the failures looks for a fault in the cup.</summary>
    [Fact]
    public void ASearchThatFindsNobodyIsReportedOnceAndWithoutTheCup()
    {
        List<string> reports = [];
        Host.Get<Analytics.Reports>().Reported += (name, values) => reports.Add($"{name} {string.Join(' ', values)}");
        App.Instance.Object.Add(new StartBattleController()).FindTournamentMatchNow(Cup.UniqueId);
        Frames(40, 1);
        // The loggers hear of a failure, and the services outside.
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
    }

    [Fact]
    public void WithoutALegionThereIsNoSquad()
    {
        Manager.OpenLevelSelect();
        Frames(30, 0.02);
        Press("Squad");
        Press("Create squad");
        Assert.Null(Profile.CurrentParty);
        // It leads to where there are some.
        var hub = Manager.Take<LocalUserProfileWindow>();
        Assert.Equal((true, LocalUserProfileWindow.LocalUserProfileWindows.SearchLegion), (Manager.IsOnTop(hub), hub.CurrentWindow));
    }

    /// <summary>Somebody of his legion gathers one. From the chat he comes to the others, and from home back to them.</summary>
    [Fact]
    public void WhoJoinsASquadFromTheChatStandsInIt()
    {
        var own = Profile.Id;
        SignIn();
        EnterLegion();
        Change(mate => Server.Parties.Create(mate, mate.Legion!, Data.Modes.First(static mode => mode.Name == "Team Battle"), default));
        SignIn(own);
        EnterLegion();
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
        Press("Join");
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

    /// <summary>He was the first to press "Again". However long the one who led them looks at his results, he is waited for, and nobody
    /// else's squad is taken for his.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhoIsBackBeforeHisLeaderWaitsForHim(bool isPatient)
    {
        Host.Put<IConnectionKeeper>(new ScriptedKeeper());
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
        if (!isPatient)
        {
            Press(button);
            Assert.Equal("Create squad", button.Verb);
        }
        Gather(leader.Id, mode);
        Await(() => Manager.BattleInvites.Parties.Count == 2);
        if (isPatient)
            Await(() => Profile.CurrentParty != null);
        Frames(60, 0.1);
        Assert.Equal(isPatient ? leader.PublicId : null, Profile.CurrentParty?.members![0].publicId);
    }

    [Fact]
    public void NobodyWaitsForALeaderWhoHasLeftTheLegion()
    {
        var (mode, leader) = (Data.Modes.First(static mode => mode.Name == "Conquest"), JoinLegionOf("Ben")[0]);
        Manager.StartRoutine(Manager.LevelSelect.GoOnWithSquad(mode.UniqueId, new()
        {
            members = [new() { publicId = leader.PublicId, name = "Ben", leader = true }, new() { publicId = Profile.PublicId }],
        }));
        Frames(30, 0.04);
        var button = Manager.LevelSelect.GetAllBelow<MainButton>().First(static button => button.ActiveInScene);
        Assert.Equal("Waiting for Ben", button.Note);
        Use(leader.Id, mate => Server.Legions.Leave(mate, mate.Legion!.Id));
        App.UpdatePlayerClan();
        Await(() => button.Verb == "Create squad");
        Assert.Contains(Host.Scenes.FindAll<Label>(), static label => label.ActiveInScene && label.Text == "Ben has left the legion.");
    }

    /// <summary>He waits on, since a leader who comes back takes him along; but he knows that he needn't.</summary>
    [Fact]
    public void WhoWaitsHearsThatHisLeaderHasClosedTheGame()
    {
        var (mode, leader) = (Data.Modes.First(static mode => mode.Name == "Conquest"), JoinLegionOf("Ben")[0]);
        var ben = SilentClient.Call(Server);
        ben.SignIn(leader.Id);
        Manager.StartRoutine(Manager.LevelSelect.GoOnWithSquad(mode.UniqueId, new()
        {
            members = [new() { publicId = leader.PublicId, name = "Ben", leader = true }, new() { publicId = Profile.PublicId }],
        }));
        Await(() => IsTold("As soon as Ben gathers the squad again, you are in it."));
        ben.End();
        Await(() => IsTold("Ben isn’t in the game right now. You needn’t wait."));
        Gather(leader.Id, mode);
        Await(() => Profile.CurrentParty != null);

        bool IsTold(string words) => Manager.LevelSelect.GetAllBelow<Label>().Exists(label => label.ActiveInScene && label.Text == words);
    }

    /// <summary>His leader would take him out of there.</summary>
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

    /// <summary>The others see what he has chosen, and what he chooses next.</summary>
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

    /// <summary>Next to a name as long as they get.</summary>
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

    /// <summary>Its word passes in seconds; the mark waits until he has looked, and doesn't come again for the same squad.</summary>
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

        void Tell()
        {
            Manager.BattleInvites.UpdateParty(new() { ["action"] = Json.Write(party) });
            Frames(5, 0.02);
        }
    }

    /// <summary>His game tells it again and again.</summary>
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
        // Its button says for what.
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

    /// <summary>Who has joined a party fights where its lowest member may go, and asks before he changes the map.</summary>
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

    /// <summary>The player is in one legion with these, and hears what becomes of its squads.</summary>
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

    private void Gather(UniqueId leader, ModeData mode) => Use(leader, mate => Server.Parties.Create(mate, mate.Legion!, mode, default));

    private void Use(UniqueId player, Action<LocalServer.Accounts.Player> what)
    {
        LeaveContext();
        Server.Use(player, known =>
        {
            what(known);
            return true;
        }).AsTask().GetAwaiter().GetResult();
    }

    private UserTournament Run() => Server.Use(Profile.Id, player => player.Account.Cups.Single()).AsTask().GetAwaiter().GetResult();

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
}
