using Duskroll.Battle.Net;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Ui;
using Duskroll.Ui.Behaviours;

namespace Duskroll.Battle.Entry;

/// Closes a battle: what the player did, and what it brought.
public sealed partial class BattleResultsWindow : Window
{
    private EndGameReward _reward = new();
    private BattleStats? _stats;

    /// The player has seen enough.
    public Action? Continue { get; set; }

    /// The local player's row in the final scoreboard, 0 for the top one.
    public int RankIndex { get; set; }

    public void Init(BattleStats stats) => _stats = stats;

    /// All values are those that the league and its VIPs get.
    public void SetReward(EndGameReward reward) => _reward = reward;

    /// The battle brought a new level.
    public void LeveledUp() => _levelUp.Active = true;

    public void RankedUp() => _rankUp.Active = true;

    /// Brings it in and lets its numbers count up.
    public override void Show()
    {
        base.Show();
        var stats = _stats ?? new BattleStats();
        Count(_score, stats.Score);
        Count(_kills, stats.Kills);
        Count(_deaths, stats.Deaths);
        Count(_damage, stats.DamageInflicted);
        _accuracy.Text = $"{stats.Accuracy * 100:F0}%";
        _distance.Text = $"{stats.DistanceDriven:N0} m";
        var hasVip = App.UserProfile is { HasVip: true };
        Count(_silver, hasVip ? _reward.SoftCurrencyPremium + _reward.SoftPacksPremium : _reward.SoftCurrency + _reward.SoftPacks);
        Count(_techPoints, hasVip ? _reward.LocalTechPointsPremium : _reward.LocalTechPoints);
        Count(_gold, _reward.HardCurrency + _reward.HardPacks);
        _premium.Active = !hasVip && _reward.SoftCurrencyPremium > 0;
        _premiumSilver.Text = $"{_reward.SoftCurrencyPremium + _reward.SoftPacksPremium:N0}";
        _gold.Object.Parent!.Active = _reward.HardCurrency + _reward.HardPacks > 0;
    }

    private static void Count(Label label, int end)
    {
        var counter = label.Get<NumberCounter>() ?? label.Object.Add(new NumberCounter { Time = 0.8f, Delay = 0.25f });
        counter.StartCounting(0, end);
    }
}
