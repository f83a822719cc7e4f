/*
 * Builds popups with the fluent builder and checks their buttons, clicks, prices and texts. Some
 * tests show the popup and click on it through the player, while others just inspect the buttons
 * that the builder made. Actions write to a log, which shows whether they ran and in what order.
 * Clicks beside a popup are ignored shortly after it opens or after another click, so tests wait
 * with Read before a click that should count.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Tests.Interface;
using Duskroll.Shop;
using Duskroll.Ui;

namespace Duskroll.Tests.Ui;

public sealed class PopUpTests : IDisposable
{
    private static readonly PopUpStaticLabel _title = new("Title");
    private static readonly PopUpStaticLabel _content = new("Content");

    private readonly Player _player = new();
    private readonly List<string> _log = [];

    public void Dispose() => _player.Dispose();

    [Fact]
    public void EachKindHasItsButtonsInOrder()
    {
        Assert.Equal(["Yes", "No"], FacesOf(PopUp.Build().WithYesNo(_title, _content, null, null)));
        Assert.Equal(["No", "Yes"], FacesOf(PopUp.Build().WithNoYes(_title, _content, null, null)));
        Assert.Equal(["Cancel", "OK"], FacesOf(PopUp.Build().WithConfirmation(_title, _content, okAction: null, cancelAction: null)));
        Assert.Equal(["OK"], FacesOf(PopUp.Build().WithOk(_title, _content, null)));
        // No buttons and a null close action leave a popup without any control; the other kinds
        // keep their close button.
        var bare = PopUp.Build().WithTitle(_title).WithContent(_content).WithButtons().WithCloseButton(null);
        Assert.Empty(FacesOf(bare));
        Assert.Null(bare.PopUp.GetBelow<CloseButton>());
    }

    [Fact]
    public void AButtonClosesThePopupBeforeItActs()
    {
        var popUp = PopUp.Build();
        // The text is put together when the action runs, so it records whether the popup was still
        // open then.
        popUp.WithYesNo(_title, _content, () => _log.Add($"yes, shown {popUp.PopUp.Active}"), null);
        popUp.Show();
        _player.Step();
        _player.Click(Buttons(popUp)[0]);
        Assert.Equal(["yes, shown False"], _log);
        popUp.Show();
        _player.Step();
        _player.Click(popUp.PopUp.GetBelow<CloseButton>()!);
        // The close button shuts the popup without running the yes action.
        Assert.Equal(["yes, shown False"], _log);
        Assert.False(popUp.PopUp.Active);
    }

    [Fact]
    public void AClickBesideItDoesWhatItIsToldTo()
    {
        var popUp = PopUp.Build().WithOk(_title, _content, null);
        popUp.Show();
        _player.Step();
        // A click on the popup itself is not one beside it.
        _player.Click(popUp.PopUp.GetBelow<Heading>()!);
        Assert.True(popUp.PopUp.Active);
        // The second click of a double click is ignored.
        _player.Click(new System.Numerics.Vector2(50, 50));
        Assert.True(popUp.PopUp.Active);
        Read();
        popUp.WithAllowBackgroundClick(false);
        _player.Click(new System.Numerics.Vector2(50, 50));
        Assert.True(popUp.PopUp.Active);
        popUp.WithAllowBackgroundClick(true).WithBackgroundClick(() => _log.Add("beside"));
        _player.Click(new System.Numerics.Vector2(50, 50));
        Assert.Equal(["beside"], _log);
        // With a handler of its own, the click beside runs just that and leaves the popup open.
        Assert.True(popUp.PopUp.Active);
    }

    [Fact]
    public void WhoTurnsAwayFromItHasSaidNo()
    {
        // Here a click beside the popup counts as Cancel: it runs that action and closes it.
        var popUp = PopUp.Build().WithConfirmation(_title, _content, okAction: null, cancelAction: () => _log.Add("no"));
        popUp.Show();
        Read();
        _player.Click(new System.Numerics.Vector2(50, 50));
        Assert.Equal(["no"], _log);
        Assert.False(popUp.PopUp.Active);
    }

    [Fact]
    public void AnActivitysButtonShowsBothPrices()
    {
        // Two prices, each an icon followed by its amount.
        PopupDataElement[] price =
        [
            new PopUpImgElement(Store.Currency.Hard), new PopUpStaticLabel("40"), new PopUpImgElement(Store.Currency.Hard),
            new PopUpStaticLabel("80"),
        ];
        var plain = PopUp.Build().WithConfirmation(_title, _content, new PopUpButtonData(PopUpButtonData.StyleType.OK, null, price), null);
        // A plain button puts both prices on one face.
        Assert.Equal([["40", "80"]], Prices(plain));
        var activity = PopUp.Build().WithConfirmation(
            _title, _content,
            new PopUpButtonData(PopUpButtonData.StyleType.Activity, null, price).WithCaption(new PopUpStaticLabel("Sale")),
            null);
        // The activity style gives each price its own face, the last one first: 80, then 40.
        Assert.Equal([["80"], ["40"]], Prices(activity));
        Assert.All(
            Buttons(activity)[1].GetAllBelow<PopUpButtonFace>().SelectMany(f => f.GetAllBelow<Label>()),
            text => Assert.Equal(48, text.Style.Size));
        // This element is refused while the popup is built, before anything is shown.
        Assert.Throws<ArgumentException>(
            () => PopUp.Build()
                .WithButtons(new PopUpButtonData(PopUpButtonData.StyleType.OK, null, new PopUpImgElement(Store.Currency.Iap))));

        static string[][] Prices(IPopUpBuilder popUp) =>
            [.. Buttons(popUp)[1].GetAllBelow<PopUpButtonFace>().Select(f => f.GetAllBelow<Label>().Select(t => t.Text).ToArray())];
    }

    [Fact]
    public void ACaptionStandsInTheMiddleUnlessAPriceIsBelowIt()
    {
        var popUp = PopUp.Build().WithButtons(
            new PopUpButtonData(PopUpButtonData.StyleType.CANCEL, null).WithCaption(new PopUpStaticLabel("Stay")),
            new PopUpButtonData(PopUpButtonData.StyleType.OK, null, new PopUpStaticLabel("80")).WithCaption(new PopUpStaticLabel("Buy")));
        popUp.Show();
        _player.Step();
        // A caption alone stands at the button's centre; with a price it moves up by more than 20
        // from it.
        Assert.Equal(0, HeightOf("Stay"), 0.5f);
        Assert.True(HeightOf("Buy") > HeightOf("80") + 20);

        // The caption is placed above the button's centre.
        float HeightOf(string text)
        {
            // Single also fails if the text occurs twice, as it would if a caption were drawn
            // again.
            var label = popUp.PopUp.GetAllBelow<Label>().Single(l => l.Text == text);
            return label.Object.Position.Y - label.GetAbove<Button>()!.Object.Position.Y;
        }
    }

    [Fact]
    public void ADynamicTextFollowsEveryFrame()
    {
        var left = 10;
        var popUp = PopUp.Build().WithOk(_title, new PopUpDynamicLabel(() => $"{left} s"), null);
        popUp.Show();
        _player.Step();
        // The label calls its function again in the next frame, so changing the captured variable
        // is enough.
        left = 9;
        _player.Step();
        Assert.Contains("9 s", popUp.PopUp.GetAllBelow<Label>().Select(l => l.Text));
    }

    /// <summary>
    /// Lets 30 frames pass, so that the next click isn't taken for the second of a double click.
    /// </summary>
    private void Read() => _player.Step(30);

    /// <summary>
    /// Returns the buttons in their order on the popup. It activates the popup without Show, so a
    /// test can inspect one that it never opened, but must not rely on Active being false
    /// afterwards.
    /// </summary>
    private static List<Button> Buttons(IPopUpBuilder popUp)
    {
        popUp.PopUp.Active = true;
        return [.. popUp.PopUp.GetAllBelow<PopUpCustomButton>().Select(b => b.Get<Button>()!)];
    }

    /// <summary>
    /// Joins the labels of all buttons into one list, so a button with two labels would give two
    /// entries.
    /// </summary>
    private static string[] FacesOf(IPopUpBuilder popUp) => [.. Buttons(popUp).SelectMany(b => b.GetAllBelow<Label>()).Select(t => t.Text)];
}
