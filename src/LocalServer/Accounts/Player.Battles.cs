using System.Globalization;
using Duskroll.Battle.Net;
using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts;

// What battles bring. The game has credited the same at once.
public sealed partial class Player
{
    private const int BattlesRemembered = 20;

    private float BattleMultiplier => HasVip ? VipLevel.BattleRewardMultiplier : 1;

    /// Pays for a battle and counts it; one that isn't paid is only counted. His league is the one in which he fought it.
    public void Credit(BattleResult battle, bool isPaid)
    {
        var league = League;
        var score = isPaid ? battle.score + (battle.scorePacks * league.RewardDropScore) : 0;
        if (isPaid)
        {
            var pay = BattlePay.Of(league, battle.win, BattleMultiplier, Data.Balance.GlobalTechPointsRewardMultiplier);
            User.softCurrency += pay.SoftCurrency + BattlePay.OfPickups(league, battle.softPacks, BattleMultiplier);
            User.hardCurrency += battle.hardPacks * league.RewardDropHard;
            User.techTreePoints += pay.GlobalTechPoints;
            if (Tanks.Find(tank => tank.tankId == User.activeTankId) is { } tank)
                tank.techTreePoints += pay.TechPoints;
            AddEnergy(battle.gasPacks * league.RewardDropGas);
            Account.ScoreToDouble = score;
        }
        User.leagueScore = (LeagueScore + score).ToString(CultureInfo.InvariantCulture);
        User.totalWins += battle.win ? 1 : 0;
        User.totalLoses += battle.win ? 0 : 1;
        User.totalKills += battle.kills;
        User.totalDeaths += battle.deaths;
        User.shotsFired += battle.shotsFired;
        User.shotsOnTarget += battle.shotsOnTarget;
        User.distanceDriven += battle.distanceDriven;
        AddBattle();
        AddScore(score);
    }

    /// Puts a battle into his history.
    public void Remember(UserBattleHistory.Battle battle)
    {
        Account.Battles.Insert(0, battle);
        if (Account.Battles.Count > BattlesRemembered)
            Account.Battles.RemoveAt(BattlesRemembered);
    }
}
