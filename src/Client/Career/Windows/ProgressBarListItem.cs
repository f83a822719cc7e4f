using Duskroll.Engine.Interface;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Career.Windows;

/// <summary>A row with a goal, its progress, its rewards and a button. The progress bar continues from its last shown value.</summary>
public abstract class ProgressBarListItem : Panel
{
    private const float ButtonWidth = 176;

    /// <summary>Smallest height, and the share of it by which icon and text grow at most on a higher row.</summary>
    public const float LeastHeight = 122;
    private const float MostGrowth = 0.35f;

    private static readonly PanelStyle _plain = new(Look.Night.Fade(0.92f)) { Cut = Look.CutSmall };
    private static readonly PanelStyle _ready = Look.GoodPlate with { Cut = Look.CutSmall };

    private readonly Panel _frame;
    private readonly HorizontalLayout _text;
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
        Height = LeastHeight;
        Children =
        [
            _frame = new Panel(Look.Icon.Panel) { Anchor = Anchor.Left, Position = new(16, 0), Size = new(90), Children = [_icon] },
            _progressBar, _progressNumbers,
            // The text takes the width that the rewards leave.
            _text = new HorizontalLayout
            {
                Anchor = Anchor.Fill, Spacing = 20,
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

    /// <summary>Keeps text and progress together in the middle of the row, and fits their size to its height.</summary>
    protected override void OnResized()
    {
        var size = 1 + Math.Clamp((Height / LeastHeight) - 1, 0, MostGrowth);
        var (above, left) = ((Height - (LeastHeight * size)) / 2, 40 + (90 * size));
        _frame.Size = new(90 * size);
        _text.Margins = new(left, above, ButtonWidth + 46, above);
        _description.Style = _description.Style with { Size = 26 + (10 * (size - 1)) };
        (_description.Margins, _description.Height) = (new(0, 8 * size, 0, 0), 64 * size);
        (_progressBar.Position, _progressBar.Size) = (new(left, above + (32 * size)), new(300, 14 * size));
        (_progressNumbers.Position, _progressNumbers.Height) = (new(left + 318, above + (22 * size)), 32 * size);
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
