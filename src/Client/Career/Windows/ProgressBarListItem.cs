using Duskroll.Engine.Interface;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Career.Windows;

/// <summary>A row with a goal, its progress, its rewards and a button. The progress bar continues from its last shown value.</summary>
public abstract class ProgressBarListItem : Panel
{
    private const float ButtonWidth = 176;

    private static readonly PanelStyle _plain = new(Look.Night.Fade(0.92f)) { Cut = Look.CutSmall };
    private static readonly PanelStyle _ready = Look.GoodPlate with { Cut = Look.CutSmall };

    private readonly Image _icon = new() { Anchor = Anchor.Fill, Margins = new(12), StopsPointer = false };
    private readonly Label _description = new(Look.Strong) { Anchor = Anchor.TopEdge, Margins = new(0, 8, 0, 0), Height = 64 };
    private readonly Meter _progressBar = new() { Anchor = Anchor.BottomLeft, Position = new(130, 32), Size = new(300, 14) };
    private readonly Label _progressNumbers = new(Look.Strong with { Size = 21 })
    {
        Anchor = Anchor.BottomLeft, Position = new(448, 22), Size = new(200, 32), Wraps = false,
    };
    private readonly RowList<Amount> _rewards = new(
        static () => new Amount(),
        new HorizontalLayout { Spacing = 14, Align = Anchor.Right, Stretch = false });
    private IProgressiveBar? _data;
    private bool _isWaiting;

    protected ProgressBarListItem() : base(_plain)
    {
        Height = 122;
        Children =
        [
            new Panel(Look.Icon.Panel) { Anchor = Anchor.Left, Position = new(16, 0), Size = new(90), Children = [_icon] },
            _progressBar, _progressNumbers,
            // The text takes the width that the rewards leave.
            new HorizontalLayout
            {
                Anchor = Anchor.Fill, Margins = new(130, 0, ButtonWidth + 46, 0), Spacing = 20,
                Children = [new Widget { Grow = 1, Children = [_description] }, _rewards],
            },
            Button = new SmallButton(Events.Texts.Go) { Anchor = Anchor.Right, Position = new(-20, 0), Size = new(ButtonWidth, 70) },
        ];
    }

    protected SmallButton Button { get; }

    protected void Describe(Picture? icon, string description, int current, int goal, IReadOnlyList<(Picture Icon, int Amount)> rewards)
    {
        (_icon.Picture, _description.Text, _progressNumbers.Text) = (icon, description, $"{current:N0} / {goal:N0}");
        _rewards.Show(rewards, static (amount, reward) => (amount.Icon, amount.Text) = (reward.Icon, $"{reward.Amount:N0}"));
    }

    /// <summary><paramref name="delay"/> lets the rows fill one after the other.</summary>
    protected void Setup(IProgressiveBar data, float delay, bool isAnother)
    {
        _data = data;
        if (isAnother)
            _progressBar.Jump(data.LastProgress);
        UpdateCollect();
        if (data.LastProgress >= data.Progress)
            Fill();
        else if (!_isWaiting)
        {
            _isWaiting = true;
            _progressBar.Jump(data.LastProgress);
            After(delay, Fill);
        }
    }

    /// <summary>Shows whether the reward can be collected.</summary>
    protected virtual void UpdateCollect()
    {
        Style = _data!.CanCollect() ? _ready : _plain;
        _progressBar.Color = _data.Progress >= 1 ? Look.Good : null;
    }

    /// <summary>Animates the rewards to their counters.</summary>
    public void CollectReward()
    {
        foreach (var reward in _rewards.Rows)
        {
            if (reward.Icon is { } icon)
                FlyingGain.Show(reward, icon, 4);
        }
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        _isWaiting = false;
    }

    private void Fill()
    {
        _isWaiting = false;
        _progressBar.Value = _data!.Progress;
        _data.LastProgress = _data.Progress;
    }
}
