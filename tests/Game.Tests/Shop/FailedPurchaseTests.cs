/*
 * Makes purchases fail after the player has pressed the button, and checks everything the player
 * gets to read. A hook that runs while each frame is drawn collects the texts in _messages, and
 * the tests compare that whole list, so an extra message fails them as well as a missing one. The
 * AskFor helpers lead up to the last button while the client still shows enough money; only then
 * is the balance changed on the server.
 */
using Duskroll.Engine.Interface;
using Duskroll.Events.Windows;
using Duskroll.Garage.Windows;
using Duskroll.LocalServer;
using Duskroll.Server.Configuration;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Tests.Ui;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Shop;

/// <summary>A purchase that fails after the press is explained once.</summary>
public sealed class FailedPurchaseTests : WindowTest
{
    /// <summary>
    /// Texts in the order they appeared. It starts empty for each test, since xUnit creates a new
    /// instance of the class for every case.
    /// </summary>
    private readonly List<string> _messages = [];

    public FailedPurchaseTests()
    {
        Host.Put<Store.IClerk>(new StoreClerk());
        Host.Hook(FramePhase.Drawing, () =>
        {
            // Either place may be absent or have no label. OfType drops those nulls.
            Widget?[] places = [Host.Scenes.Find<GenericMessage>(), Processing.Current];
            foreach (var text in places.Select(static place => place?.GetBelow<Label>()?.Text).OfType<string>())
            {
                // A message stays for many frames, so only a change of text counts: 150 frames of
                // one message give one entry. Two different texts shown at the same time would
                // alternate and fill the list.
                if (_messages.LastOrDefault() != text)
                    _messages.Add(text);
            }
        });
    }

    /// <summary>The account has less money than the game shows.</summary>
    [Theory]
    [InlineData("silver")]
    [InlineData("part")]
    [InlineData("part after another one")]
    [InlineData("full pay")]
    public void TheServersRefusalIsToldOnce(string kind)
    {
        // The button has to be reached before the balance drops, because the way there needs a
        // client that can afford the price.
        var button = kind switch
        {
            "silver" => AskForSilver(),
            "full pay" => AskForFullPay(),
            _ => AskForPart(isBusy: kind != "part"),
        };
        // Parts cost silver; finishing the other one first costs gold.
        Change(player => (player.User.softCurrency, player.User.hardCurrency) =
            (1, kind.StartsWith("part", StringComparison.Ordinal) ? 900 : 1));
        Press(button);
        Frames(150, 0.02);
        Assert.Equal(["The purchase didn’t go through, and you haven’t paid anything."], _messages);
        // The 1 silver is untouched, and the client has caught up with the server exactly once.
        Assert.Equal((1, 1), (Kept().softCurrency, Resyncs));
    }

    /// <summary>The part is still being built, and the gold is back.</summary>
    [Fact]
    public void ARefusedSpeedUpIsToldOnce()
    {
        Open(Manager.UpgradeList);
        // Without a Fetch, the open list goes on showing the earlier gold, so "Finish now" can
        // still be pressed.
        Change(static player => player.User.hardCurrency = 0);
        Press("Finish now");
        Frames(150, 0.02);
        Assert.Equal(["That didn’t work, and nothing has changed. Try again."], _messages);
        // Change serves only to look at the server's player here: its one order must still exist.
        Change(static player => Assert.Single(player.Orders));
    }

    [Fact]
    public void WhoCancelsReadsNothing()
    {
        AskForSilver();
        Press("Cancel");
        Frames(150, 0.02);
        Assert.Empty(_messages);
    }

    /// <summary>Only the platform's store knows whether a failed payment with real money has cost something.</summary>
    [Theory]
    [InlineData("FAILED", "The store can’t sell this right now")]
    [InlineData("USER_CANCELED", "Cancelled")]
    public void AFailedPaymentIsToldOnce(string outcome, string words)
    {
        var billing = TrialBilling.Open(Host, () => Server);
        Fetch();
        FramesUntil(static () => App.Store.CanMakePayments);
        // The outcome waits in the queue before the press, so the payment finds it there.
        billing.Outcomes.Enqueue(outcome);
        var window = Open<StoreWindow>();
        window.ShowHard();
        Frames(30, 0.02);
        Press(PriceOf(window, "Box of Gold"));
        Frames(150, 0.02);
        Assert.Equal(["One moment…", words], _messages);
    }

    private static PriceButton PriceOf(StoreWindow window, string title) =>
        window.GetAllBelow<StoreListItem>().First(card => card.Item.OriginalTitle == title).GetBelow<PriceButton>()!;

    /// <summary>Returns the button that confirms the price.</summary>
    private Button AskForSilver()
    {
        var window = Open<StoreWindow>();
        window.ShowSoft();
        Frames(30, 0.02);
        Press(PriceOf(window, "Box of Silver"));
        // The confirmation is the newest pop-up, hence the last one, and its confirming button is
        // recognised by its style.
        return Host.Scenes.FindAll<PopUpBuilder>()[^1].GetAllBelow<Button>().First(static button => button.Style == Look.Premium);
    }

    private PriceButton AskForFullPay()
    {
        App.InjectMetagame(Server.Configuration.Values);
        MilitaryOrderWindow.Open();
        // The window for order 0 is opened only after its merit data has arrived.
        Await(static () => Profile.GetMilitaryMeritData(0) != null);
        HighMilitaryWindow.Open(0);
        Frames(30, 0.02);
        return Manager.Take<HighMilitaryWindow>().GetBelow<PriceButton>()!;
    }

    /// <summary>Returns the button that buys the part, after the one that is being built if there is one.</summary>
    private Button AskForPart(bool isBusy)
    {
        Open(Manager.UpgradeList);
        // The list opens with a part already under construction. Finishing it first clears the way
        // for a plain purchase; leaving it makes "Upgrade" lead to one more question.
        if (!isBusy)
            Press("Finish now");
        Press("Turret");
        if (isBusy)
            Press("Upgrade");
        // The same words can stand in several places, so the last label is taken, and from there
        // the search goes up to its button.
        return Host.Scenes.FindAll<Label>().Last(label => label.Text == (isBusy ? "Finish it and buy this" : "Upgrade"))
            .GetAbove<Button>()!;
    }
}
