/*
 * Shows one time, either as fixed text or as a running countdown, next to a button that compares
 * it with VIP. The text and the countdown lie on the same spot, so Show clears the countdown and
 * ShowLeft empties the text; a new way to show a time must do the same. Both then call ShowVip,
 * which fills the button and sets what a click does.
 */
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Garage.Windows;

/// <summary>Duration or remaining time, with a comparison to VIP. For players without VIP the comparison opens the VIP offers.</summary>
public sealed class StageTime : Widget
{
    /// <summary>
    /// The caption and the time are set by the two public methods, so the widget has no text of its
    /// own until one of them is called.
    /// </summary>
    private readonly Label _caption;
    private readonly Countdown _left;
    private readonly Label _time;
    private readonly Button _vip;
    private readonly Label _vipTitle;
    private readonly Label _vipTime;

    public StageTime()
    {
        Size = new(450, 108);
        Children =
        [
            _caption = new Label(Look.Caption) { Anchor = Anchor.TopLeft, Size = new(250, 26), Wraps = false },
            new Image(Icons.Get("time"))
            {
                Anchor = Anchor.BottomLeft, Position = new(-6, 16), Size = new(48), Color = Look.Ally, StopsPointer = false,
            },
            _time = new Label(Look.Value with { Size = 38 })
            {
                Anchor = Anchor.BottomLeft, Position = new(48, 14), Size = new(200, 52), Wraps = false,
            },
            _left = new Countdown(Look.Value with { Size = 38 })
            {
                Anchor = Anchor.BottomLeft, Position = new(48, 14), Size = new(200, 52), Wraps = false,
            },
            _vip = new Button(new ButtonStyle(Look.GoldPlate with { Cut = Look.CutSmall }, Look.Ink))
            {
                Anchor = Anchor.BottomRight, Position = new(0, 8), Size = new(198, 66),
                Children =
                [
                    _vipTitle = new Label(Look.Strong with { Size = 18, Weight = 700, Color = Look.Gold })
                    {
                        Anchor = Anchor.TopEdge, Margins = new(16, 6, 12, 0), Height = 26, Wraps = false,
                    },
                    _vipTime = new Label(Look.Strong with { Size = 19 })
                    {
                        Anchor = Anchor.BottomEdge, Margins = new(16, 0, 12, 6), Height = 28, Wraps = false,
                    },
                ],
            },
        ];
    }

    /// <summary>Shows a duration for players with and without VIP.</summary>
    public void Show(string caption, TimeSpan withVip, TimeSpan withoutVip)
    {
        var profile = App.UserProfile!;
        (_caption.Text, _left.Until) = (caption, null);
        // Zero and negative durations read as AtOnce instead of a formatted time.
        _time.Text = (profile.HasVip ? withVip : withoutVip) is { Ticks: > 0 } time
            ? Utils.FormatTimeSpanInText(time) : Texts.AtOnce;
        ShowVip(profile, withVip, withoutVip);
    }

    /// <summary>Shows the time until <paramref name="until"/>, and what would remain with and without VIP.</summary>
    public void ShowLeft(string caption, DateTime until, TimeSpan withVip, TimeSpan withoutVip)
    {
        (_caption.Text, _time.Text, _left.Until) = (caption, "", until);
        ShowVip(App.UserProfile!, withVip, withoutVip);
    }

    /// <summary>
    /// Needs both durations whatever the player's status, since their difference decides whether
    /// the button shows. A difference of exactly one second still hides it, while 60 against 45
    /// minutes shows it.
    /// </summary>
    private void ShowVip(LocalProfile profile, TimeSpan withVip, TimeSpan withoutVip)
    {
        // Hidden when VIP makes no difference.
        _vip.Active = Math.Abs((withVip - withoutVip).TotalSeconds) > 1;
        // Players with VIP see the time without it and get a null click handler; the others see
        // the shorter offer and a handler that looks up the wallet only when clicked. Both
        // branches set the handler, so one from an earlier call does not linger after VIP is
        // gained.
        if (profile.HasVip)
            (_vipTitle.Text, _vipTime.Text, _vip.Clicked) =
                (profile.VipLevel.Title, Texts.Without.GetLocalized(Utils.FormatTimeSpanInText(withoutVip)), null);
        else
            (_vipTitle.Text, _vipTime.Text, _vip.Clicked) =
                (Texts.WithVip, Utils.FormatTimeSpanInText(withVip) + "  ›", () => Host.Get<Wallet>().GetVip?.Invoke());
    }
}
