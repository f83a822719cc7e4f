/*
 * Disturbs the random presses with events that don't come from the controls on the screen.
 * Interfere draws one number and starts at most one event: a change of legion, a wrong clock,
 * another time zone, a cup, a lost response or a visit from another device. TurnClock goes on
 * pressing through Act while the clock is wrong, and a flag keeps a second error from starting
 * meanwhile. CollectAll changes the account on the server without the game, which must then
 * synchronize. FightAgain isn't part of the draw.
 */
using Duskroll.Battle.Entry.Windows;
using Duskroll.Events.Tower;
using Duskroll.LocalServer.Accounts;
using Duskroll.LocalServer.Accounts.Routes;
using Duskroll.Players;
using Duskroll.Social.Legions;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Benchmark.Presses;

// Events that can happen at any time, whatever the player is doing.
internal sealed partial class Presser
{
    /// <summary>Errors of the system clock, in hours.</summary>
    private static readonly int[] _clockErrors = [1, 24, 9 * 24, 400 * 24];

    private void Interfere()
    {
        // Numbers from 36 up do nothing, so at least 94% of calls have no effect. A case whose
        // condition fails passes the number on to the next: 12 outside the menus matches none.
        switch (_random.Next(600))
        {
            case < 4:
                ChangeLegion();
                break;
            case < 7:
                TurnClock();
                break;
            case < 10:
                Travel();
                break;
            case < 16 when IsInMenus:
                TryCup();
                break;
            case < 30 when IsInMenus && _game.IsConnected:
                Count("lost responses");
                Do("lose the next response");
                _game.LoseNextAnswer();
                break;
            case < 36 when IsInMenus && App.IsMetagameConnected:
                Count("visits from another device");
                Do("collect everything on another device");
                _game.Kept(CollectAll);
                // The game hasn't seen what was collected on the server, so without this both
                // sides would differ.
                App.ResyncServer();
                break;
        }
    }

    /// <summary>Starts the next battle before the one that the player has left is over.</summary>
    private void FightAgain()
    {
        // Waits only for the menus, not for the end of the old battle, so that both can overlap.
        PassUntil(() => IsInMenus, 60, "The menus don't come after a battle that was left");
        if (Host.IsQuitting)
            return;
        Do("go into the next battle at once");
        App.ScreenManager!.StartBattle.NextBattle(takesAdvice: false);
    }

    /// <summary>Leaves the player's legion, or joins another.</summary>
    private void ChangeLegion()
    {
        if (App.UserProfile is not { } player || !App.IsMetagameConnected)
            return;
        Count("changes of legions");
        if (player.HasClan)
        {
            Do("leave the legion");
            // The legion is read again only after the server has answered; earlier, the game would
            // still get the old one.
            App.LeaveClan(player.ClanId).Then(static _ => App.UpdatePlayerClan());
            return;
        }
        Do("ask a legion to join");
        App.GetSuggestedClans(0, 10).Then(found =>
        {
            // The answer may be missing or empty; then nothing is joined.
            if (found?.clans is { Count: > 0 } legions)
                App.ApplyForMembership(legions[_random.Next(legions.Count)].publicId).Then(static _ => App.UpdatePlayerClan());
        });
    }

    /// <summary>Sets the system clock wrong, and corrects it some presses later.</summary>
    private void TurnClock()
    {
        if (_isClockWrong)
            return;
        // Set before the presses below, so that a nested call returns at once and two errors never
        // add up.
        _isClockWrong = true;
        // Goes forward or back with equal chance, for example by 9 * 24 = 216 hours, which is nine
        // days.
        var by = TimeSpan.FromHours(_clockErrors[_random.Next(_clockErrors.Length)] * (_random.Next(2) == 0 ? 1 : -1));
        Count("wrong clocks");
        Do($"set the clock by {by.TotalHours} hours");
        _game.Time.Offset += by;
        // Draws 0 to 19 and counts down through zero, so 1 to 20 presses follow unless the game
        // quits.
        for (var presses = _random.Next(20); presses >= 0 && !Host.IsQuitting; presses--)
            Act();
        Do("set the clock right");
        // Takes back the same amount instead of setting zero, so an offset from before is kept.
        _game.Time.Offset -= by;
        _isClockWrong = false;
    }

    /// <summary>Changes the time zone, as by daylight saving time or a journey.</summary>
    private void Travel()
    {
        // Two times in three the zone moves by one hour, otherwise by -11 to 11. The sum is then
        // limited: from 10, a move of 9 gives 19, which becomes 14.
        var hours = _game.Time.Zone.BaseUtcOffset.Hours + (_random.Next(3) > 0 ? _random.Next(2) == 0 ? 1 : -1 : _random.Next(-11, 12));
        Do($"be {hours = Math.Clamp(hours, -11, 14)} hours ahead of Greenwich");
        _game.Time.Zone = TimeZoneInfo.CreateCustomTimeZone("His", TimeSpan.FromHours(hours), "His", "His");
    }

    /// <summary>Joins a tournament and plays in it, or claims its rewards.</summary>
    private void TryCup()
    {
        Do("go to the cups");
        App.ScreenManager!.OpenTournaments();
        // Takes up to two steps and searches for the button again each time, since the first click
        // may change the panel.
        for (var presses = 0; presses < 2; presses++)
        {
            Pass(1);
            if (FindControls().Find(static control => control is MainButton && control.GetAbove<TournamentPanel>() != null) is not { } next)
                return;
            Count("steps of cups");
            Click(next);
        }
    }

    /// <summary>Collects whatever is ready, as the same player would on another device.</summary>
    private static void CollectAll(Player player)
    {
        // The lists are read completely before the first step runs, so steps may change them. What
        // only becomes ready through a step isn't collected.
        List<Action> steps =
        [
            () => player.CheckIn.CollectToday(),
            () => player.LuckyDraw.DrawOnce("free"),
            () => player.Christmas.CollectBigReward(),
            () => player.Tower.Leave(FortuneTowerManager.FortuneTower_Claim),
            () => player.Savings.OpenPack(),
            () => player.ClaimClanMission(),
            () => player.ClaimClanWar(),
            .. player.LuckyDraw.OpenGifts.Select(gift => (Action)(() => player.LuckyDraw.CollectGift(gift.Key))),
            .. player.OpenLevelGifts.Select(gift => (Action)(() => CareerRoutes.ClaimNewPlayerScoreActivity(player, gift.Key))),
            .. player.OpenRechargeGifts.Select(gift => (Action)(() => player.ClaimRechargeReward(gift.Key))),
            .. player.Missions.missions!.Values.Select(mission => (Action)(() => player.ClaimMission(mission.missionId))),
            .. player.Letters.Select(letter => (Action)(() => MailRoutes.ReceiveEmailReward(player, letter.emailId))),
            .. player.Data.Tournaments.Select(cup => (Action)(() => player.Cups.Collect(cup.UniqueId))),
            .. player.CrateSlots.Select((_, slot) => (Action)(() => player.OpenSlot(slot, forGold: false))),
            .. player.Orders.Select(order => (Action)(() => player.Claim(order.id))),
        ];
        foreach (var step in steps.ToList())
        {
            try
            {
                // Each step has its own try, so a refusal skips only that step. Other exceptions
                // end the collecting.
                step();
            }
            catch (Refusal)
            {
                // Nothing to collect.
            }
        }
    }
}
