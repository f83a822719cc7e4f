/*
 * Shows the player's way through the ranks: the next rank with its score and reward on top, and a
 * ladder of all ranks below. Refresh updates the upper part and the reached position each time,
 * but rebuilds the ladder's steps only when the rank has changed. MakeStep turns a rank into a
 * step, and FindUnlocked picks the reward pictured on it.
 */
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Events.Windows;

/// All ranks along one line: how far the next one is, and what each of them opens.
public sealed class RankListWindow : ProfileWindow
{
    private readonly Image _badge = new() { Anchor = Anchor.Fill, Margins = new(14), StopsPointer = false };
    private readonly Label _caption = new(Look.Caption with { Color = Look.AmberLight, Size = 24 }) { Anchor = Anchor.TopLeft, Position = new(258, -232), Size = new(500, 32), Wraps = false };
    private readonly Label _title = new(Look.Title with { Size = 84, Weight = 900, Spacing = 0 }) { Anchor = Anchor.TopLeft, Position = new(256, -262), Size = new(1300, 104), Wraps = false };
    private readonly Label _score = new(Look.Value with { Size = 42, Weight = 800 }) { Anchor = Anchor.TopLeft, Position = new(80, -408), Size = new(500, 52), Wraps = false };
    private readonly Label _goal = new(Look.Value with { Color = Look.Muted }) { Anchor = Anchor.TopLeft, Position = new(520, -416), Size = new(300, 42), Align = Anchor.Right, Wraps = false };
    private readonly Meter _meter = new() { Anchor = Anchor.TopLeft, Position = new(80, -470), Size = new(740, 20) };
    private readonly Label _gain = new(Look.Strong) { Anchor = Anchor.TopLeft, Position = new(80, -502), Size = new(740, 40), Wraps = false };
    private readonly Ui.Widgets.Ladder _ranks = new() { Anchor = Anchor.BottomEdge, Margins = new(0, 0, 0, 60), Height = 420 };
    /// <summary>
    /// The rank for which the ladder was last built; null until the first refresh, so that one
    /// builds it.
    /// </summary>
    private RankData? _shown;

    /// In its own screen it takes the place of the one before.
    public UIScreen Screen => field ??= new SceneObject("Ranks").Add(new UIScreen { Windows = { this } });

    public static void Open()
    {
        if (App.ScreenManager is { } menus)
            menus.ShowScreen(menus.Take<RankListWindow>().Screen);
    }

    protected override void Build() => Children =
    [
        new ScreenFrame(this, Texts.Ranks, Purse.Gold),
        new Panel { Anchor = Anchor.TopLeft, Position = new(80, -232), Size = new(150), Children = [_badge] },
        _caption, _title, _score, _goal, _meter, _gain, _ranks,
    ];

    protected override void Refresh(LocalProfile profile)
    {
        var (own, next, score) = (profile.Rank, App.Ranks.GetNext(profile.Rank), profile.Stats.Score);
        // At the highest rank there is no next one, so the title and badge fall back to the
        // player's own rank.
        var aim = next ?? own;
        (_caption.Text, _title.Text, _badge.Picture) = (next == null ? Texts.HighestRank : Texts.NextRank, aim.Title, aim.Sprite);
        (_score.Text, _goal.Text) = ($"{score:N0}", next == null ? "" : $"{next.ScoreNeeded:N0}");
        // Share of the way from the own rank to the next. With ranks at 1000 and 3000 points, a
        // score of 1500 gives 500 / 2000 = 0.25. The lower limit of 1 prevents a division by zero
        // if both need the same score.
        var part = next == null ? 0 : Maths.Clamp01((float)(score - own.ScoreNeeded) / Math.Max(1, next.ScoreNeeded - own.ScoreNeeded));
        // The meter is full at the highest rank, while part stays 0 there so that the ladder does
        // not run past its last step.
        _meter.Value = next == null ? 1 : part;
        _gain.Text = next == null ? "" : Texts.RankBrings.GetLocalized($"{next.HardCurrencyReward}");
        // Counts steps including the own one: the third rank (index 2) with a quarter of the way
        // done gives 2 + 1 + 0.25 = 3.25.
        _ranks.Reached = App.Ranks.IndexOf(own) + 1 + part;
        if (own == _shown)
            return;
        _shown = own;
        _ranks.Steps = [.. App.Ranks.Select(rank => MakeStep(rank, own, next))];
        _ranks.GoToNext();
    }

    /// <summary>
    /// The own rank gets a larger mark on another plate, and higher ranks are dimmed. Their tiles
    /// are taken up to the own rank, then next, then coming; at the highest rank next is null and
    /// all are taken.
    /// </summary>
    private static Ui.Widgets.Ladder.Step MakeStep(RankData rank, RankData own, RankData? next)
    {
        var mark = new Panel(rank == own ? Look.ChosenPlate : Look.Icon.Panel)
        {
            Size = new(rank == own ? 116 : 92), Children = [new Image(rank.Sprite) { Anchor = Anchor.Fill, Margins = new(8), StopsPointer = false, Alpha = rank > own ? 0.7f : 1 }],
        };
        var tile = new RewardTile(FindUnlocked(rank)) { Size = new(212, 190), State = rank <= own ? RewardTile.Stage.Taken : rank == next ? RewardTile.Stage.Next : RewardTile.Stage.Coming };
        return new(mark, rank.Title, rank == own ? Texts.You : $"{rank.ScoreNeeded:N0}", tile);
    }

    /// The tanks that a rank opens, else its paint, else its gold.
    private static Reward FindUnlocked(RankData rank)
    {
        // A tank without a thumbnail does not match, so the search goes on with the patterns and
        // ends at the gold. If a rank opens several tanks, only the first is shown.
        if (GameData.Current.Tanks.FirstOrDefault(tank => tank.UnlockedRank == rank) is { Thumbnail: { } picture } tank)
            return new(picture, "", tank.Title);
        if (App.UserProfileData.TankPatterns.FirstOrDefault(pattern => pattern.UnlockedRank == rank) is { Thumbnail: { } paint } pattern)
            return new(paint, "", pattern.Title);
        return new(Icons.Get("gold"), $"+{rank.HardCurrencyReward}");
    }
}
