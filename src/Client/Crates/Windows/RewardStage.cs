/*
 * Lays a dark, clickable backdrop with a title and description around a widget of rewards and lets
 * its cells pop in one by one. The owner fills the rewards first and then calls ComeOneByOne,
 * which makes the cells transparent and sets _isNew. The first OnFrame after that starts Come,
 * which starts one Pop per cell.
 */
using System.Collections;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Crates.Windows;

/// <summary>Dark background with rays, on which rewards appear one after the other. Scales them to fit.</summary>
public sealed class RewardStage : Widget, IPointerClick
{
    private const float Pause = 0.07f;
    private const float PopTime = 0.22f;

    private static readonly TextStyle _headline =
        Look.Title with { Size = 72, Weight = 900, Spacing = 6, Color = Look.Gold, Align = TextAlign.Centre, Shadow = new(0, 4) };

    private readonly Label _title = new(_headline) { Anchor = Anchor.Top, Position = new(0, -60), Wraps = false };
    private readonly Label _description = new(Look.Note with { Align = TextAlign.Centre })
    {
        Anchor = Anchor.Top, Position = new(0, -158), Size = new(1300, 70),
    };

    private readonly Widget _rewards;
    private bool _isNew;
    private bool _startsWithBest;

    public RewardStage(Widget rewards)
    {
        // The margins keep the rewards clear of the title and description above and leave room for
        // a button below.
        _rewards = rewards;
        (rewards.Anchor, rewards.Margins) = (Anchor.Fill, new(120, 250, 120, 230));
        (Anchor, StopsPointer) = (Anchor.Fill, true);
        Children =
        [
            new Panel(new PanelStyle(Look.Night.Fade(0.92f))) { Anchor = Anchor.Fill, Margins = new(-400), StopsPointer = false },
            new Rays { Position = new(0, 40), Size = new(4000) },
            _title, _description, rewards,
        ];
    }

    public Action? Clicked { get; init; }

    public string Title
    {
        set => _title.Text = value;
    }

    public string Description
    {
        set => _description.Text = value;
    }

    /// <summary>
    /// Evaluated anew on each use, so it follows the cells that are active at that moment.
    /// </summary>
    private IEnumerable<Placement> Cells =>
        _rewards.Object.Children.Where(cell => cell.Active).Select(cell => cell.Get<Widget>()!.Placement);

    /// <summary>Animates the rewards. The best one comes last: that is the last one, or the first with
    /// <paramref name="startsWithBest"/>.</summary>
    public void ComeOneByOne(bool startsWithBest = false)
    {
        _startsWithBest = startsWithBest;
        foreach (var cell in Cells)
            cell.Alpha = 0;
        _isNew = true;
    }

    public void OnPointerClick(PointerEvent pointer) => Clicked?.Invoke();

    /// <summary>Starts when the window becomes visible, which may be long after it was filled.</summary>
    protected override void OnFrame()
    {
        if (!_isNew)
            return;
        // Cleared before the routine starts, so that one call of ComeOneByOne gives one animation
        // and not one per frame.
        _isNew = false;
        StartRoutine(Come());
    }

    private IEnumerator Come()
    {
        App.GarageAudio?.PlayRewardSound();
        // Copied to a list, because the loop waits between cells and the children may change
        // meanwhile.
        var cells = Cells.ToList();
        // With the best one first, A, B, C come as B, C, A; they keep their places and only the
        // timing changes.
        foreach (var cell in _startsWithBest ? [.. cells.Skip(1), .. cells.Take(1)] : cells)
        {
            // Not waited for: a pop takes 0.22 seconds and the next one starts after 0.07, so they
            // overlap.
            StartRoutine(Pop(cell));
            yield return Wait.Seconds(Pause);
        }
    }

    private IEnumerator Pop(Placement cell)
    {
        for (var passed = 0f; passed < PopTime; passed += Clock.UnscaledDelta)
        {
            // The cell is opaque after a third of the time, while the zoom falls from 1.5 to 1 and
            // is 1.125 halfway.
            var part = passed / PopTime;
            (cell.Alpha, cell.Zoom) = (Maths.Clamp01(part * 3), 1 + (0.5f * (1 - part) * (1 - part)));
            yield return null;
        }
        (cell.Alpha, cell.Zoom) = (1, 1);
    }
}
