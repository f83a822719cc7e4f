/*
 * Plays queued amounts one after another: Activate adds them, and OnFrame shows each for ShowTime,
 * then hides it and lets the gain fly off. EnforceDeactivate empties the queue and stops the
 * current one without a flight.
 */
using Duskroll.Engine.Interface;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Career.Windows;

/// <summary>Animates earned gold: each amount appears large and flies to the counter.</summary>
public sealed class DailyMissionReward : Widget
{
    private const float OpenTime = 0.2f;
    private const float ShowTime = 0.7f;
    private const int MaxCoins = 3;

    private readonly Queue<int> _rewardsQueue = new(3);
    private readonly RowList<Image> _diamonds = new(
        static () => new Image(Icons.Get("gold")) { Size = new(150), StopsPointer = false },
        new HorizontalLayout { Spacing = -60, Align = Anchor.Centre, Stretch = false });
    /// <summary>
    /// At ShowTime or above nothing is playing, so the first amount can start at once.
    /// </summary>
    private float _passed = ShowTime;

    public DailyMissionReward() => (Size, Alpha, Children) = (new(520, 160), 0, [_diamonds]);

    /// <summary>Queues an amount.</summary>
    public void Activate(int reward)
    {
        if (reward > 0)
            _rewardsQueue.Enqueue(reward);
    }

    public void EnforceDeactivate()
    {
        _rewardsQueue.Clear();
        (_passed, Alpha) = (ShowTime, 0);
    }

    protected override void OnFrame()
    {
        if (_passed >= ShowTime)
        {
            if (!_rewardsQueue.TryDequeue(out var reward))
                return;
            // An amount of 2 shows two coins, 50 shows three.
            _diamonds.Count = Math.Min(reward, MaxCoins);
            _passed = 0;
        }
        _passed += Clock.UnscaledDelta;
        // After 0.1 seconds the opacity is 0.5 and the zoom 0.75.
        var part = Maths.Clamp01(_passed / OpenTime);
        (Alpha, Zoom) = (part, 0.5f + (0.5f * part));
        if (_passed < ShowTime)
            return;
        Alpha = 0;
        FlyingGain.Show(this, Icons.Get("gold"));
    }
}
