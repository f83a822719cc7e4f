/*
 * Drives the battle HUD as a match would and reads the outcome from the labels, gauges and windows
 * that the player sees. A test places tanks in its SeenBattle, where isPlayer marks the local one,
 * then calls the Hud or sends mouse and key input, and lets seconds go by with Pass before it
 * asserts. Widgets are found by name, so renaming one in the HUD breaks the lookup here. Order
 * counts: energy, rank, gold, clock and connection state are set before the window or button that
 * depends on them is used. Many waits lie just before or just after a limit, so changing a
 * duration in the HUD usually means recalculating the sums here.
 */
using Duskroll.Battle.Entry;
using Duskroll.Battle.Entry.Windows.Unused;
using Duskroll.Battle.Net;
using Duskroll.Battle.Net.Messages;
using Duskroll.Battle.Sim;
using Duskroll.Battle.View;
using Duskroll.Battle.View.Cameras;
using Duskroll.Battle.View.Hud;
using Duskroll.Battle.View.Hud.Scores;
using Duskroll.Battle.View.Onboarding;
using Duskroll.Career;
using Duskroll.Core;
using Duskroll.Data;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Sound;
using Duskroll.Events;
using Duskroll.LocalServer;
using Duskroll.Players;
using Duskroll.Shell;
using Duskroll.Shop;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Battle.Hud;

public sealed class GameHudTests : IDisposable
{
    /// <summary>
    /// xUnit creates the class anew for each case, and each InlineData row is a case, so every one
    /// begins with a fresh battle that Dispose takes down again.
    /// </summary>
    private readonly SeenBattle _battle = new();

    private GameHud Hud => _battle.Hud;

    public void Dispose() => _battle.Dispose();

    /// <summary>
    /// Values above 60 belong to the wait before the match: 75 reads 01:15 on the clock and 75 - 60
    /// = 15 until the start. At exactly 60 the match has begun, so the panels swap and the StartsIn
    /// label is empty.
    /// </summary>
    [Theory]
    [InlineData(75, "01:15", true)]
    [InlineData(60, "01:00", false)]
    [InlineData(9, "00:09", false)]
    [InlineData(0, "00:00", false)]
    public void TheClockCountsTheWaitAndTheMatch(int time, string shown, bool waits)
    {
        Hud.UpdateGameTime(time);
        Assert.Equal(shown, _battle.Get<Label>("GameTime").Text);
        Assert.Equal((waits, !waits), (_battle.Get<Widget>("WaitingOnPlayersPanel").Active, _battle.Get<Widget>("HudPanel").Active));
        Assert.Equal(waits ? "The battle begins in 15" : "", _battle.Get<Label>("StartsIn").Text);
        Assert.Equal(time <= 10, _battle.Get<Widget>("GameTimeAlertLabel").Active);
    }

    /// <summary>More shots may follow the deciding one, and its replay continues after the clock has run out.</summary>
    [Fact]
    public void NothingIsCountedAloudAfterTheShotThatDecides()
    {
        // The 1 puts the HUD in the middle of its final countdown. The 5 that arrives while the
        // canvas is off would be due for counting too, yet EnableCanvas must not bring the alert
        // back.
        Hud.UpdateGameTime(1);
        Hud.DisableCanvas();
        Hud.UpdateGameTime(5);
        Hud.EnableCanvas();
        Assert.False(_battle.Get<Widget>("GameTimeAlertLabel").Active);
    }

    /// <summary>The deciding shot shortens the rest of the match to a few of them.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheLastSecondsHaveMusic(bool isDecided)
    {
        // The music is recognised by its clip's name, so the content is opened before the clock
        // reaches the seconds that play it.
        InstalledContent.Open(Hud.Host);
        Hud.UpdateGameTime(40);
        if (isDecided)
            Hud.DisableCanvas();
        // In the decided case the canvas is already off here. That silences the countdown, as the
        // test above shows, but the music has to start all the same.
        Hud.UpdateGameTime(5);
        Assert.Contains(
            Hud.Host.Scenes.FindAll<AudioSource>(), static source => source is { IsPlaying: true, Clip.Name: "Last Seconds" });
    }

    [Fact]
    public void TheHistoryIsReportedOnceEveryHalfMinute()
    {
        // Six updates, with 30 given twice, must yield two reports. The slice keeps the last eight
        // characters of each, which is the length of "1 0 none", and so leaves out whatever
        // precedes the number of the half minute.
        _battle.Place(default, isPlayer: true);
        foreach (var time in new[] { 60, 59, 30, 30, 29, 0 })
            Hud.UpdateGameTime(time);
        // The last three values are the number of the half minute, the squad and the cup.
        Assert.Equal(
            ["1 0 none", "2 0 none"],
            _battle.Reports.Where(r => r.StartsWith("MatchHistory", StringComparison.Ordinal)).Select(r => r[^8..]));
    }

    /// <summary>
    /// The rows lie on both sides of each border: up to 200 the text is green, from 201 to 400
    /// yellow, and from 401 red.
    /// </summary>
    [Theory]
    [InlineData(200, 0, 1)]
    [InlineData(201, 1, 0.92)]
    [InlineData(400, 1, 0.92)]
    [InlineData(401, 1, 0)]
    public void APoorConnectionIsSeen(int ping, float red, float green)
    {
        Hud.SetPing(ping);
        var text = _battle.Get<Label>("PingText");
        Assert.Equal($"{ping} ms", text.Text);
        Assert.Equal((red, green), (text.Color.R, text.Color.G));
    }

    [Fact]
    public void ScoresAreToldFromTheOwnSide()
    {
        // The score of team A comes first in the call. The player is in team B, so its 5 has to
        // move to the label TeamAScore, which in spite of its name shows the player's own side.
        _battle.Place(default, GameTeam.B, isPlayer: true);
        Hud.UpdateTeamsScore(3, 5);
        Assert.Equal(("5", "3"), (_battle.Get<Label>("TeamAScore").Text, _battle.Get<Label>("TeamBScore").Text));
    }

    [Fact]
    public void TheGunTellsItsShellsAndTheOneThatIsLoaded()
    {
        _battle.Place(default, isPlayer: true);
        var sight = _battle.Get<SightAim>("SightAim");
        // With no shell ready, the progress of 0.4 belongs to the main gauge. In the second call a
        // shell is ready, so that gauge is full at 1 and the 0.5 goes to NextReload, the gauge of
        // the shell that follows.
        Hud.UpdateReload(0.4f, 0, 0, 1, false);
        Assert.Equal((0.4f, false), (sight.Reload.Value, sight.NextReload.Active));
        Assert.False(_battle.Get<Widget>("Shells").Active);
        Hud.UpdateReload(0.5f, 1, 2, 3, true);
        Assert.Equal((1, true, 0.5f), (sight.Reload.Value, sight.NextReload.Active, sight.NextReload.Value));
        Assert.Equal("x2", _battle.Get<Label>("ShellsCount").Text);
        // Only players in their first battle see the warning that the gun is loading.
        Assert.False(_battle.Get<Widget>("ReloadWarning").Active);
    }

    [Fact]
    public void TheOwnEnergyCountsAndTrails()
    {
        // The tank has 400 energy, so 300 gives 300 / 400 = 0.75 and the number -100. The bar
        // jumps there at once, while the trail behind it still stands at 1.
        var player = _battle.Place(default, isPlayer: true);
        Hud.UpdateEnergyBar(player.UserId, 300);
        var (bar, trail, text) =
            (_battle.Get<Gauge>(
                "LocalPlayerEnergyBar"), _battle.Get<Gauge>("LocalPlayerEnergyBarEffect"), _battle.Get<Label>("PlayerDamageText"));
        Assert.Equal((0.75f, 1, "-100"), (bar.Value, trail.Value, text.Text));
        // The bars also follow the tank's own Energy as time passes, so it has to agree with the
        // value reported above.
        player.Energy = 300;
        _battle.Pass(0.9f);
        Assert.Equal(1, trail.Value);
        // The shells would cover a number beside the bar.
        Assert.True(text.Placement.GetBounds().Right <= _battle.Get<Widget>("LifeBar").Placement.GetBounds().Right);
        // The trail was still waiting after 0.9 seconds. After 0.9 + 2.2 = 3.1 seconds it has slid
        // down to the bar. The next number counts from the last value: 360 - 300 = +60.
        _battle.Pass(2.2f);
        Assert.Equal(0.75f, trail.Value, 0.01f);
        Hud.UpdateEnergyBar(player.UserId, 360);
        Assert.Equal("+60", text.Text);
    }

    /// <summary>After a reconnect, and also after a restart of the game, the new tank has the damage of the former one.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhoComesBackReadsTheEnergyThatIsLeft(bool isNewGame)
    {
        // In a new game the tank isn't the local one yet when it loses its energy; SetLocalPlayer
        // makes it so below. After a reconnect it was the local one from the start, and the HUD
        // has already shown the loss.
        var player = _battle.Place(default, isPlayer: !isNewGame);
        player.Energy = 300;
        _battle.Pass(5);
        if (!isNewGame)
        {
            // A reconnect replaces the bar under the same UserId. The new one is created with
            // MaxEnergy, so the 300 that are left have to be reported once more.
            Hud.RemoveEnergyBar(player.UserId);
            Hud.CreateEnergyBar(player.UserId, "Ada", "", null, null, player.Object, player.MaxEnergy);
            Hud.UpdateEnergyBar(player.UserId, 300);
        }
        player.OfflineLocalPlayer = true;
        Hud.SetLocalPlayer(player);
        _battle.Pass(1);
        // Both ways must end at 300 and 300 / 400 = 0.75. The "-100" expected after a reconnect is
        // the number from the first loss, which taking over the tank neither repeats nor changes.
        Assert.Equal("300", _battle.Get<Counter>("LocalPlayerEnergy").Text);
        Assert.Equal(0.75f, _battle.Get<Gauge>("LocalPlayerEnergyBar").Value);
        // No damage was done at that moment.
        Assert.Equal(isNewGame ? "" : "-100", _battle.Get<Label>("PlayerDamageText").Text);
    }

    [Fact]
    public void ABlindPlayerLosesTheBarsForATime()
    {
        _battle.Place(default, isPlayer: true);
        var enemy = _battle.Place(new(0, 0, 30), GameTeam.B);
        _battle.Pass(3);
        var bar = Hud.EnergyBars[enemy.UserId];
        Assert.True(bar.InView);
        // The loss is 0.2 seconds old when the view goes, too early for the trail to have caught
        // up. When the bar returns, bar and trail must both stand at 0.75, so the loss isn't
        // played out late.
        enemy.Energy = 300;
        _battle.Pass(0.2f);
        Hud.SetBlind(SeenBattle.Ammo("Smoke"), 2);
        Assert.False(bar.InView);
        // Ends the blindness early; the 2 seconds given to SetBlind haven't passed.
        Hud.UnSetBlind();
        Assert.Equal((0.75f, 0.75f), (bar.EnergyPercentage, bar.Object.Find("SliderEffect")!.Get<Gauge>()!.Value));
    }

    [Fact]
    public void WhatHappensIsToldInTheColoursOfBothSides()
    {
        // The friend's name contains markup on purpose. Such a name must not be able to change the
        // look of the feed.
        var player = _battle.Place(default, isPlayer: true);
        var friend = _battle.Place(new(10, 0, 0), name: "<size=90>Big");
        var enemy = _battle.Place(new(20, 0, 0), GameTeam.B, name: "Vex");
        Hud.BattleLogKilled(player, enemy, friend);
        Hud.BattleLogKilled(enemy, player, null);
        var feed = _battle.Get<TextFeed>("KillFeed");
        // The arguments are the killer, the destroyed player and a helper, whose name is joined on
        // with a plus sign. Inside a name, the "<" is followed by U+2060, an invisible word
        // joiner, so that "<size=90>" is no longer read as a tag.
        Assert.Equal(
            "<color=\"#30D7FFFF\">Ada</color><color=\"#30D7FFFF\"> + <\u2060size=90>Big</color> <size=30>destroyed</size> "
            + "<color=\"#ff5d00ff\">Vex</color>",
            feed.Lines[0].Text);
        // Without a helper the plus sign goes, and his pair of colour tags stays behind empty.
        Assert.Equal(
            "<color=\"#ff5d00ff\">Vex</color><color=\"#30D7FFFF\"></color> <size=30>destroyed</size> <color=\"#30D7FFFF\">Ada</color>",
            feed.Lines[1].Text);
        // ShownText is what remains once the markup is applied: the feed's own tags are gone, but
        // the brackets in the friend's name are still there to read.
        Assert.Equal("Ada + <size=90>Big destroyed Vex", feed.Lines[0].GetBelow<Label>()!.ShownText);
    }

    [Fact]
    public void ADestroyedPlayerCanComeBackAtOnceButPaysOnlyOnce()
    {
        var player = _battle.Place(default, isPlayer: true);
        // Payment needs a battle that isn't offline and a player above the first rank. Both are
        // set before the window is shown.
        _battle.Manager.OfflineMode = false;
        _battle.User.Rank = App.Ranks[1];
        var cost = ScoresWindow.RespawnCost;
        Assert.True(cost > 0);
        // A press by a player who is still alive must have no effect on the steps that follow.
        Hud.TryInstantRespawn();
        player.ServerRegisterUserKilled(null);
        Hud.ShowRespawnWindow(10);
        // The tank's explosion comes first; the scores then leave it visible above them.
        var sheet = _battle.Get<ScoresWindow>("ScoresWindow").Board;
        _battle.Pass(0.4f);
        // Heights count upwards from the lower edge of the screen, so a Top below 0 means that the
        // whole sheet is still out of sight underneath it.
        Assert.True(sheet.Placement.GetBounds().Top < 0);
        _battle.Pass(0.6f);
        Assert.InRange(sheet.Placement.GetBounds().Top, 1, _battle.Host.Get<Display>().Height / 2);
        // There is no instant respawn in the last seconds.
        var comeBack = _battle.Get<ScoresWindow>("ScoresWindow").GetAllBelow<Button>()
            .Single(static button => button.GetAllBelow<Label>().Any(static label => label.Text == "Respawn now"));
        Assert.True(comeBack.Interactable);
        Hud.UpdateGameTime(4);
        Hud.UpdateRespawnCountDown(8);
        Assert.False(comeBack.Interactable);
        // One gold short of the price: the press must leave the amount untouched.
        _battle.User.HardCurrency = cost - 1;
        Hud.TryInstantRespawn();
        Assert.Equal(cost - 1, _battle.User.HardCurrency);
        _battle.User.HardCurrency = 3 * cost;
        // Instant respawns were free until the player's promotion, so the first press only asks. Gold is spent when the server agrees, and
        // after a refusal the player can try again.
        Hud.UpdateGameTime(30);
        Hud.ShowRespawnWindow(10);
        Hud.TryInstantRespawn();
        Assert.Equal((3 * cost, true), (_battle.User.HardCurrency, comeBack.Interactable));
        Assert.Contains(comeBack.GetAllBelow<Label>(), static label => label.Text == "Pay and respawn");
        // The second press accepts the price and sends the request. The button is locked until the
        // answer comes, and the amount is still 3 * cost, because nothing is taken in advance.
        Hud.TryInstantRespawn();
        Assert.Equal((3 * cost, false), (_battle.User.HardCurrency, comeBack.Interactable));
        Hud.OnInstantRespawnAnswered(granted: false, cost);
        Assert.Equal((3 * cost, true), (_battle.User.HardCurrency, comeBack.Interactable));
        // The price is already accepted, so a single press sends the request again. Once it is
        // granted, 3 * cost - cost = 2 * cost is left.
        Hud.TryInstantRespawn();
        Hud.OnInstantRespawnAnswered(granted: true, cost);
        Assert.Equal((2 * cost, false), (_battle.User.HardCurrency, comeBack.Interactable));
        // Of the two requests, the refused one must not be reported as spending.
        Assert.Single(_battle.Reports, r => r.StartsWith($"HardCurrencyVar InstantRespawn -{cost}", StringComparison.Ordinal));
    }

    /// <summary>The overlay counts the time on after the connection was lost.</summary>
    [Fact]
    public void NobodyIsOfferedTheWayBackWhenTheBattlesTimeIsUp()
    {
        _battle.Place(default, isPlayer: true);
        var state = _battle.Manager.ClientState;
        (state.Started, state.ReconnectionToken, state.Status) = (true, "token", ClientState.StatusType.Connected);
        // This is the last time the client hears of before the connection goes. From here the
        // overlay has to count by itself: after 19 seconds one is left and Reconnect is offered,
        // after 19 + 2 = 21 the battle is over.
        Hud.UpdateGameTime(20);
        state.Status = ClientState.StatusType.Disconnected;
        _battle.Pass(19);
        Assert.Equal((true, false), (Shows("Reconnect"), Shows("The battle is over.")));
        Assert.True(Shows("If you leave now, you lose this battle’s rewards."));
        _battle.Pass(2);
        Assert.Equal((false, true), (Shows("Reconnect"), Shows("The battle is over.")));

        // Looks at labels that are active in the scene, so a text that exists but is hidden counts
        // as not shown.
        bool Shows(string text) => _battle.Host.Scenes.FindAll<Label>().Exists(label => label.ActiveInScene && label.Text == text);
    }

    /// <summary>The player's seat was given up, so there is nothing to lose by leaving.</summary>
    [Fact]
    public void NobodyIsWarnedOfLeavingWhoCantComeBack()
    {
        _battle.Place(default, isPlayer: true);
        var state = _battle.Manager.ClientState;
        (state.Started, state.ReconnectionToken, state.Status) = (true, "token", ClientState.StatusType.Connected);
        // With 200 seconds left, the clock can't be the reason why the way back is missing. It has
        // to follow from the empty token and the timeout error, which are set before the status
        // changes.
        Hud.UpdateGameTime(200);
        (state.ReconnectionToken, state.Error) = ("", new(ClientError.ErrorType.Error, TankNetworkManager.ErrorReconnectionTimeout));
        state.Status = ClientState.StatusType.Disconnected;
        _battle.Pass(1);
        // The texts are compared as a complete list in order, so an extra Reconnect button or a
        // warning about rewards would fail the test as well.
        var said = _battle.Host.Scenes.Find<GameErrorPopup>()!.GetAllBelow<Label>().Where(static label => label.ActiveInScene);
        Assert.Equal(
            ["Connection lost", "The battle went on without you for too long.", "Leave"], said.Select(static label => label.Text));
    }

    /// <summary>The player may still be clicking to fire. The button ignores clicks for a moment, and is dim until then.</summary>
    [Fact]
    public void TheWayBackIsDimUntilItListens()
    {
        _battle.Place(default, isPlayer: true).ServerRegisterUserKilled(null);
        var (back, presses) = (_battle.Get<ScoresWindow>("ScoresWindow").Respawn, 0);
        // By now the explosion is over, and the scores are open.
        _battle.Pass(1.8f);
        // Clicks every 0.1 seconds, as an impatient player would, and demands that the button
        // looks dim for as long as it takes no presses.
        for (; !back.AcceptsPresses; presses++)
        {
            Assert.True(back.IsDim);
            _battle.Player.Click(back.Placement.GetBounds().Centre);
            _battle.Pass(0.1f);
        }
        Assert.False(back.IsDim);
        // Two to ten presses put the moment between about 0.2 and 1 second after the first click.
        // The lower limit makes sure that there was a time in which clicks were ignored.
        Assert.InRange(presses, 2, 10);
    }

    /// <summary>The offers appear under the cursor of a player who has just been firing.</summary>
    [Fact]
    public void AShotThatComesTooLateBuysNothing()
    {
        var (player, scores, bought) = (_battle.Place(default, isPlayer: true), _battle.Get<ScoresWindow>("ScoresWindow"), 0);
        _battle.Manager.OfflineMode = false;
        (_battle.User.Rank, _battle.User.HardCurrency, _battle.User.AmmoTutorialDone) = (App.Ranks[1], 100, true);
        // The player has the last level of the list and one equipped kind of ammunition, so
        // exactly one card is offered and Single finds it.
        _battle.User.PlayerLevel = GameData.Current.PlayerLevels[^1];
        _battle.User.EquippedAmmoDatas = [GameData.Current.Ammo.First(static ammo => ammo.Name == "Fire").CreateItem()];
        scores.Setup(player);
        // Counts the attempts to buy in place of a real purchase.
        scores.AmmoCards.TryPurchasePack = _ => bought++;
        player.ServerRegisterUserKilled(null);
        Hud.ShowRespawnWindow(10);
        _battle.Pass(1.2f);
        // These two clicks arrive 1.2 seconds after the death, while the offers don't listen yet.
        // No pack is bought, and IsPriceNew stays true, which means that the press wasn't even
        // taken as the first one that asks about the price.
        _battle.Player.Click(scores.AmmoCards.Cards.Single().Placement.GetBounds().Centre);
        _battle.Player.Click(scores.Respawn.Placement.GetBounds().Centre);
        Assert.Equal((0, true), (bought, scores.Respawn.IsPriceNew));
        // After two more seconds the same clicks count: one pack is bought, and the first press on
        // Respawn makes the price a known one.
        _battle.Pass(2);
        _battle.Player.Click(scores.AmmoCards.Cards.Single());
        _battle.Player.Click(scores.Respawn);
        Assert.Equal((1, false), (bought, scores.Respawn.IsPriceNew));
    }

    /// <summary>Without payments the store has no gold, and isn't offered.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhoLacksGoldToComeBackGetsToTheStoreAfterTheBattle(bool canPay)
    {
        // Billing is opened before the store, which can take payments in this case alone.
        if (canPay)
            TrialBilling.Open(_battle.Host, static () => null);
        App.OpenStore(_battle.User);
        _battle.Pass(1);
        Assert.Equal(canPay, App.Store.CanMakePayments);
        var player = _battle.Place(default, isPlayer: true);
        _battle.Manager.OfflineMode = false;
        (_battle.User.Rank, _battle.User.HardCurrency) = (App.Ranks[1], 1);
        player.ServerRegisterUserKilled(null);
        Hud.ShowRespawnWindow(10);
        _battle.Pass(3);
        var scores = _battle.Get<ScoresWindow>("ScoresWindow");
        Assert.Contains(scores.GetAllBelow<NumberLabel>(), static label => label is { ActiveInScene: true, Text: "1" });
        // The first click accepts the new price. The second would pay, but the player has 1 gold,
        // so the button leads to the store, provided there is one to buy from.
        _battle.Player.Click(scores.Respawn);
        _battle.Pass(1);
        _battle.Player.Click(scores.Respawn);
        Assert.Equal(canPay, scores.Respawn.LeadsToStore);
        // Exit loads the menus, so a scene has to be registered under that name, even one with
        // nothing in it. MenusLoaded then tells which screen was asked for: the gold store if the
        // player wanted to go there, and otherwise the garage.
        _battle.Host.Scenes.Register(App.MenusScene, static _ => { });
        App.MenusScreen? opened = null;
        App.MenusLoaded += screen => opened = screen;
        Hud.Exit();
        _battle.Pass(3);
        Assert.Equal(canPay ? App.MenusScreen.HardCurrencyStore : App.MenusScreen.Garage, opened);
    }

    [Fact]
    public void TheDestroyedPlayerIsToldWhoDidIt()
    {
        var player = _battle.Place(default, isPlayer: true);
        var enemy = _battle.Place(new(20, 0, 0), GameTeam.B, name: "Vex");
        var plate = _battle.Get<ScoresWindow>("ScoresWindow").Killer;
        // Here the player is the one who destroys. That must not put his victim on the plate for
        // killers.
        Hud.BattleLogKilled(player, enemy, null);
        Assert.False(plate.Active);
        player.Energy = 0;
        Hud.BattleLogKilled(enemy, player, null);
        Hud.ShowRespawnWindow(10);
        _battle.Pass(1);
        Assert.Contains(plate.GetAllBelow<Label>(), label => label.Text == "Vex");
        Assert.True(plate.ActiveInScene);
        // Back in battle, the scores no longer show the killer.
        Hud.HideRespawnWindow();
        _battle.Pass(3);
        // Opens the scores by hand during the battle, in the same window that showed the killer a
        // moment ago.
        Hud.ToggleBattleStatus();
        _battle.Pass(1);
        Assert.False(plate.ActiveInScene);
        // The next killer has left before his fire did it.
        _battle.Manager.OnKilled(new KillEvent(-1, player.UserId));
        // The id -1 belongs to no tank, so there is nobody to name. The plate has to be off by
        // itself, where otherwise the name from the previous death would come back.
        Hud.ShowRespawnWindow(10);
        _battle.Pass(3);
        Assert.False(plate.Active);
    }

    [Fact]
    public void AfterTheLastLifeThePlayerWatchesTheOthersOrLeaves()
    {
        // The HUD needs a camera and a SpectatorController in the scene to have something to watch
        // the others with.
        var orbit = _battle.Host.Scenes.Current.Add(new GameCamera { Components = { new Camera() } });
        _battle.Host.Scenes.Current.Add(new SpectatorController(orbit));
        var player = _battle.Place(default, isPlayer: true);
        _battle.Place(new(0, 0, 20), GameTeam.B, name: "Vex");
        _battle.Place(new(0, 0, 40), GameTeam.B, name: "Rook");
        player.Energy = 0;
        Hud.ShowSpectateWindow();
        _battle.Pass(3);
        // The scores can't be closed here: Escape asks whether to leave the battle.
        var scores = _battle.Get<ScoresWindow>("ScoresWindow");
        Hud.HandleEscapeButton();
        _battle.Pass(3);
        Assert.True(scores is { IsOpen: true, IsClosing: false });
        Assert.True(_battle.Host.Scenes.Find<PopUpBuilder>().Exists());
        // Escape a second time takes the question away again, so it can't get in the way of the
        // steps below.
        Hud.HandleEscapeButton();

        // The buttons are hidden during the replay of the deciding shot.
        Hud.DisableCanvas();
        _battle.Pass(1);
        Assert.False(scores.IsOpen);
        Hud.EnableCanvas();

        // Watching begins with Vex, who was placed first, and the next one is Rook. The scores
        // close for it, and the end of the battle takes the name away.
        Hud.SpectateGame();
        _battle.Pass(1);
        var watched = _battle.Get<Label>("SpectatingNickname");
        Assert.Equal(("Vex", true, false), (watched.Text, watched.ActiveInScene, scores.IsOpen));
        Hud.MoveToNextSpectator();
        Assert.Equal("Rook", watched.Text);
        Hud.ShowTimeOut();
        Assert.False(watched.ActiveInScene);
    }

    /// <summary>The killer may have moved on or been destroyed, so the camera switches to a living tank.</summary>
    [Fact]
    public void WhoReadsTheScoresAfterHisLastLifeSeesWhoLives()
    {
        var orbit = _battle.Host.Scenes.Current.Add(new GameCamera { Components = { new Camera() } });
        var spectator = _battle.Host.Scenes.Current.Add(new SpectatorController(orbit));
        var player = _battle.Place(default, isPlayer: true);
        var killer = _battle.Place(new(0, 0, 20), GameTeam.B, name: "Vex");
        var other = _battle.Place(new(0, 0, 40), GameTeam.B, name: "Rook");
        (player.Energy, killer.Energy) = (0, 0);
        // Both the player and his killer are out of energy by now, which leaves Rook as the one
        // tank worth showing.
        Hud.ShowSpectateWindow();
        _battle.Pass(3);
        // The camera waits before it moves on: after 3 seconds it follows nobody yet, after 6 it
        // has found Rook. The scores stay open meanwhile.
        Assert.Null(spectator.CurrentSpectator);
        _battle.Pass(3);
        Assert.Same(other, spectator.CurrentSpectator);
        Assert.True(_battle.Get<ScoresWindow>("ScoresWindow") is { IsOpen: true, IsClosing: false });

        // When the player starts spectating, the camera stays with that tank.
        killer.Energy = 1;
        Hud.SpectateGame();
        _battle.Pass(1);
        var watched = _battle.Get<Label>("SpectatingNickname");
        Assert.Equal(("Rook", true), (watched.Text, watched.ActiveInScene));
        // While the canvas is off for the replay, asking for the next tank must not move the
        // camera.
        Hud.DisableCanvas();
        Hud.MoveToNextSpectator();
        Assert.Same(other, spectator.CurrentSpectator);
    }

    [Fact]
    public void WhoWaitsForAnotherLifeCanTalkBesideWhatHeReads()
    {
        _battle.Place(default, isPlayer: true);
        Hud.SetupChat(_battle.Host.Scenes.Current.Add(new BattleChat()));
        Hud.ShowGameTime();
        Hud.ShowRespawnWindow(10);
        _battle.Pass(1);
        _battle.Player.Press(Key.T);
        _battle.Pass(1);
        var phrases = Hud.Object.GetBelow<ChatPanelWindow>()!;
        // The strip is the panel that holds the Respawn button. Y is the lower edge of a phrase,
        // so each phrase has to lie completely above the strip, where it covers nothing that can
        // be pressed.
        var strip = _battle.Get<ScoresWindow>("ScoresWindow").Respawn.GetAbove<Panel>()!.Placement.GetBounds();
        Assert.All(phrases.Items, phrase => Assert.True(phrase.Placement.GetBounds().Y > strip.Top));
        // The digit picks the first phrase, and picking one closes the panel.
        _battle.Player.Press(Key.Digit1);
        _battle.Pass(1);
        Assert.False(phrases.IsOpen);
    }

    [Fact]
    public void ADeathWhileTheScoresCloseKeepsTheWayBack()
    {
        _battle.Place(default, isPlayer: true);
        var scores = _battle.Get<ScoresWindow>("ScoresWindow");
        Hud.ToggleBattleStatus();
        _battle.Pass(2.1f);
        // The first toggle starts to close the window, and the second comes while it is closing
        // and doesn't stop that. After 0.1 seconds it is therefore still open and on its way out.
        Hud.ToggleBattleStatus();
        Hud.ToggleBattleStatus();
        _battle.Pass(0.1f);
        Assert.True(scores is { IsOpen: true, IsClosing: true });
        // The death must win over the closing that is under way; otherwise the window would vanish
        // together with the button that leads back.
        Hud.ShowRespawnWindow(10);
        _battle.Pass(3);
        Assert.True(scores is { IsOpen: true, IsClosing: false, IsBetweenLives: true });
        // A rest of 4.6 seconds reads 6, one more than the next whole second.
        Hud.UpdateRespawnCountDown(4.6f);
        Assert.Equal("6", scores.RespawnCountDown.Text);
        Hud.HideRespawnWindow();
        _battle.Pass(1);
        Assert.True(scores is { IsOpen: false, IsBetweenLives: false });
    }

    [Fact]
    public void AnIdlePlayerIsWarnedAndThenTakenOut()
    {
        var player = _battle.Place(default, isPlayer: true);
        var left = 0;
        Hud.PlayerWithdrewBattle += () => left++;
        // The limit lies between 39 and 61 idle seconds, so nothing has been reported yet.
        _battle.Pass(39);
        Assert.DoesNotContain(_battle.Reports, r => r.StartsWith("OnHook"));
        player.Energy = 0;
        // A destroyed player can't act, so the idle time must stand still while he has no energy.
        var time = Hud.LimitTime;
        _battle.Pass(3);
        Assert.Equal(time, Hud.LimitTime);
        player.Energy = 400;
        // Now 39 + 22 = 61 idle seconds have passed, without the 3 that didn't count. That brings
        // the warning, and 61 more take the player out, with IsOnHook set on his user.
        _battle.Pass(22);
        Assert.Contains("OnHook_Group_Warn", _battle.Reports);
        Assert.Equal(0, left);
        _battle.Pass(61);
        Assert.Contains("OnHook_Group_Exit", _battle.Reports);
        Assert.Equal((1, true), (left, _battle.User.IsOnHook));
    }

    [Fact]
    public void WhoPlaysOnAfterAWarningIsWarnedAnewBeforeHeIsTakenOut()
    {
        _battle.Place(default, isPlayer: true);
        var left = 0;
        Hud.PlayerWithdrewBattle += () => left++;
        for (var rest = 0; rest < 3; rest++)
        {
            // Setting LimitTime to 0 has the effect of something the player does. Three times he
            // is warned after 61 seconds and acts again; each time the count must begin anew, and
            // not go on towards leaving.
            Hud.LimitTime = 0;
            _battle.Pass(61);
            Assert.True(_battle.Get<Widget>("IdleWarning").ActiveInScene);
            Assert.Equal(0, left);
        }
        // This time nothing resets the count after the warning, so the same 61 seconds end his
        // battle.
        _battle.Pass(61);
        Assert.Equal(1, left);
    }

    [Fact]
    public void NobodyIsTakenOutWhileTheResultIsOnItsWay()
    {
        _battle.Place(default, isPlayer: true);
        var left = 0;
        Hud.PlayerWithdrewBattle += () => left++;
        // The warning is out, so the next limit would take the player out. Without the clock at 0,
        // the 39 seconds set below and the 22 that follow would make 61 and do just that.
        _battle.Pass(61);
        Hud.LimitTime = 39;
        Hud.UpdateGameTime(0);
        _battle.Pass(22);
        Assert.Equal((0, false), (left, _battle.Get<Widget>("IdleWarning").ActiveInScene));
    }

    [Fact]
    public void TheIdleWarningLeavesTheFightAloneAndGoesWithWhatThePlayerDoes()
    {
        _battle.Place(default, isPlayer: true);
        _battle.Pass(61);
        var warning = _battle.Get<Widget>("IdleWarning");
        Assert.True(warning.ActiveInScene);
        // The warning is a widget of the HUD and no popup, which would come between the player and
        // his controls.
        Assert.False(_battle.Host.Scenes.Find<PopUpBuilder>().Exists());
        // Any action sets the idle time back to 0. One step later the warning has to be gone,
        // without a click on it.
        Hud.LimitTime = 0;
        _battle.Player.Step();
        Assert.False(warning.ActiveInScene);
    }

    [Fact]
    public void AHitIsToldAtTheSight()
    {
        var player = _battle.Place(default, isPlayer: true);
        var (enemy, other) = (_battle.Place(new(0, 0, 30), GameTeam.B), _battle.Place(new(8, 0, 30), GameTeam.B));
        _battle.Pass(3);
        var sight = _battle.Get<SightAim>("SightAim");
        Shoot(player, enemy);
        Assert.Equal(HitMark.Kind.Hit, sight.LastHit);
        // Remembers size and colour of the number for the player's own hit, before later hits on
        // the same bar replace them.
        var own = DamageText(enemy);
        // Damage by other players is shown smaller.
        Shoot(other, enemy);
        // Lets the numbers of the earlier hits fade, so that the comparison is made with one that
        // belongs to the other tank alone.
        _battle.Pass(1.5f);
        Shoot(other, enemy);
        Assert.True(own.Scale > 1.5f * DamageText(enemy).Scale);
        Assert.NotEqual(own.Color, DamageText(enemy).Color);
        // With the armour modifier in place, the same shot from the same side has to be marked as
        // blocked.
        enemy.Effects.ArmorModifier.Put(1, 1);
        Shoot(player, enemy);
        Assert.Equal(HitMark.Kind.Blocked, sight.LastHit);
        // The deciding hit is reported after the kill.
        Hud.BattleLogKilled(player, enemy, null);
        // A hit of 100 would be marked as an ordinary one. Since the kill of this tank is already
        // known, the mark must say Destroyed.
        Hud.ShowHit(enemy.UserId, 100);
        Assert.Equal(HitMark.Kind.Destroyed, sight.LastHit);

        void Shoot(TankController who, TankController target)
        {
            // Goes the way of a real hit, through the server's registration on the target's front,
            // and then waits 0.3 seconds for the HUD to show it.
            target.ServerRegisterUserShot(
                who, _battle.Manager.StandardAmmo, target.Object.Position, -Vector3.UnitZ, TankController.TankArea.Front);
            _battle.Pass(0.3f);
        }

        (float Scale, Color Color) DamageText(TankController tank) =>
            Hud.EnergyBars[tank.UserId].Object.Find("DamageText")!.Get<Label>() is { } text ? (text.Scale, text.Color) : default;
    }

    [Fact]
    public void NamesCoverNeitherOneAnotherNorTheMapNorTheClockNorTheFlagsNorTheNewsNorPraise()
    {
        _battle.Place(new(0, 0, -3), isPlayer: true);
        // The rules of this mode bring the flags to the top of the screen, which the names have to
        // avoid too.
        Hud.SetGameRules(new GameRulesInfo(GameMode.CaptureTheFlag, 60, 0));
        Hud.ShowGameTime();
        // The first three tanks stand almost behind one another, the next two one above the other
        // at the left, and the last one high up near the clock.
        Vector3[] places = [new(0, 0, 30), new(0.5f, 0, 34), new(1, 0, 40), new(-33, 5, 30), new(-33, 1, 30), new(2, 14, 30)];
        // Tanks in a column below the feed, whose labels have to move up.
        var column = Enumerable.Range(0, 6).Select(static i => new Vector3(24, 0, 30) * (1 + (0.13f * i)));
        // The column multiplies one direction by 1 to 1.65, so its six tanks appear at nearly the
        // same spot on the screen. Together with the six places above, that makes the 12 bars
        // expected below.
        var tanks = places.Concat(column).Select(place => _battle.Place(place, GameTeam.B)).ToArray();
        _battle.Pass(4);
        // One message about leaving and one about a kill fill two different feeds; the count of 2
        // below makes sure that both take up room.
        Hud.BattleLogJoinedLeft(tanks[0], joined: false);
        Hud.BattleLogKilled(tanks[0], tanks[1], null);
        var accolades = _battle.Hud.Object.GetBelow<AccoladesManager>()!;
        accolades.ShowAccolade(KillAccolades.BattleObjective, 0, "Destroy the enemies' tanks");
        // The final countdown is shown below the clock, where the kill camera shows the killer.
        Hud.UpdateGameTime(5);
        _battle.Pass(0.5f);
        var seconds = _battle.Get<Widget>("GameTimeAlert").Placement.GetBounds();
        var praise = accolades.Covered;
        // An empty rectangle would overlap nothing and let the checks below pass without meaning.
        Assert.True(praise.Width > 0);
        var feeds = _battle.Hud.Object.GetAllBelow<TextFeed>().Where(feed => feed.Lines[0].InUse).Select(feed => feed.Covered).ToArray();
        Assert.Equal(2, feeds.Length);
        var map = _battle.Hud.Object.GetBelow<MinimapController>()!.Placement.GetBounds();
        var seen = tanks.Select(tank => Hud.EnergyBars[tank.UserId]).Where(bar => bar.InView).Select(bar => bar.GetPlace()).ToArray();
        Assert.Equal(12, seen.Length);
        var clock = _battle.Get<Widget>("GameTimePanel").Placement.GetBounds();
        var flags = new[] { "LocalTeamFlag", "EnemyTeamFlag" }.Select(name => _battle.Get<Widget>(name).Placement.GetBounds()).ToArray();
        for (var i = 0; i < seen.Length; i++)
        {
            Assert.False(seen[i].Overlaps(map) || seen[i].Overlaps(clock) || feeds.Any(seen[i].Overlaps) || seen[i].Overlaps(praise)
                || seen[i].Overlaps(seconds) || flags.Any(seen[i].Overlaps));
            // With j below i, each pair of bars is compared once and no bar with itself.
            for (var j = 0; j < i; j++)
                Assert.False(seen[i].Overlaps(seen[j]));
        }
    }

    [Fact]
    public void DamageIsToldBesideALongName()
    {
        _battle.Place(default, isPlayer: true);
        var enemy = _battle.Place(new(0, 0, 30), GameTeam.B);
        var bar = Hud.EnergyBars[enemy.UserId];
        bar.SetUserNick("Somebody with a long name");
        _battle.Pass(3);
        // Reports a loss directly to the bar, without a shot, so that a number appears beside the
        // name.
        bar.SetEnergy(enemy.Energy - 1000);
        _battle.Pass(0.3f);
        var number = bar.Object.Find("DamageText")!.Get<Label>()!.Placement.GetBounds();
        // X is the number's left edge, which has to lie beyond the right edge of the place that
        // bar and name take up. The width makes sure that a number was laid out at all.
        Assert.True(number.Width > 0 && number.X > bar.GetPlace().Right);
    }

    [Fact]
    public void EscapeClosesWhatIsOpenOrAsksWhetherToLeave()
    {
        _battle.Place(default, isPlayer: true);
        Hud.ToggleBattleStatus();
        // Escape deals with one thing at a time: first it closes the scores, then, with nothing
        // open, it asks whether to leave, and a third press takes the question back.
        _battle.Player.Press(Key.Escape);
        Assert.True(_battle.Get<ScoresWindow>("ScoresWindow").IsClosing);
        _battle.Pass(3);
        _battle.Player.Press(Key.Escape);
        var question = _battle.Host.Scenes.Find<PopUpBuilder>();
        Assert.NotNull(question);
        _battle.Player.Press(Key.Escape);
        Assert.False(question.ActiveInScene);
    }

    [Fact]
    public void FlagsChangeHands()
    {
        _battle.Place(default, isPlayer: true);
        Hud.SetGameRules(new GameRulesInfo(GameMode.CaptureTheFlag, 60, 0));
        Assert.Equal("own, theirs", Shown());
        // FlagStolen is given the team that took a flag, here the player's own, so the enemy's
        // flag is now with us.
        Hud.FlagStolen(GameTeam.A);
        Assert.Equal("own, theirs with us", Shown());
        _battle.Pass(0.1f);
        Assert.Contains("Enemy flag taken", News());
        // FlagReturned is given the team that owns the flag. The true says that it was captured
        // and not just brought back, which the news tell apart.
        Hud.FlagReturned(GameTeam.B, true);
        Assert.Equal("own, theirs", Shown());
        // Gives the earlier news time to finish, since accolades are shown one after another in
        // the same display.
        _battle.Pass(2);
        Assert.Contains("Enemy flag captured", News());
        Hud.FlagStolen(GameTeam.B);
        Assert.Equal("own with them, theirs", Shown());
        // FlagDropped names the owner as well: the own flag now lies somewhere on the field, so
        // neither side's icon for it is shown.
        Hud.FlagDropped(GameTeam.A);
        Assert.Equal("theirs", Shown());
        // The tip lasts for a moment after each call and isn't switched off here: it is still
        // there after 0.2 seconds and gone after 0.3.
        Hud.RecoverFlagTipState(true);
        _battle.Pass(0.2f);
        Assert.True(_battle.Get<Widget>("RecoverFlagTip").Active);
        _battle.Pass(0.1f);
        Assert.False(_battle.Get<Widget>("RecoverFlagTip").Active);

        string News() => Hud.GetAllBelow<KillAccolade>().Single().GetBelow<Label>()!.Text;

        // Turns the four flag icons into one readable string, in the fixed order of the array,
        // whatever the order in which they were switched on.
        string Shown() => string.Join(", ",
            new[]
            {
                ("LocalTeamFlag", "own"), ("EnemyTeamLocalFlag", "own with them"), ("EnemyTeamFlag", "theirs"),
                ("LocalTeamEnemyFlag", "theirs with us"),
            }
            .Where(f => _battle.Get<Widget>(f.Item1).Active).Select(f => f.Item2));
    }

    [Fact]
    public void WhoWaitsForAnotherLifeCanLeave()
    {
        var player = _battle.Place(default, isPlayer: true);
        Hud.ShowGameTime();
        player.Energy = 0;
        Hud.ShowRespawnWindow(10);
        _battle.Pass(3);
        // Finds the cross by the key cap labelled "Esc" and goes up to the button around it, so
        // the test clicks what the player takes for the way out.
        var cross = Hud.GetAllBelow<KeyCap>().Single(cap => cap.GetAllBelow<Label>().Any(label => label.Text == "Esc")).GetAbove<Button>()!;
        _battle.Player.Click(cross);
        Assert.NotNull(_battle.Host.Scenes.Find<PopUpBuilder>());
    }

    /// <summary>Keys are identified by position; their labels depend on the keyboard's layout.</summary>
    [Fact]
    public void KeysAreNamedByThePlayersLayoutAlsoOnceItChanges()
    {
        var (drive, card) = (ControlHint.Drive(), new PowerUpCardButton(0, Key.Q));
        // Both widgets are hung into the running HUD, so that they can learn of a new layout while
        // they are on display.
        Hud.Children = [drive, card];
        Assert.Equal(("W A S D", "Q"), (Name(drive), Name(card.GetAllBelow<KeyCap>().Single())));
        // This is how a French keyboard names those positions. S and D aren't in the dictionary
        // and keep their letters, so W A S D becomes Z Q S D, and the card on the Q position reads
        // A.
        _battle.Host.Get<KeyNames>().Set(new Dictionary<Key, string> { [Key.W] = "Z", [Key.A] = "Q", [Key.Q] = "A" });
        Assert.Equal(("Z Q S D", "A"), (Name(drive), Name(card.GetAllBelow<KeyCap>().Single())));

        static string Name(Widget keys) => string.Join(' ', keys.GetAllBelow<Label>().Select(label => label.Text));
    }

    /// <summary>The hint depends on whether the player has opened a crate yet, and how many battles the first one still takes.</summary>
    [Theory]
    [InlineData(true, true, 9, "Online, the winning team earns a supply crate.")]
    [InlineData(false, true, 9, "The winning team earns a supply crate.")]
    [InlineData(true, false, 1, "Your first supply crate comes in 2 more battles.")]
    [InlineData(false, false, 1, "Your first supply crate comes in 2 more battles.")]
    [InlineData(false, false, 2, "Your first supply crate comes in 1 more battle.")]
    [InlineData(false, false, 3, "Your first supply crate comes in 1 more battle.")]
    [InlineData(false, false, 4, "Your first supply crate is waiting in the garage.")]
    public void TheResultSaysWhoEarnsAChest(bool isOffline, bool hasOpenedOne, int battles, string shown)
    {
        // The profile is set before ShowTimeOut, which builds the hint. For a player without a
        // crate, 1 battle leaves 2 to go, 2 and 3 leave 1, and at 4 the crate is waiting. After
        // the first crate, the number of battles no longer matters and being offline does.
        if (App.UserProfile is { } profile)
            (profile.ChestsTutorialDone, profile.Stats) = (hasOpenedOne, profile.Stats with { Battles = battles });
        _battle.Place(default, isPlayer: true);
        Hud.ShowGameTime();
        _battle.Manager.OfflineMode = isOffline;
        Hud.ShowTimeOut();
        Assert.Equal(shown, _battle.Get<MachResultScreen>("TimeoutScreen").ChestTip);
    }

    /// <summary>The narrow rows of the respawn screen are complete again in the final scores.</summary>
    [Fact]
    public void ABattleThatEndsBetweenTwoLivesShowsEverything()
    {
        _battle.Place(default, isPlayer: true);
        Hud.ShowGameTime();
        Hud.UpdateScores([new PlayerScore(0, 1, 2, 40)]);
        Hud.ShowRespawnWindow(10);
        _battle.Pass(3);
        // The same row is checked twice: the respawn screen hides its kills for lack of room, and
        // the end of the battle has to show them again although the window was already open.
        var row = _battle.Get<ScoresWindow>("ScoresWindow").Board.Rows[0];
        Assert.False(row.KillsText.ActiveInScene);
        Hud.ShowTimeOut();
        _battle.Pass(1);
        Assert.True(row.KillsText.ActiveInScene);
    }

    [Fact]
    public void TheEndLeavesTheResultAlone()
    {
        var player = _battle.Place(default, isPlayer: true);
        Hud.ShowGameTime();
        Hud.UpdateTeamsScore(7, 3);
        Hud.UpdateScores([new PlayerScore(0, 1, 2, 40)]);
        player.Energy = 10;
        _battle.Pass(0.1f);
        // The sounds of the battle follow the player's tank. At the end the HUD must let go of it,
        // or a tank with 10 energy could still be heard over the result.
        Assert.Same(player, Hud.Audio.Player);
        Hud.ShowTimeOut();
        _battle.Pass(1);
        Assert.Null(Hud.Audio.Player);
        // The player is in team A, which leads 7 to 3.
        Assert.Equal("Victory", _battle.Get<MachResultScreen>("TimeoutScreen").FinalMessage);
        Assert.Equal("40", _battle.Get<MachResultScreen>("TimeoutScreen").GetBelow<ScoreTable>()!.Rows[0].ScoreText.Text);
        Assert.False(_battle.Get<Widget>("LifeBar").ActiveInScene || _battle.Get<Widget>("FireButton").ActiveInScene);
        // Continues to the rewards, and from there to the menus.
        _battle.Host.Scenes.Register(App.MenusScene, _ => { });
        // The button is in the same place on both pages.
        _battle.Pass(20);
        // The result has had 20 seconds to play out, so the button has reached its final place. It
        // is compared exactly with the one on the rewards page.
        var goOn = _battle.Get<MachResultScreen>("TimeoutScreen").GetBelow<MainButton>()!;
        var place = goOn.Placement.GetBounds();
        _battle.Player.Click(goOn);
        _battle.Pass(4);
        var next = _battle.Get<BattleResultsWindow>("BattleRewardWindow").GetBelow<MainButton>()!;
        Assert.Equal(place, next.Placement.GetBounds());
        _battle.Player.Click(next);
        _battle.Pass(2);
        Assert.Equal(App.MenusScene, _battle.Host.Scenes.Current.Name);
    }

    /// <summary>A new level may unlock another mode, but "Again" repeats the former one.</summary>
    [Fact]
    public void AgainIsTheSameOnceMoreAlsoAfterABattleWithoutARoom()
    {
        var play = GameData.Current.OfflineShortBattle;
        _battle.Place(default, isPlayer: true);
        // Only the play's id is known, and no room. The mode to repeat has to be found through
        // that id.
        _battle.Manager.MatchInfo = new MatchInfo { PlayDataId = play.UniqueId };
        _battle.Host.Scenes.Register(App.MenusScene, _ => { });
        Hud.FightAgain();
        Assert.Equal((true, play.Mode.UniqueId), (App.StartsNextBattle, App.LastFight.Mode));
    }

    [Fact]
    public void MouseAndKeysSteerTheTank()
    {
        var player = _battle.Place(default, isPlayer: true);
        // A click on the open field fires, which takes the gun from 3 shells to 2. The wait of a
        // second lets it be ready for the shot with the button.
        _battle.Player.Click(new Vector2(960, 300));
        _battle.Pass(0.2f);
        Assert.Equal(2, player.Shells);
        _battle.Pass(1);
        _battle.Player.Click(_battle.Get<FireButton>("FireButton"));
        _battle.Pass(0.2f);
        Assert.Equal(1, player.Shells);
        // A drag turns the turret and must not count as a click, so the number of shells stays at
        // 1.
        _battle.Player.Drag(new(700, 300), new(300, 0));
        _battle.Pass(0.5f);
        Assert.InRange(player.TurretTransform.Angles.Y, 10, 60);
        Assert.Equal(1, player.Shells);
        // The key is posted without a release, so it stays held for the whole second in which the
        // tank drives forwards.
        _battle.Player.Devices.Post(InputEvent.KeyDown(Key.W));
        _battle.Pass(1);
        Assert.True(player.Object.Position.Z > 2);
        _battle.Player.Devices.Post(InputEvent.MouseDown(new(700, 300), MouseButton.Right));
        _battle.Player.Step();
        Assert.True(player.ScopeActive && _battle.Get<Widget>("ScopeMask").Active);
    }

    [Fact]
    public void TheAimIsWhereTheHandPutsIt()
    {
        var orbit = _battle.Host.Scenes.Current.Add(new GameCamera { Components = { new Camera() } });
        var player = _battle.Place(default, isPlayer: true);
        orbit.SetTarget(player.TurretTransform);
        var (devices, input) = (_battle.Player.Devices, _battle.Host.Scenes.Find<InputController>()!);
        // Grants what the HUD asks for, so that the mouse counts as caught and its relative pushes
        // steer the aim.
        devices.IsMouseCaught = devices.CatchesMouse;
        // The angle depends on the mouse's path, not on its speed.
        Push(100, frames: 1);
        Assert.Equal(10, input.TurretRotation, 0.001f);
        Assert.Equal(10, orbit.Object.Angles.Y, 0.01f);
        // The way back is split into 20 pushes of -5, and must still undo the single push of 100
        // exactly.
        Push(-100, frames: 20);
        Assert.Equal(0, input.TurretRotation, 0.001f);
        // Without the scope, 100 units turn the turret by 10 degrees, which is 0.1 per unit. In
        // the scope 60 units give 1 degree, a sixth of that.
        input.SetScope(2);
        Push(60, frames: 1);
        Assert.Equal(1, input.TurretRotation, 0.001f);
        input.SetScope(0);
        // The hull turns away below the turret. With both keys held, forwards has priority.
        foreach (var key in (ReadOnlySpan<Key>)[Key.D, Key.W, Key.S])
            devices.Post(InputEvent.KeyDown(key));
        _battle.Pass(1);
        Assert.True(player.Object.Angles.Y > 20 && player.Velocity > 2);
        // The hull has turned by more than 20 degrees, yet the turret still points where the mouse
        // left it, at 1 degree.
        Assert.Equal(1, player.TurretTransform.Angles.Y, 0.1f);
        // The gun fires when the button is pressed, and again while it is held.
        devices.Post(InputEvent.MouseDown(default));
        _battle.Pass(0.1f);
        Assert.Equal(2, player.Shells);
        _battle.Pass(1);
        Assert.Equal(1, player.Shells);

        // Spreads one distance evenly over several frames, with one push and one step for each.
        void Push(float way, int frames)
        {
            for (var i = 0; i < frames; i++)
            {
                devices.Post(InputEvent.MousePush(new(way / frames, 0)));
                _battle.Player.Step();
            }
        }
    }

    [Fact]
    public void ThePointerIsFreeWhileThereIsSomethingToClickAt()
    {
        _battle.Place(default, isPlayer: true);
        Hud.ShowGameTime();
        var devices = _battle.Player.Devices;
        // The mouse is caught for aiming, and each case below gives a reason to free it: a held
        // Alt key, the scoreboard, the question about giving up and the final result. All but the
        // last are undone, and the mouse must be caught again.
        Assert.True(IsCaught());
        devices.Post(InputEvent.KeyDown(Key.LeftAlt));
        Assert.False(IsCaught());
        devices.Post(InputEvent.KeyUp(Key.LeftAlt));
        Assert.True(IsCaught());
        _battle.Player.Press(Key.Tab);
        Assert.False(IsCaught());
        _battle.Pass(3);
        // Aims again at once, while the scoreboard still slides away.
        _battle.Player.Press(Key.Tab);
        Assert.True(IsCaught());
        _battle.Pass(1);
        Assert.True(IsCaught());
        Hud.ShowGiveUp();
        Assert.False(IsCaught());
        _battle.Player.Press(Key.Escape);
        _battle.Pass(1);
        Assert.True(IsCaught());
        Hud.ShowTimeOut();
        Assert.False(IsCaught());

        bool IsCaught()
        {
            // Gives the HUD two steps to react to the input before its wish is read.
            _battle.Player.Step(2);
            return devices.CatchesMouse;
        }
    }

    [Fact]
    public void ACardsOwnKeyPlacesItToo()
    {
        var card = GameData.Current.Cards.First(card => card.RequiresPosition);
        // The first slot is empty on purpose: the keys E and F belong to the second and third, and
        // must find their cards all the same.
        _battle.User.BattleDeck = [null, card, card];
        _battle.Place(default, isPlayer: true);
        Hud.SetupBattleDeck(_battle.User.BattleDeck);
        _battle.Pass(1);
        var map = _battle.Hud.Object.GetBelow<PowerUpPlacement>(inactive: true)!;
        // The first key opens the map, and the second confirms the place: either the card's own
        // key once more, or Enter.
        foreach (var (first, second) in new[] { (Key.E, Key.E), (Key.F, Key.Enter) })
        {
            _battle.Player.Press(first);
            _battle.Pass(0.2f);
            Assert.True(map.Active);
            _battle.Player.Press(second);
            _battle.Pass(0.2f);
            Assert.False(map.Active);
        }
        // A card that was played can't be selected again.
        _battle.Player.Press(Key.E);
        _battle.Pass(0.2f);
        Assert.False(map.Active);
    }

    [Fact]
    public void ATargetStaysWhereItWasDraggedUntilTheBattleIsOver()
    {
        var card = GameData.Current.Cards.First(card => card.RequiresPosition);
        _battle.User.BattleDeck = [card, null, null];
        _battle.Place(default, isPlayer: true);
        Hud.SetupBattleDeck(_battle.User.BattleDeck);
        _battle.Pass(1);
        _battle.Host.Get<Devices>().Post(InputEvent.KeyDown(Key.Q));
        // A single step, so that the very first picture with the map is judged, before any later
        // step could correct the target.
        _battle.Player.Step();
        var target = _battle.Get<Widget>("TargetArea");
        Assert.True(target.Position.Length() > 50, "In its first picture, the target isn't ahead of the player");
        _battle.Pass(0.2f);
        var map = _battle.Hud.Object.GetBelow<PowerUpPlacement>(inactive: true)!;
        var area = map.GetBelow<Image>()!.Placement.GetBounds();
        // The player's tank stands at the origin, and the middle of the map is the target's zero
        // point, so a click there brings its position to 0.
        _battle.Player.Click(area.Centre);
        _battle.Pass(2);
        Assert.Equal(0, target.Position.Length(), 1f);
        // The ring is as large as the card's area.
        Assert.Equal(card.AreaRadius, map.GetWorldPosition(new(target.Width / 2)).X, 0.1f);
        // The drag begins beside the area's centre.
        _battle.Player.Drag(area.Centre + new Vector2(200, 0), new(0, -100));
        // The target moves by the distance dragged, from 0 to about -100 in height, and doesn't
        // jump to the pointer: X stays at 0 although the drag began 200 to the right.
        _battle.Pass(2);
        Assert.Equal(0, target.Position.X, 1f);
        Assert.InRange(target.Position.Y, -120, -80);
        // The end of the battle has to close the map even if no place was confirmed.
        Hud.ShowTimeOut();
        Assert.False(map.Active);
    }

    [Fact]
    public void EveryPartOfARoundButtonTakesAPress()
    {
        var player = _battle.Place(default, isPlayer: true);
        var button = _battle.Get<FireButton>("FireButton");
        var bounds = button.Placement.GetBounds();
        // The four points lie 0.3 from the centre both ways, which is 0.3 * 1.41 = 0.42 of the
        // button's size. That is just inside a circle of radius 0.5, so all of them are on the
        // visible button.
        foreach (var part in (ReadOnlySpan<Vector2>)[new(0.2f, 0.8f), new(0.8f, 0.8f), new(0.2f, 0.2f), new(0.8f, 0.2f)])
        {
            // Refilled for each point, so exactly one shell must be gone after each click.
            player.Shells = 3;
            _battle.Player.Click(new Vector2(bounds.X, bounds.Y) + (part * new Vector2(bounds.Width, bounds.Height)));
            _battle.Pass(1);
            Assert.Equal(2, player.Shells);
        }
    }

    [Fact]
    public void AQuietFrameTakesNoMemory()
    {
        _battle.Place(new(0, 0, -3), isPlayer: true);
        // Three friends and four enemies side by side ahead of the player, so that the bars and
        // names are at work in the frames measured.
        for (var i = 0; i < 7; i++)
            _battle.Place(new(-12 + (4 * i), 0, 30 + i), i < 3 ? GameTeam.A : GameTeam.B);
        Hud.ShowGameTime();
        // Lets everything that happens once, such as opening panels and filling labels, be over
        // before the counter is read.
        _battle.Pass(8);
        var before = GC.GetAllocatedBytesForCurrentThread();
        _battle.Player.Step(30);
        // Bytes taken by this thread over 30 steps, divided by 30 as whole numbers. One object
        // created per frame is enough to fail.
        Assert.InRange((GC.GetAllocatedBytesForCurrentThread() - before) / 30, 0, 0);
    }
}
