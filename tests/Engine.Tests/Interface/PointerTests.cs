/*
 * Tests how presses, drags and clicks of the mouse, fingers and keys find their widgets, and when
 * a button ignores them. Many tests are about time: a button that has just appeared, changed or
 * been pressed must not take a press that was meant for something else. They count frames of 0.02
 * seconds, so 25 frames are half a second. Player.Click with a widget waits until its button
 * listens, and with a point it presses at once, so the tests of haste use points. Handlers write
 * to _log, which shows what was clicked and in which order.
 */
using System.Numerics;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;

namespace Duskroll.Engine.Tests.Interface;

public sealed class PointerTests : IDisposable
{
    private readonly Player _player = new();
    private readonly List<string> _log = [];

    public void Dispose() => _player.Dispose();

    [Fact]
    public void AClickIsJudgedAfterAllComponentsSawTheRelease()
    {
        var button = new Button("Hold") { Clicked = () => _log.Add("clicked") };
        // The lock disables the button during the press and enables it in OnPointerUp. If the
        // click were judged before that handler has run, the button would still be disabled and
        // the click lost.
        button.Components.Add(new Lock(_log));
        _player.Show(button);
        _player.Click(button);
        Assert.Equal(["locked", "unlocked", "clicked"], _log);
    }

    [Fact]
    public void ADragTakesThePressOver()
    {
        var button = new Button("Row") { Width = 400, Height = 100, Clicked = () => _log.Add("clicked") };
        var list = new VerticalLayout { Children = [button, .. Enumerable.Range(0, 20).Select(i => new Button($"{i}") { Height = 100 })] };
        var view = _player.Show(new ScrollView { Size = new(400, 500), Content = list });
        _player.Devices.Post(InputEvent.MouseDown(new(960, 700)));
        _player.Step();
        Assert.True(button.IsHeld);
        // Six units are still a trembling hand: the button stays held and the list doesn't move.
        _player.Devices.Post(InputEvent.MouseMove(new(960, 706)));
        _player.Step();
        Assert.True(button.IsHeld);
        Assert.Equal(0, list.Position.Y);
        // Sixty units from the start are a drag. The button loses the press, and the list follows
        // the pointer.
        _player.Devices.Post(InputEvent.MouseMove(new(960, 760)));
        _player.Step();
        Assert.False(button.IsHeld);
        Assert.True(list.Position.Y > 40);
        // The pointer returns to the button before the release, which must not turn the drag into
        // a click after all.
        _player.Devices.Post(InputEvent.MouseMove(new(960, 700)));
        _player.Devices.Post(InputEvent.MouseUp(new(960, 700)));
        _player.Step(100);
        Assert.Empty(_log);
        // Vertically, 1 is the beginning of the list and 0 its end, so the list is back at its
        // top.
        Assert.InRange(view.ScrollPosition.Y, 0.99f, 1);
        _player.Click(new Vector2(960, 700));
        Assert.Equal(["clicked"], _log);
    }

    [Fact]
    public void NothingReachesThroughMasksAndOverlays()
    {
        // The frame reaches 200 units from its centre and the button lies 300 above it, so the
        // mask hides it completely.
        var cutOff = new Button("Cut off") { Position = new(0, 300), Clicked = () => _log.Add("cut off") };
        var below = new Button("Below") { Position = new(0, -300), Clicked = () => _log.Add("below") };
        _player.Show(new Widget { Size = new(400, 400), Masks = true, Children = [cutOff] });
        _player.Show(below);
        _player.Click(cutOff);
        Assert.Empty(_log);
        var overlay = _player.Show(new Panel(Look.Window) { Size = new(900, 900) });
        _player.Click(below);
        // The keyboard must not reach what the overlay covers either, neither by moving the focus
        // nor by pressing.
        _player.Press(Key.Tab);
        _player.Press(Key.Enter);
        Assert.Empty(_log);
        // The foremost object comes first, so the overlay is what the pointer meets.
        Assert.Same(overlay.Object, _player.Display.GetUnder(below.Placement.GetBounds().Centre)[0]);
        overlay.Object.Destroy();
        _player.Click(below);
        Assert.Equal(["below"], _log);
    }

    [Fact]
    public void AQuickPressIsHeldReleasedAndClickedInOneFrame()
    {
        var button = _player.Show(new Button("Quick") { Clicked = () => _log.Add("clicked") });
        // Gives the new button time to listen, as the click below is posted directly and doesn't
        // wait.
        _player.Step(20);
        _player.Devices.Post(InputEvent.MouseDown(button.Placement.GetBounds().Centre));
        _player.Devices.Post(InputEvent.MouseUp(button.Placement.GetBounds().Centre));
        _player.Devices.Post(InputEvent.KeyDown(Key.W));
        _player.Devices.Post(InputEvent.KeyUp(Key.W));
        _player.Step();
        Assert.Equal(["clicked"], _log);
        // Both are true in the same frame, while IsHeld is already false for the key. Code that
        // only asks IsHeld would miss such a quick press.
        Assert.True(_player.Devices.IsPressed(MouseButton.Left) && _player.Devices.IsReleased(MouseButton.Left));
        Assert.True(_player.Devices.IsPressed(Key.W) && _player.Devices.IsReleased(Key.W) && !_player.Devices.IsHeld(Key.W));
        // Pressed and released count for a single frame and are gone in the next one.
        _player.Step();
        Assert.False(_player.Devices.IsPressed(Key.W) || _player.Devices.IsReleased(MouseButton.Left));
    }

    /// <summary>The window becomes larger below the pointer, where another switch then lies.</summary>
    [Fact]
    public void ADoubleClickOnFullScreenPressesNothingElse()
    {
        Toggle fullScreen = new() { Position = new(0, 150) }, other = new();
        _player.Show(new Widget { Anchor = Anchor.Fill, Children = [fullScreen, other] });
        var at = fullScreen.Placement.GetBounds().Centre;
        // The switch is 150 above the centre, at 540 + 150 = 690. A window 1380 high has its
        // centre at 690, so the other switch comes to lie exactly below the pointer.
        fullScreen.Changed = _ => _player.Display.Resize(1920, (int)at.Y * 2);
        _player.Click(at);
        // Comes right after the first click and would turn on the other switch if it counted.
        _player.Click(at);
        Assert.Equal((true, false), (fullScreen.IsOn, other.IsOn));
        _player.Step(20);
        _player.Click(at);
        Assert.Equal((true, true), (fullScreen.IsOn, other.IsOn));
    }

    /// <summary>Something new is under the resting pointer: another button, what a closed window had covered, or the same button with
    /// another text. For a finger, the position of its last tap counts.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void APressInHasteIsNotMeantForWhatHasJustAppeared(bool isFinger)
    {
        Button next = new("Buy") { Clicked = () => _log.Add("buy"), Active = false };
        Button first = new("Go on"), ground = new("Below") { Clicked = () => _log.Add("below") };
        first.Clicked = () => (next.Active, first.Active) = (true, false);
        // Added to the handler that writes the log. A plain assignment would replace it.
        next.Clicked += () => next.Active = false;
        // All three lie at the centre, and later children cover earlier ones. So \"Go on\" hides
        // \"Below\", and \"Buy\" will hide both.
        _player.Show(new Widget { Anchor = Anchor.Fill, Children = [ground, first, next] });
        _player.Step(20);
        // Presses repeated four times a second are ignored for a while, then accepted.
        for (var i = 0; i < 4; i++)
            Press();
        Assert.Empty(_log);
        _player.Step(20);
        Press();
        // The press before has bought and removed the button, so this one meets \"Below\", which
        // has only just been uncovered, and is ignored.
        Press();
        Assert.Equal(["buy"], _log);
        _player.Step(20);
        Press();
        Assert.Equal(["buy", "below"], _log);

        // Takes 12 frames, or 0.24 seconds, and goes to the same point whichever button is there.
        void Press()
        {
            var at = ground.Placement.GetBounds().Centre;
            _player.Devices.Post(isFinger ? InputEvent.TouchDown(1, at) : InputEvent.MouseDown(at));
            _player.Step(2);
            _player.Devices.Post(isFinger ? InputEvent.TouchUp(1, at) : InputEvent.MouseUp(at));
            _player.Step(10);
        }
    }

    /// <summary>A button that appears where another one was just pressed is dimmed and ignores presses for half a second. Collecting one
    /// reward after the other needn't wait, as long as it costs nothing.</summary>
    [Theory]
    [InlineData("Again", "Create squad", false, false, true)]
    [InlineData("Again", "Create squad", false, false, false)]
    [InlineData("Buy", "Buy", true, false, false)]
    [InlineData("Collect", "Collect", false, true, true)]
    [InlineData("Collect", "Collect", false, true, false)]
    public void WhatLiesWhereAnotherWasPressedIsDimUntilItListens(string first, string next, bool isPaid, bool isQuick, bool isFinger)
    {
        // Both buttons lie at the centre. The second one appears only when the test activates it,
        // after the first has hidden itself.
        Promising other = new(next, isPaid) { Clicked = () => _log.Add("next"), Active = false }, own = new(first, isPaid);
        own.Clicked = () => own.Active = false;
        _player.Show(new Widget { Anchor = Anchor.Fill, Children = [own, other] });
        _player.Step(20);
        Press();
        // The other button may appear much later.
        _player.Step(100);
        other.Active = true;
        // 18 frames are 0.36 seconds, less than the half second. Only a button with the same
        // promise that costs nothing listens already.
        _player.Step(18);
        Assert.Equal(isQuick, !other.IsDim);
        Press();
        Assert.Equal(isQuick ? 1 : 0, _log.Count);
        _player.Step(30);
        Assert.False(other.IsDim);
        // By now every kind of button listens. The quick one has counted the press before as well,
        // so it has one more.
        Press();
        Assert.Equal(isQuick ? 2 : 1, _log.Count);

        void Press()
        {
            var at = _player.Canvas.Placement.GetBounds().Centre;
            _player.Devices.Post(isFinger ? InputEvent.TouchDown(1, at) : InputEvent.MouseDown(at));
            _player.Devices.Post(isFinger ? InputEvent.TouchUp(1, at) : InputEvent.MouseUp(at));
            _player.Step();
        }
    }

    /// <summary>A window asks for confirmation at the place where the player keeps firing. However long he fires, only a press after a
    /// pause counts.</summary>
    [Theory]
    [InlineData("mouse")]
    [InlineData("finger")]
    [InlineData("Space")]
    [InlineData("Enter")]
    public void WhatCostsWaitsUntilNobodyFiresAnyMore(string by)
    {
        var offer = new Promising("Buy", isPaid: true) { Active = false };
        // Writes down its text before it changes it, so the log tells which of the two offers was
        // accepted. With the text the promise changes too, and the wait begins anew.
        offer.Clicked = () =>
        {
            _log.Add(offer.Text);
            offer.Text = "Pay";
        };
        _player.Show(new Widget { Anchor = Anchor.Fill, Children = [offer] });
        offer.Active = true;
        _player.Step();
        // None of the 40 shots counts, though the volley lasts far longer than half a second,
        // since each ignored shot prolongs the wait.
        Fire();
        Assert.Empty(_log);
        // 26 frames are 0.52 seconds, a pause just long enough. The first shot of the next volley
        // buys, and the other 39 meet the changed offer and are ignored.
        _player.Step(26);
        Fire();
        Assert.Equal(["Buy"], _log);
        _player.Step(26);
        Press();
        Assert.Equal(["Buy", "Pay"], _log);

        void Fire()
        {
            for (var shot = 0; shot < 40; shot++)
            {
                Press();
                // Pauses of 0 to 18 frames, at most 0.36 seconds, so that no regular beat is
                // needed to be taken for firing.
                _player.Step(shot % 19);
            }
        }

        void Press()
        {
            var at = _player.Canvas.Placement.GetBounds().Centre;
            var (down, up) = by switch
            {
                "mouse" => (InputEvent.MouseDown(at), InputEvent.MouseUp(at)),
                "finger" => (InputEvent.TouchDown(1, at), InputEvent.TouchUp(1, at)),
                _ => (InputEvent.KeyDown(Enum.Parse<Key>(by)), InputEvent.KeyUp(Enum.Parse<Key>(by))),
            };
            // The focus has been on the offer before.
            if (by is "Space" or "Enter" && !Focus.Current.IsAt(offer))
                _player.Press(Key.Tab);
            _player.Devices.Post(down);
            _player.Step();
            _player.Devices.Post(up);
            _player.Step();
        }
    }

    /// <summary>The question whether to pay opens elsewhere. A player who knows it is there in less than half a second.</summary>
    [Fact]
    public void AQuickWayFromOnePriceToTheNextCounts()
    {
        Promising yes = new("Yes", isPaid: true) { Position = new(300, 0), Active = false, Clicked = () => _log.Add("bought") };
        var offer = new Promising("Buy", isPaid: true) { Position = new(-300, 0), Clicked = () => yes.Active = true };
        _player.Show(new Widget { Anchor = Anchor.Fill, Children = [offer, yes] });
        _player.Step(40);
        _player.Click(offer);
        // 17 frames are 0.34 seconds. That is enough here, because the question is 600 units away
        // from the button that opened it, and nothing was pressed at its place.
        _player.Step(17);
        _player.Click(yes.Placement.GetBounds().Centre);
        Assert.Equal(["bought"], _log);
    }

    /// <summary>During a hang, the second click is read in the frame in which the first one opens the question.</summary>
    [Fact]
    public void ADoubleClickDoesNotAnswerTheQuestionItOpens()
    {
        Promising yes = new("Yes", isPaid: true) { Active = false, Clicked = () => _log.Add("bought") };
        var offer = new Promising("Buy", isPaid: true) { Clicked = () => yes.Active = true };
        _player.Show(new Widget { Anchor = Anchor.Fill, Children = [offer, yes] });
        _player.Step(40);
        // Both clicks are waiting when the only frame runs. The first one opens the question at
        // the same place, and the second must not reach it.
        for (var click = 0; click < 2; click++)
        {
            _player.Devices.Post(InputEvent.MouseDown(offer.Placement.GetBounds().Centre));
            _player.Devices.Post(InputEvent.MouseUp(offer.Placement.GetBounds().Centre));
        }
        _player.Step();
        Assert.Equal((true, 0), (yes.Active, _log.Count));
    }

    [Fact]
    public void AButtonThatWasHiddenWhileItWasDimComesBackBright()
    {
        var button = _player.Show(new Button("Buy"));
        button.IgnorePresses();
        _player.Step(5);
        // Hidden after 0.1 seconds, in the middle of the wait. The wait must not go on from there
        // when the button returns, nor leave it dim.
        button.Object.Active = false;
        _player.Step(60);
        button.Object.Active = true;
        _player.Step(2);
        Assert.False(button.IsDim);
    }

    [Theory]
    [InlineData(2)]
    [InlineData(5)]
    public void QuickClicksPayOnce(int clicks)
    {
        var offer = _player.Show(new Promising("Buy", isPaid: true) { Clicked = () => _log.Add("bought") });
        _player.Click(offer);
        for (; clicks > 1; clicks--)
        {
            // The clicks follow each other every 10 frames, or 0.2 seconds. The last of five comes
            // 0.8 seconds after the first and is still ignored, so the ignored ones prolong the
            // wait.
            _player.Step(8);
            _player.Click(offer.Placement.GetBounds().Centre);
        }
        Assert.Equal(["bought"], _log);
        _player.Step(20);
        _player.Click(offer.Placement.GetBounds().Centre);
        Assert.Equal(["bought", "bought"], _log);
    }

    /// <summary>A large window takes half a second to open. Meanwhile the player has clicked once more.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhatWasPressedBeforeTheWindowWasDrawnIsNotMeantForIt(bool isPaid)
    {
        var button = _player.Show(new Promising("Go", isPaid) { Clicked = () => _log.Add("pressed") });
        // A single frame of half a second. Its length alone must not count as time in which the
        // player has seen the button.
        Press(0.5);
        Press(0.1);
        Assert.Empty(_log);
        _player.Step(40);
        Press(0.02);
        Assert.Equal(["pressed"], _log);

        // Posts the press and the release together and then runs one frame of the given length in
        // seconds.
        void Press(double frame)
        {
            _player.Devices.Post(InputEvent.MouseDown(button.Placement.GetBounds().Centre));
            _player.Devices.Post(InputEvent.MouseUp(button.Placement.GetBounds().Centre));
            _player.Step(1, frame);
        }
    }

    /// <summary>After each press, the next row slides to the place of the one before, or appears there.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void EqualRowsCanBeCollectedWithoutAPause(bool slides)
    {
        var row = _player.Show(new Promising("Collect", isPaid: false));
        row.Clicked = () =>
        {
            _log.Add("collected");
            (row.Position, row.Active) = (new(0, -200), slides);
        };
        _player.Step(20);
        for (var press = 0; press < 4; press++)
        {
            _player.Click(_player.Canvas.Placement.GetBounds().Centre);
            _player.Step(8);
            (row.Position, row.Active) = (default, true);
            // With the frames of the click the presses are 18 frames or 0.36 seconds apart. All
            // four count, since the rows promise the same and cost nothing.
            _player.Step(8);
        }
        Assert.Equal(4, _log.Count);
    }

    /// <summary>A strip brings the chosen card to its middle. Below the pointer it has a gap then, and the next card beside that.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ADoubleClickChoosesOneCardOfAStripThatRolls(bool isFinger)
    {
        var cards = new RowList<Button>(() => new Button { Height = 100 });
        var strip = new ScrollView { Size = new(400, 500), Content = cards };
        cards.Show(Enumerable.Range(0, 20).ToList(), (card, i) => card.Clicked = () =>
        {
            _log.Add($"{i}");
            // Sends the strip to its other end, so that another card comes to lie below the
            // pointer.
            strip.ScrollPosition = default;
        });
        _player.Show(strip);
        _player.Step(20);
        Press(-28);
        _player.Step(12);
        // Eight units lower than the first press, as a hand is never quite still. Neither this
        // press nor the next one may choose a card.
        Press(-36);
        _player.Step(12);
        Press(-36);
        Assert.Single(_log);
        _player.Step(20);
        Press(-36);
        Assert.Equal(2, _log.Count);

        void Press(float height)
        {
            var at = strip.Placement.GetBounds().Centre + new Vector2(0, height);
            _player.Devices.Post(isFinger ? InputEvent.TouchDown(1, at) : InputEvent.MouseDown(at));
            _player.Devices.Post(isFinger ? InputEvent.TouchUp(1, at) : InputEvent.MouseUp(at));
            _player.Step();
        }
    }

    /// <summary>Each press refreshes the window, which hides the row for a moment.</summary>
    [Fact]
    public void ARowThatIsFilledAgainListensAtOnce()
    {
        var more = _player.Show(new Button("+"));
        more.Clicked = () =>
        {
            _log.Add("more");
            // Hidden and shown again within one handler, so no frame is ever drawn without it.
            // That must not count as a new appearance: the click 6 frames later is accepted.
            more.Active = false;
            more.Active = true;
        };
        _player.Click(more);
        _player.Step(6);
        _player.Click(more.Placement.GetBounds().Centre);
        Assert.Equal(2, _log.Count);
    }

    /// <summary>The window loses the focus while a button is pressed, and the release goes to another program.</summary>
    [Fact]
    public void ACancelledMouseHoldsAndClicksNothing()
    {
        var button = _player.Show(new Button("Hold") { Clicked = () => _log.Add("clicked") });
        _player.Step(20);
        var at = button.Placement.GetBounds().Centre;
        _player.Devices.Post(InputEvent.MouseDown(at));
        _player.Step();
        // No release is posted after this. The cancellation alone has to end the hold, in the
        // button as well as in Devices, and must not be taken for a click.
        _player.Devices.Post(InputEvent.MouseCancelled(at));
        _player.Step();
        Assert.False(button.IsHeld || _player.Devices.IsHeld(MouseButton.Left));
        Assert.Empty(_log);
    }

    [Fact]
    public void FingersPressApartFromOneAnother()
    {
        var left = new Button("Left") { Position = new(-300, 0), Clicked = () => _log.Add("left") };
        var right = new Button("Right") { Position = new(300, 0), Clicked = () => _log.Add("right") };
        _player.Show(left);
        _player.Show(right);
        _player.Step(20);
        _player.Devices.Post(InputEvent.TouchDown(1, left.Placement.GetBounds().Centre));
        _player.Devices.Post(InputEvent.TouchDown(2, right.Placement.GetBounds().Centre));
        _player.Step();
        Assert.True(left.IsHeld && right.IsHeld);
        Assert.Equal([TouchPhase.Began, TouchPhase.Began], _player.Devices.Touches.Select(t => t.Phase));
        // The first finger is cancelled and the second one lifted in the same frame. Only the
        // lifted one clicks, though both buttons were held.
        _player.Devices.Post(InputEvent.TouchCancelled(1));
        _player.Devices.Post(InputEvent.TouchUp(2, right.Placement.GetBounds().Centre));
        _player.Step();
        Assert.Equal(["right"], _log);
        Assert.False(left.IsHeld);
        // Ended touches are gone from the list after one more frame.
        _player.Step();
        Assert.Empty(_player.Devices.Touches);
    }

    /// <summary>
    /// A button whose promise is its text at the moment, so that a new text makes it a new offer.
    /// The price is fixed when it is made.
    /// </summary>
    private sealed class Promising(string text, bool isPaid) : Button(text)
    {
        protected internal override string? Promise => Text;

        protected internal override bool IsPaid => isPaid;
    }

    /// <summary>Disables the button while it is held.</summary>
    private sealed class Lock(List<string> log) : Component, IPointerDown, IPointerUp
    {
        public void OnPointerDown(PointerEvent pointer)
        {
            log.Add("locked");
            // Found on the object that the component was added to, so the lock only works on a
            // button.
            Get<Button>()!.Interactable = false;
        }

        public void OnPointerUp(PointerEvent pointer)
        {
            log.Add("unlocked");
            Get<Button>()!.Interactable = true;
        }
    }
}
