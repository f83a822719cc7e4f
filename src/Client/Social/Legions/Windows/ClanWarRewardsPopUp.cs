/*
 * Shows the tier that the legion's score has reached, the next one and the progress between them.
 * Open fills the window through Init before appending it, so it never appears with old values.
 * Init shows the chests of the reached tier at once without a bonus, and again when LegionRank
 * answers with the multiple.
 */
using Duskroll.Crates;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Social.Legions.Windows;

/// <summary>The war's reward for the current score, and the score for the next one.</summary>
public sealed class ClanWarRewardsPopUp : Window
{
    private readonly Label _currentWarTitle = new(Look.Heading) { Wraps = false };
    private readonly Label _nextWarTitle = new(Look.Note) { Align = Anchor.Right, Wraps = false };
    private readonly Label _currentWarKills = new(Look.Strong with { Size = 22 }) { Wraps = false };
    private readonly Label _nextWarKills = new(Look.Strong with { Size = 22, Color = Look.Muted }) { Align = Anchor.Right, Wraps = false };
    private readonly Meter _progressBar = new() { Height = 16 };
    private readonly ClanWarChestDetails _smallChest = new() { Size = new(270, 300) };
    private readonly ClanWarChestDetails _bigChest = new(isBig: true) { Size = new(320, 340) };

    public static void Open()
    {
        // Without a screen manager or a war nothing opens.
        if (App.ScreenManager is not { } menus || App.ClanWar is not { } war)
            return;
        var window = menus.Take<ClanWarRewardsPopUp>();
        window.Init(war.ClanModifiedScore);
        menus.AppendWindow(window);
    }

    public void Init(long nKills)
    {
        // Next gives null when no further tier exists; the labels on the right are then blank and
        // the bar is full.
        var (current, next) = (WarTiers.Reached(nKills), WarTiers.Next(nKills));
        (_currentWarTitle.Text, _currentWarKills.Text) =
            (Texts.WarLevel.GetLocalized($"{current.level}"), Texts.KillsOf.GetLocalized($"{nKills:N0}"));
        (_nextWarTitle.Text, _nextWarKills.Text) = next is { } told
            ? (Texts.WarLevel.GetLocalized($"{told.level}"), Texts.KillsOf.GetLocalized($"{told.minScore:N0}"))
            : ("", "");
        // Progress counts from the reached tier, not from zero: with tiers at 1000 and 3000, a
        // score of 1500 gives 0.25. Equal scores are caught first, as they would divide by zero.
        _progressBar.Value = next is not { } goal || goal.minScore == current.minScore
            ? 1
            : (float)(nKills - current.minScore) / (goal.minScore - current.minScore);
        // Must precede the question for the rank, or an immediate answer would be overwritten with
        // 0.
        Show(0);
        LegionRank.Ask(App.ClanWar?.clanId ?? default, (_, multiple) => Show(multiple));

        void Show(float multiple)
        {
            _bigChest.Setup(App.Chests.Get(current.bigChestId), current.level, multiple);
            _smallChest.Setup(App.Chests.Get(current.smallChestId), current.level, multiple);
        }
    }

    protected override void Build() => Children =
    [
        new WindowFrame(this, Texts.WarRewards,
            MakeLine(_currentWarTitle, _nextWarTitle), _progressBar, MakeLine(_currentWarKills, _nextWarKills),
            new HorizontalLayout
            {
                Height = 350, Spacing = 50, Align = Anchor.Bottom, Stretch = false, Children = [_smallChest, _bigChest],
            },
            new Label(Texts.WhichCrates, Look.Note) { Align = Anchor.Centre }),
    ];

    /// <summary>
    /// Both labels grow equally, so each gets half of the line.
    /// </summary>
    private static HorizontalLayout MakeLine(Label left, Label right)
    {
        (left.Grow, right.Grow) = (1, 1);
        return new() { Height = 38, Children = [left, right] };
    }
}
