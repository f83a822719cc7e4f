using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Career.Windows;

/// <summary>All ranks on a line, with the progress to the next one and what they unlock.</summary>
public sealed partial class RankListWindow : CareerWindow
{
    private RankData? _own;
    private RankData? _chosen;

    protected override Page Own => Page.Ranks;

    protected override string Title => Texts.Ranks;

    public static void Open()
    {
        if (App.ScreenManager is { } menus)
            menus.ShowScreen(menus.Take<RankListWindow>().Screen);
    }

    public override void Show()
    {
        _chosen = null;
        base.Show();
    }

    protected override void Refresh(LocalProfile profile)
    {
        base.Refresh(profile);
        var (own, next, score) = (profile.Rank, App.Ranks.GetNext(profile.Rank), profile.Stats.Score);
        var shown = _chosen ?? next ?? own;
        // A player who looks at his own rank sees the way to the next one.
        var goal = shown == own ? next : shown;
        (_score.Text, _goal.Text, _meter.Active) = ($"{score:N0}", goal == null ? "" : $"{goal.ScoreNeeded:N0}", goal != null);
        _meter.Value = (float)score / Math.Max(1, goal?.ScoreNeeded ?? 1);
        ShowRank(profile, shown);
        _ranks.Reached = App.Ranks.IndexOf(own) + 1 + PartOfWay(score, own, next);
        if (own != _own)
        {
            _own = own;
            _ranks.Steps = [.. App.Ranks.Select(rank => MakeStep(rank, own, next))];
            _ranks.GoToNext();
        }
        foreach (var (step, rank) in _ranks.Steps.Zip(App.Ranks))
            step.Below.IsChosen = rank == shown;
    }

    /// <summary>Progress from the player's rank to the next one, 0 without one.</summary>
    private static float PartOfWay(int score, RankData own, RankData? next) =>
        next == null ? 0 : Maths.Clamp01((float)(score - own.ScoreNeeded) / (next.ScoreNeeded - own.ScoreNeeded));

    /// <summary>Items that a rank unlocks, in the order tanks, cards, patterns, others.</summary>
    private static List<RankData.IUnlockable> FindUnlocked(RankData rank) =>
    [
        .. App.AllRankUnlockablesDatas.Where(item => item.UnlockedRank == rank)
            .OrderBy(static item => item switch { TankData => 0, PowerUpCardData => 1, TankPatternData => 2, _ => 3 }),
    ];

    /// <summary>Returns what the rank's tile shows: the first item that the rank unlocks and the number of others, or its gold. All tanks
    /// of a rank have the same tier and count as one item.</summary>
    private static Reward Describe(RankData rank)
    {
        var unlocked = FindUnlocked(rank);
        if (unlocked.FirstOrDefault() is not IThumbnail { Thumbnail: { } picture } first)
            return new(Icons.Get("gold"), $"+{rank.HardCurrencyReward}");
        var title = first is TankData tank ? Texts.Tier.GetLocalized($"{tank.Tier}") : ((ITitled)first).Title;
        var others = unlocked.Count - Math.Max(1, unlocked.Count(static item => item is TankData));
        return new(picture, "", others == 0 ? title : $"{title} +{others}");
    }

    private void Choose(RankData rank)
    {
        _chosen = rank;
        Refresh();
    }
}
