/*
 * Drives the score window through the overlay's calls and the Tab key, then reads its rows and
 * whether it is open. A score refers to a tank by its id, which is the order in which the test
 * placed the tanks, starting at 0. The eight rows are split into the own team's four and the
 * enemy's four, with dashes in the unused ones; without teams they form a single list. Time passes
 * only when a test steps the battle, so the delays are checked exactly.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.View.Hud.Scores;
using Duskroll.Data;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;

namespace Duskroll.Tests.Battle.Hud;

public sealed class ScoresWindowTests
{
    [Fact]
    public void RowsTellTheOwnTeamFirstInTheOrderOfTheScores()
    {
        using var battle = new SeenBattle();
        var player = battle.Place(default, isPlayer: true);
        // The clan holds a closing tag to show that markup typed by a player appears as plain text
        // and doesn't end the label's own colour.
        battle.Place(new(10, 0, 0), name: "Mara Voss", clan: "</color>Owls");
        var killer = battle.Place(new(20, 0, 0), GameTeam.B, name: "Vex", clan: "Crows");
        player.WhoKilledMe = killer.UserId;
        var scores = battle.Get<ScoresWindow>("ScoresWindow");
        battle.Hud.ToggleBattleStatus();
        // The arguments are id, kills, deaths and score. No tank has the id 9, so that entry gets
        // no row.
        battle.Hud.UpdateScores([new(1, 2, 0, 80), new(2, 1, 1, 40), new(0, 0, 3, 5), new(9, 9, 9, 9)]);
        Assert.Equal(
            ["Mara\u00A0Voss\u00A0[</color>Owls]", "Ada\u00A0", "-", "-", "Vex\u00A0[Crows]", "-", "-", "-"],
            scores.StatusItems.Select(r => r.NameText.ShownText));
        Assert.Equal(["1", "2", "-", "-", "1", "-", "-", "-"], scores.StatusItems.Select(r => r.RankText.Text));
        Assert.Equal(
            ("80", "2", "0"),
            (scores.StatusItems[0].ScoreText.Text, scores.StatusItems[0].KillsText.Text, scores.StatusItems[0].DeathsText.Text));
        // Row 1 is the player's own, and row 4 belongs to the one who killed him.
        Assert.Equal([false, true, false, false, true, false, false, false], scores.StatusItems.Select(r => r.IsHighlighted));
        Assert.True(scores.StatusItems[4].Revenge.Active);
        // The first scores have nothing to be compared with, so no row shows a change of rank.
        Assert.DoesNotContain(scores.StatusItems, r => r.ArrowImage.Active);

        killer.Energy = 0;
        // Ada goes from 5 to 120 points and passes Mara. Her arrow is flipped with a scale of -1,
        // while Mara's, who fell to second, keeps 1.
        battle.Hud.UpdateScores([new(0, 3, 3, 120), new(1, 2, 0, 80), new(2, 1, 2, 40)]);
        Assert.Equal((-1, 1), (scores.StatusItems[0].ArrowImage.Object.LocalScale.Y, scores.StatusItems[1].ArrowImage.Object.LocalScale.Y));
        // A tank without energy has its score at half opacity.
        Assert.Equal(0.5f, scores.StatusItems[4].ScoreText.Color.A);
        // The label fades its markup, too.
        Assert.Contains($"<color=#{Look.Gold.ToHex()}>[Crows]", scores.StatusItems[4].NameText.Text);
        // The arrows are gone after three seconds, at the next update.
        battle.Pass(3.1f);
        battle.Hud.UpdateScores([new(0, 3, 3, 120), new(1, 2, 0, 80), new(2, 1, 2, 40)]);
        Assert.False(scores.StatusItems[0].ArrowImage.Active);
        // The final scores don't show changes of rank any more.
        battle.Hud.UpdateScores([new(1, 2, 0, 180), new(0, 3, 3, 120), new(2, 1, 2, 40)]);
        Assert.True(scores.StatusItems[0].ArrowImage.Active);
        scores.TimedOut = true;
        Assert.False(scores.StatusItems[0].ArrowImage.Active || scores.StatusItems[4].Revenge.Active);
        // Vex still has no energy, but the final scores are shown at full opacity.
        Assert.Equal(1, scores.StatusItems[4].ScoreText.Color.A);
    }

    /// <summary>The rows of the respawn panel are short.</summary>
    [Fact]
    public void ALongLegionNameDoesNotShrinkThePlayersName()
    {
        using var battle = new SeenBattle();
        battle.Place(default, isPlayer: true);
        battle.Place(new(10, 0, 0), GameTeam.B, name: "Vex", clan: "Crows");
        battle.Place(new(20, 0, 0), GameTeam.B, name: "Tofte the Tall", clan: "Iron Hedgehogs");
        // The scores are equal, so the enemies keep the order in which they are passed.
        battle.Hud.UpdateScores([new(0, 0, 0, 0), new(1, 0, 0, 0), new(2, 0, 0, 0)]);
        battle.Hud.ShowRespawnWindow(10);
        // The short clan fits next to the name. The long one is left out completely, so that both
        // names keep a shrinkage of 1.
        Assert.Equal(
            [("Vex\u00A0[Crows]", 1), ("Tofte\u00A0the\u00A0Tall\u00A0", 1)],
            battle.Get<ScoresWindow>("ScoresWindow").StatusItems.Skip(ScoreTable.NumTeamPlayers).Take(2)
                .Select(r => (r.NameText.ShownText, r.NameText.Shrinkage)));
    }

    /// <summary>Right after a reconnect, the player's own tank isn't known as such yet.</summary>
    [Fact]
    public void WhoComesBackFindsHimselfInTheList()
    {
        using var battle = new SeenBattle();
        var player = battle.Place(default, isPlayer: true);
        battle.Place(new(10, 0, 0), GameTeam.B);
        player.OfflineLocalPlayer = false;
        battle.Hud.ToggleBattleStatus();
        battle.Hud.UpdateScores([new(0, 0, 0, 0), new(1, 0, 0, 0)]);
        player.OfflineLocalPlayer = true;
        // The scores are the same as before, so the highlight must be renewed even when no number
        // has changed.
        battle.Hud.UpdateScores([new(0, 0, 0, 0), new(1, 0, 0, 0)]);
        Assert.True(battle.Get<ScoresWindow>("ScoresWindow").StatusItems[0].IsHighlighted);
    }

    [Fact]
    public void WithoutTeamsAllFollowOneAnother()
    {
        using var battle = new SeenBattle(GameMode.FreeForAll);
        battle.Place(default, isPlayer: true);
        for (var i = 1; i < 5; i++)
            battle.Place(new(10 * i, 0, 0), GameTeam.None);
        battle.Hud.ToggleBattleStatus();
        // All scores are zero and the ids are out of order. The ranks run on to 5, past the fourth
        // row where the second team would begin.
        battle.Hud.UpdateScores([.. new short[] { 3, 1, 0, 4, 2 }.Select(id => new PlayerScore(id, 0, 0, 0))]);
        Assert.Equal(
            ["1", "2", "3", "4", "5", "-", "-", "-"], battle.Get<ScoresWindow>("ScoresWindow").StatusItems.Select(r => r.RankText.Text));
    }

    [Fact]
    public void ItStaysForTwoSecondsHoweverSoonItIsClosed()
    {
        using var battle = new SeenBattle();
        battle.Place(default, isPlayer: true);
        battle.Hud.ShowGameTime();
        // With the key, the window can be closed at once.
        battle.Player.Press(Key.Tab);
        battle.Pass(0.4f);
        battle.Player.Press(Key.Tab);
        battle.Pass(0.4f);
        Assert.False(battle.Get<ScoresWindow>("ScoresWindow").IsOpen);
        // Opened and closed in the same moment, the window is still there after 1.9 seconds and
        // gone after 2.4.
        battle.Hud.ToggleBattleStatus();
        battle.Hud.ToggleBattleStatus();
        battle.Pass(1.9f);
        Assert.True(battle.Get<ScoresWindow>("ScoresWindow").IsOpen);
        battle.Pass(0.5f);
        Assert.False(battle.Get<ScoresWindow>("ScoresWindow").IsOpen);
    }

    /// <summary>The window covers the sight, so it closes when a key that was held is released. After a short press it stays.</summary>
    [Theory]
    [InlineData(1, "", false)]
    [InlineData(0.1f, "", true)]
    [InlineData(1, "dies", true)]
    [InlineData(0.1f, "leaves the window", false)]
    public void HeldItClosesWithTheKey(float heldFor, string meanwhile, bool stays)
    {
        using var battle = new SeenBattle();
        var player = battle.Place(default, isPlayer: true);
        battle.Hud.ShowGameTime();
        var scores = battle.Get<ScoresWindow>("ScoresWindow");
        // Key down and key up are posted separately, so that the key stays held for the given
        // time.
        battle.Player.Devices.Post(InputEvent.KeyDown(Key.Tab));
        battle.Pass(heldFor);
        // While the key is held, the window must be neither closed nor about to close.
        Assert.True(scores is { IsOpen: true, IsClosing: false });
        // Death during the hold brings up the respawn panel, which needs the scores, so the
        // release doesn't close them.
        if (meanwhile == "dies")
        {
            player.ServerRegisterUserKilled(null);
            battle.Hud.ShowRespawnWindow(10);
        }
        // The focus is lost before the key is released. Even after a short press of 0.1 seconds
        // the window then closes.
        battle.Host.SetFocused(meanwhile != "leaves the window");
        battle.Player.Devices.Post(InputEvent.KeyUp(Key.Tab));
        battle.Pass(1);
        Assert.Equal(stays, scores.IsOpen);
        battle.Host.SetFocused(true);
        // A window that had closed is opened by this press, and one that had stayed is closed by
        // it.
        battle.Player.Press(Key.Tab);
        battle.Pass(1);
        // The next press closes the window, unless the player is waiting for the respawn.
        Assert.Equal(!stays || meanwhile == "dies", scores.IsOpen);
    }
}
