/*
 * Sets out price tags, countdowns, badges and buttons in four plates, with zero, discounted and
 * waiting cases among them. Make yields the plates, while small helpers create a widget, run the
 * caller's Show call on it and return it, so that a plate can be written as one list. Busy keeps a
 * button in its waiting state by giving it a routine that doesn't end.
 */
using Duskroll.Core;
using Duskroll.Engine.Interface;
using Duskroll.Shop;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Gallery.Widgets;

/// <summary>Prices, remaining times, and buttons that wait for an answer.</summary>
public sealed class PricesPage : WidgetsPage
{
    public override string Name => "widgets/prices";

    protected override IEnumerable<Widget> Make()
    {
        // Covers a plain price, one with a second amount beside it, ready-made money strings, a
        // price of 0 and a payment that isn't money.
        yield return Plate(new(40, -40), new(560, 560), "PriceTag, Amount",
            MakePrice(p => p.Show(Store.Currency.Soft, 12500)),
            MakePrice(p => p.Show(Store.Currency.Hard, 40, 80)),
            MakePrice(p => p.ShowMoney("€ 2.99", "€ 7.49")),
            MakePrice(p => p.Show(Store.Currency.Soft, 0)),
            MakePrice(p => p.ShowOther("video", "Watch a video")),
            new Divider(),
            Line(new Amount(Store.Currency.Soft, 400), new Amount(Store.Currency.Hard, 5), new Amount(Icons.Get("fuel"), "2")));
        // The plate above ends at 40 + 560 = 600, so -640 leaves a gap of 40.
        yield return Plate(new(40, -640), new(560, 400), "Countdown, TimeChip",
            Line(
                new TimeChip { Until = Now.AddDays(2).AddHours(11), Words = "{0} left" },
                new TimeChip { Until = Now.AddMinutes(12).AddSeconds(31) }),
            new Countdown(Look.Heading) { Until = Now.AddHours(6).AddMinutes(12) },
            new Divider("AlertBadge, Ribbon"),
            Line(MakeMarked(new AlertBadge { IsOn = true }), MakeMarked(new AlertBadge { Count = 3 }), MakeMarked(new Ribbon("−30%"))),
            Line(MakeMarked(new AlertBadge { Count = 240 }), MakeMarked(new Ribbon("Popular", isPraise: true))));
        yield return Plate(new(640, -40), new(560, 1000), "PriceButton, WaitButton",
            Make("", Look.Main, b => b.ShowMoney("€ 59.99")),
            Make("", Look.Plain, b => b.ShowPrice(Store.Currency.Soft, 300)),
            Make("", Look.Premium, b => b.ShowPrice(Store.Currency.Hard, 50)),
            Make("", Look.Claim, b => b.ShowOther("video", "Watch a video")),
            Make("Upgrade", Look.Main, b => b.ShowPrice(Store.Currency.Soft, 300), 110),
            Make("Get VIP", Look.Premium, b => b.ShowPrice(Store.Currency.Hard, 40, 60), 110),
            new WaitButton("Collect", Look.Claim),
            new Busy("Collect", Look.Claim),
            new Busy("Restore", Look.Plain));
        yield return Plate(new(1240, -40), new(640, 780), "MainButton",
            new MainButton("Battle") { Note = "Team Battle · 1 fuel" },
            Show(new MainButton("Upgrade"), b => b.ShowPrice(Store.Currency.Soft, 300)),
            Show(new MainButton("Finish now", MainButton.Gold), b => b.ShowPrice(Store.Currency.Hard, 12)),
            new MainButton("In use", MainButton.Resting) { Interactable = false });
    }

    /// <summary>
    /// Read anew at each use, so the end times lie ahead of the server's time whenever the page is
    /// made.
    /// </summary>
    private static DateTime Now => App.ServerTime;

    private static PriceTag MakePrice(Action<PriceTag> show)
    {
        var price = new PriceTag { Align = Anchor.Left };
        show(price);
        return price;
    }

    /// <summary>
    /// The default height of 80 serves buttons with an empty verb; those with a verb as well as a
    /// price ask for 110.
    /// </summary>
    private static PriceButton Make(string verb, ButtonStyle style, Action<PriceButton> show, float height = 80) =>
        Show(new PriceButton(verb, style) { Height = height }, show);

    /// <summary>
    /// T is the button's own type, so the callback can call methods that only that type has, and
    /// the result needs no cast.
    /// </summary>
    private static T Show<T>(T button, Action<T> show)
    {
        show(button);
        return button;
    }

    private static Panel MakeMarked(Widget mark) => new() { Size = new(150, 60), Children = [mark] };

    /// <summary>A button whose answer never comes.</summary>
    private sealed class Busy(string text, ButtonStyle style) : WaitButton(text, style)
    {
        /// <summary>
        /// Run has to be set before Click, or the click would start without the endless routine.
        /// </summary>
        protected override void OnStart()
        {
            Run = static () => Forever();
            Click();
        }

        /// <summary>
        /// Yields null for ever and so never reports an end, which keeps the button waiting.
        /// </summary>
        private static System.Collections.IEnumerator Forever()
        {
            while (true)
                yield return null;
        }
    }
}
