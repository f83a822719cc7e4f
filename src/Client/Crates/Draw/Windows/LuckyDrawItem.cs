/*
 * One step on the ladder of extra rewards: it shows the first thing of the reward, the draws
 * needed and whether it is taken, ready or still to go. SetUp works this out from the profile and
 * must run before a press is useful. OnFrame rocks the icon of a ready reward, and Press either
 * claims it or opens a view of its contents. FindGifts and TargetOf also serve the draw window and
 * the home button, so all of them agree on the order and the targets.
 */
using System.Collections;
using System.Globalization;
using Duskroll.Crates.Windows;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Tracking;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Crates.Draw.Windows;

/// <summary>Reward for a number of draws. Shakes when it can be collected; otherwise a click shows its contents.</summary>
public sealed class LuckyDrawItem : WaitButton
{
    /// <summary>
    /// Strength of the rocking before OnFrame multiplies it by 4, which gives a largest angle of
    /// 8.8.
    /// </summary>
    private const float Rocking = 2.2f;

    private static readonly ButtonStyle _plain = new(new(Look.Night) { Cut = Look.CutSmall }, Look.Ink);
    private static readonly ButtonStyle _ready = new(Look.GoodPlate with { Cut = Look.CutSmall }, Look.Ink);

    private readonly Image _icon = new() { Anchor = Anchor.Left, Position = new(18, 18), Size = new(56), StopsPointer = false };
    private readonly Image _tick = new(Icons.Get("tick"))
    {
        Anchor = Anchor.Left, Position = new(14, 18), Size = new(64), Color = Look.Good, StopsPointer = false,
    };

    /// <summary>Number of draws needed, shown on the progress bar.</summary>
    private readonly LadderMark _times = new() { Anchor = Anchor.Top, Position = new(0, 44), Size = new(64, 34) };
    private readonly Label _amount = new(Look.Value with { Size = 30, Weight = 800 })
    {
        Anchor = Anchor.Fill, Margins = new(80, 8, 16, 44), Align = Anchor.Right, Wraps = false,
    };
    private readonly Panel _strip = new(new PanelStyle(new(0x8CD052), new(0x5B9A2B)))
    {
        Anchor = Anchor.BottomEdge, Margins = new(3, 0, 3, 3), Height = 34, StopsPointer = false,
    };
    private readonly Label _words = new(Look.Small with { Weight = 600 })
    {
        Anchor = Anchor.BottomEdge, Margins = new(4, 0, 4, 5), Height = 30, Align = Anchor.Centre, Wraps = false,
    };
    /// <summary>
    /// Null until SetUp; a press before that does nothing.
    /// </summary>
    private Metagame.AccRechargeActivityContent? _reward;
    private bool _isReady;

    public LuckyDrawItem() : base("", _plain)
    {
        Children = [_icon, _tick, _amount, _strip, _words, _times];
        // Press returns a task only when there is something to wait for.
        Run = Press;
    }

    /// <summary>
    /// The target must be present and a whole number, or parsing throws. The invariant culture
    /// keeps the result independent of the player's language.
    /// </summary>
    public static int TargetOf(Metagame.AccRechargeActivityContent gift) => int.Parse(gift.target!, CultureInfo.InvariantCulture);

    /// <summary>All current rewards, by number of draws. Those with season coins only while the season's shop is open.</summary>
    public static List<Metagame.AccRechargeActivityContent> FindGifts() =>
    [
        .. (App.ActivityData.luckDraw?.extraRewards ?? []).Where(
            static gift => gift.rewards?.tokens.Count is null or 0 || App.IntegralShopManager is { IsUnlcokActive: true })
                .OrderBy(TargetOf),
    ];

    public void SetUp(Metagame.AccRechargeActivityContent reward, LocalProfile profile)
    {
        var (target, states) = (TargetOf(reward), profile.luckDrawStates);
        // Received rewards are looked up by the target's text, not by its number.
        var isTaken = states.receivedRewards.Contains(reward.target!);
        _reward = reward;
        // Ready means reached and not taken: at a target of 50, 50 draws are enough, while 25
        // draws leave 25 to go.
        _isReady = !isTaken && states.count >= target;
        // Only the first thing of the bundle is shown here; a click opens the rest.
        var thing = BundleItem.Of(reward.rewards ?? new()).FirstOrDefault();
        (_icon.Picture, _amount.Text) = (thing?.Picture, thing is { Duration.Length: > 0 } ? thing.Duration : $"×{thing?.Amount}");
        (_amount.Color, _icon.Alpha, _tick.Active) = (isTaken ? Look.Muted : Look.Ink, isTaken ? 0.3f : 1, isTaken);
        _times.Show($"{target}", states.count >= target);
        (Style, _strip.Active) = (_isReady ? _ready : _plain, _isReady);
        (_words.Text, _words.Color) = isTaken ? (Texts.Taken, Look.Muted)
            : _isReady ? (Texts.Collect, Look.OnAmber)
            : (Texts.ToGo.GetLocalized($"{target - states.count}"), Look.Muted);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // The slow sine is cut off below zero, so the fast one shows only half of the time: about
        // two seconds of shaking, then about two of rest.
        var angle = _isReady
            ? Rocking * (float)(Math.Sin(Clock.UnscaledTime * 7) * Math.Max(0, Math.Sin(Clock.UnscaledTime * 1.6)))
            : 0;
        // A reward that is not ready gives 0, so the icon is put upright once and then left alone.
        if (_icon.Angle != angle)
            _icon.Angle = angle * 4;
    }

    private IEnumerator? Press()
    {
        if (_isReady)
            return GetExtraRewardTask(_reward!);
        // The tick stands for a taken reward, which can be neither claimed nor opened.
        if (_reward?.rewards is { } rewards && !_tick.Active)
            RewardShowWindow.Open(rewards);
        return null;
    }

    private static IEnumerator GetExtraRewardTask(Metagame.AccRechargeActivityContent gift)
    {
        // The claim is waited for first, and the crates in its answer are shown together with the
        // rewards already known from the configuration.
        var request = App.ClaimDrawGift(gift.target!);
        yield return request;
        var crates = request.Demand();
        var rewards = gift.rewards ?? new();
        RewardsWindow.Open(rewards, crates);
        // Only tokens with a known tank are logged, each with its amount.
        foreach (var token in rewards.tokens.Where(static token => App.TankTokenDatas.Get(token.id) != null))
            Analytics.GetIntegralChannelThinkingLogEvent("LuckDraw", token.amount);
    }
}
