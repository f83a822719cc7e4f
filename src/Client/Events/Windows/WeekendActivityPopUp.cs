/*
 * Announces a bonus that runs on certain days of the week and leads to the level selection. Its
 * static members work out title, words, amount and period from App.ActivityData, and WeekendBanner
 * reads the same ones, so both agree. Show fills in the amount once, while OnFrame watches whether
 * the activity still runs and calls ShowState when that changes.
 */
using Duskroll.Battle.Entry.Windows;
using Duskroll.Engine.Interface;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Events.Windows;

/// <summary>Announces the weekend's bonus: a fixed reward per battle, or a multiple of the usual one.</summary>
public sealed class WeekendActivityPopUp : Window
{
    /// <summary>
    /// Build assigns this and the two fields below, so Show and OnFrame depend on it having run.
    /// </summary>
    private OfferFrame _frame = null!;
    private Image _icon = null!;
    private Label _value = null!;

    public static string Title => IsFixed ? Texts.WeekendFixed : Texts.WeekendDouble;

    public static string Words => IsFixed ? Texts.WeekendFixedWords : Texts.WeekendDoubleWords;

    /// <summary>Midnight before the weekend's first day. Its days are consecutive.</summary>
    public static DateTime StartTime => App.ServerTime.Date.AddDays(FirstDay - Activity.TodayOfWeek);

    /// <summary>
    /// Days 6 and 7 give a count of 2, so the end is the midnight after day 7. Without a list it
    /// equals StartTime.
    /// </summary>
    public static DateTime EndTime => StartTime.AddDays(App.ActivityData.resourcesActivity?.activeIsoWeekDays?.Count ?? 0);

    /// <summary>Icon and amount of the bonus.</summary>
    public static (Picture? Icon, string Text) Value
    {
        get
        {
            var reward = App.ActivityData.ResourceActivityReward(1);
            // The first positive currency wins: a fixed reward of 5 hard and 100 soft currency
            // shows gold and "+5". For a multiple only the icon matters, and the amount is
            // replaced by "×2".
            var (icon, amount) = reward.hardCurrency > 0 ? ("gold", reward.hardCurrency) : reward.localTechTreePoints
                > 0 ? ("tech-points", reward.localTechTreePoints)
                : reward.softCurrency > 0 ? ("silver", reward.softCurrency)
                    : reward.score > 0 ? ("scores", reward.score)
                    : ("global-tech-points", reward.techTreePoints);
            // The fixed reward may be any item.
            return !IsFixed ? (Icons.Get(icon), "×2") : amount > 0 ? (Icons.Get(icon), $"+{amount}")
                : BundleItem.Of(reward).FirstOrDefault() is { } thing ? (thing.Picture, $"+{thing.Amount}")
                : (null, "");
        }
    }

    /// <summary>
    /// No reward type means a fixed reward.
    /// </summary>
    private static bool IsFixed => App.ActivityData.ResourceActivityRewardType() == null;

    /// <summary>
    /// Min throws on an empty list of numbers, hence the default of 1, which also stands in for a
    /// missing list.
    /// </summary>
    private static int FirstDay => App.ActivityData.resourcesActivity?.activeIsoWeekDays?.DefaultIfEmpty(1).Min() ?? 1;

    public override void Show()
    {
        base.Show();
        (_icon.Picture, _value.Text) = Value;
        ShowState();
    }

    /// <summary>Explains which players get the bonus.</summary>
    public static void OpenDesPopUp() => App.ScreenManager?.DescriptionPopUp.SetUp(Texts.WeekendConvoy, Texts.WeekendRules);

    protected override void Build() => Children =
    [
        _frame = new OfferFrame(this, Texts.WeekendConvoy)
        {
            Picture = new("events/convoy"),
            Stage =
            {
                Children =
                [
                    _icon = new Image { Anchor = Anchor.BottomLeft, Position = new(0, -60), Size = new(130), StopsPointer = false },
                    _value = new Label(Look.Value with { Size = 130, Weight = 900, Color = Look.AmberLight, Shadow = new(0, 5) })
                    {
                        Anchor = Anchor.BottomLeft, Position = new(156, -74), Size = new(600, 160), Wraps = false,
                    },
                ],
            },
            Actions =
            {
                Children =
                [
                    new Button(Texts.Rules, Look.Plain) { Size = new(220, 94), Clicked = OpenDesPopUp },
                    new Button(Texts.ToBattle, Look.Main) { Size = new(520, 94), TakesEnter = true, Clicked = GoToBattle },
                ],
            },
        },
    ];

    protected override void OnFrame()
    {
        // ShowState keeps IsOver opposite to IsResourceActivity, so equal values mean that the
        // activity has just started or ended. Other frames do no work.
        if (_frame.IsOver == App.ActivityData.IsResourceActivity)
            ShowState();
    }

    private void ShowState()
    {
        // Set first, because the next line chooses the note and the countdown by it.
        _frame.IsOver = !App.ActivityData.IsResourceActivity;
        (_frame.Note, _frame.Time.Until) = (_frame.IsOver ? Texts.EventIsOver : Words, _frame.IsOver ? null : EndTime);
    }

    private void GoToBattle()
    {
        Back();
        App.ScreenManager?.OpenLevelSelect();
    }
}
