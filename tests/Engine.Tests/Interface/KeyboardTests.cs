/*
 * Checks how keys, typed text and input methods reach buttons and text fields. The tests show
 * widgets through a Player, post input to its devices and step it, then compare the field's text
 * or the log that the widgets' callbacks fill. Input that is posted takes effect with the next
 * step, so the order of posting and stepping is part of each test. What the game itself sees of
 * the keys is read from the same devices.
 */
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;

namespace Duskroll.Engine.Tests.Interface;

public sealed class KeyboardTests : IDisposable
{
    /// <summary>
    /// The test framework makes a new instance of the class for each test, so neither the player
    /// nor the log carries over.
    /// </summary>
    private readonly Player _player = new();
    private readonly List<string> _log = [];

    public void Dispose() => _player.Dispose();

    [Fact]
    public void TabArrowsAndEnterReachEveryControl()
    {
        var grid = new GridLayout { CellSize = new(200, 80), Spacing = new(10), Columns = 2 };
        foreach (var name in new[] { "a", "b", "c", "d" })
            grid.Object.AddChild(new Button(name) { Clicked = () => _log.Add(name) }.Object);
        _player.Show(grid);
        _player.Step(20);
        ((Button)grid.Children[1]).Interactable = false;
        // Nothing has the focus yet and no button takes Enter by itself, so this press goes
        // nowhere.
        _player.Press(Key.Enter);
        Assert.Empty(_log);
        // The grid is a b over c d, with b disabled. Tab goes to a, then past b to c; Right and
        // Left go to d and back, Up to a, and Tab to c again.
        foreach (var key in new[] { Key.Tab, Key.Tab, Key.Right, Key.Left, Key.Up, Key.Tab })
        {
            _player.Press(key);
            _player.Press(Key.Enter);
        }
        Assert.Equal(["a", "c", "d", "c", "a", "c"], _log);
        // Going backwards from c also skips b and ends at a, which Space presses as Enter does.
        _player.Press(Key.Tab, KeyModifiers.Shift);
        _player.Press(Key.Space);
        Assert.Equal("a", _log[^1]);
    }

    /// <summary>Tab skips controls outside the window, controls in a list there, and invisible ones, even if they take Enter.</summary>
    [Fact]
    public void TheKeyboardReachesOnlyWhatIsSeen()
    {
        Button Make(string name) => new(name) { Size = new(200, 80), TakesEnter = true, Clicked = () => _log.Add(name) };
        var (seen, parked, faded, listed) = (Make("seen"), Make("parked"), Make("faded"), Make("listed"));
        parked.Position = new(5000, 0);
        (faded.Position, faded.Alpha) = (new(0, 200), 0);
        // The ground reaches 100 units past the window on each side. It is a button too, but
        // neither Tab nor the arrows may lead to it, or "ground" would turn up in the log.
        var ground = new Button { Anchor = Anchor.Fill, Margins = new(-100), Clicked = () => _log.Add("ground") };
        seen.Position = new(300, 0);
        var list = new ScrollView { Position = new(-5000, 0), Size = new(400), Content = listed };
        _player.Show(new Widget { Anchor = Anchor.Fill, Children = [ground, seen, parked, faded, list] });
        _player.Step(60);
        // This first Enter comes before any focus and is taken by the visible button through
        // TakesEnter. With the five rounds below that makes six entries.
        _player.Press(Key.Enter);
        foreach (var key in new[] { Key.Tab, Key.Tab, Key.Right, Key.Left, Key.Up })
        {
            _player.Press(key);
            _player.Press(Key.Enter);
        }
        Assert.Equal(Enumerable.Repeat("seen", 6), _log);
    }

    /// <summary>A player who drives with the arrows and fires with Space doesn't press anything in a window that opens, until he
    /// pauses.</summary>
    [Fact]
    public void WhoStillFightsPressesNothing()
    {
        _player.Press(Key.Space);
        var again = _player.Show(new Button("Again") { ReadTime = 1, TakesEnter = true, Clicked = () => _log.Add("again") });
        // A repeated key was already down before the window opened, so it must not move the focus
        // to the button.
        _player.Devices.Post(InputEvent.KeyDown(Key.Left, repeated: true));
        _player.Step();
        Assert.False(Focus.Current.IsAt(again));
        // The steps in this loop add up to more than the 60 that suffice below, yet nothing is
        // pressed: what counts is the time without input, not the time since the window opened.
        // Clicks are held back like keys.
        for (var shot = 0; shot < 8; shot++)
        {
            _player.Press(Key.Left);
            _player.Press(Key.Space);
            _player.Click(again.Placement.GetBounds().Centre);
            _player.Step(10);
        }
        Assert.Empty(_log);
        _player.Step(60);
        _player.Press(Key.Enter);
        Assert.Equal(["again"], _log);
    }

    [Fact]
    public void AFieldIsWrittenInto()
    {
        var field = _player.Show(
            new InputField { Limit = 12, Changed = _log.Add, Ended = t => _log.Add($"ended {t}"), Submitted = t => _log.Add($"sent {t}") });
        _player.Click(field);
        _player.Type("Hello worm");
        _player.Press(Key.Backspace);
        // With "ld " the text has exactly 12 characters. The emoji no longer fits and is left out
        // whole, not cut in the middle.
        _player.Type("ld 👍🏽");
        Assert.Equal("Hello world ", field.Text);
        // Selects "world " with its trailing space, so that cutting leaves "Hello " and pasting at
        // the start gives "world Hello ".
        _player.Press(Key.Left, KeyModifiers.Control | KeyModifiers.Shift);
        _player.Press(Key.X, KeyModifiers.Control);
        _player.Press(Key.Home);
        _player.Press(Key.V, KeyModifiers.Control);
        Assert.Equal("world Hello ", field.Text);
        // This is AltGr on Windows.
        field.Limit = 13;
        // If this selected everything, the letter would replace the whole text. It goes in at the
        // caret instead, right after the pasted word, and the limit of 13 has room for just this
        // one.
        _player.Press(Key.A, KeyModifiers.Control | KeyModifiers.Alt);
        _player.Type("ą");
        Assert.Equal("world ąHello ", field.Text);
        _player.Press(Key.Backspace);
        // Changed has logged each edit so far; only the order of the two callbacks at the end
        // matters here.
        _log.Clear();
        _player.Press(Key.Enter);
        Assert.Equal(["ended world Hello ", "sent world Hello "], _log);
        // Enter has ended the editing, so this letter must not arrive.
        _player.Type("x");
        Assert.Equal("world Hello ", field.Text);
    }

    /// <summary>The first press opens a window that can be written into at once.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ADoubleClickLeavesTheFocusWhereItHasLed(bool isFinger)
    {
        // The field lies 200 units above the button, so the second press hits the window that now
        // covers the button, not the field. The focus must stay in the field all the same.
        var field = new InputField { Size = new(400, 80), Position = new(0, 200) };
        var window = new Widget { Anchor = Anchor.Fill, StopsPointer = true, Active = false, Children = [field] };
        var button = new Button("Write")
        {
            Size = new(200, 80), Clicked = () =>
            {
                window.Active = true;
                field.Edit();
            },
        };
        _player.Show(new Widget { Anchor = Anchor.Fill, Children = [button, window] });
        _player.Step(20);
        Press();
        Press();
        _player.Type("star");
        Assert.Equal("star", field.Text);

        void Press()
        {
            var at = button.Placement.GetBounds().Centre;
            _player.Devices.Post(isFinger ? InputEvent.TouchDown(1, at) : InputEvent.MouseDown(at));
            // Down and up are posted before a single step, so a whole press happens within one
            // frame.
            _player.Devices.Post(isFinger ? InputEvent.TouchUp(1, at) : InputEvent.MouseUp(at));
            _player.Step();
        }
    }

    [Fact]
    public void AnInputMethodComposesInPlace()
    {
        var field = _player.Show(new InputField { Text = "ab" });
        _player.Click(field);
        _player.Press(Key.Home);
        // Puts the caret between a and b, to show that the composed character lands there and not
        // at the end.
        _player.Press(Key.Right);
        _player.Devices.Post(InputEvent.Composing("ni", 2));
        _player.Step();
        // While something is composed, Backspace belongs to the input method: the field's text
        // keeps both letters, and doesn't contain "ni" either.
        _player.Press(Key.Backspace);
        Assert.Equal("ab", field.Text);
        _player.Devices.Post(InputEvent.Composing("", 0));
        _player.Type("你");
        Assert.Equal("a你b", field.Text);
        _player.Press(Key.Backspace);
        Assert.Equal("ab", field.Text);
    }

    /// <summary>Escape ends the composition only, as Enter does.</summary>
    [Fact]
    public void NothingThatIsBeingComposedIsLost()
    {
        var field = _player.Show(new InputField { Submitted = _log.Add });
        _player.Click(field);
        // Either key only confirms or drops the composition. The game doesn't see it, the field
        // isn't submitted and stays in editing, so each round adds one character.
        foreach (var key in (Key[])[Key.Enter, Key.Escape])
        {
            _player.Devices.Post(InputEvent.Composing("ni", 2));
            _player.Devices.Post(InputEvent.KeyDown(key));
            _player.Step();
            Assert.False(_player.Devices.IsPressed(key));
            _player.Devices.Post(InputEvent.Composing("", 0));
            _player.Type("你");
        }
        Assert.Equal(("你你", 0), (field.Text, _log.Count));
        _player.Devices.Post(InputEvent.Composing("好", 1));
        // A click elsewhere ends the editing, and what was being composed becomes text.
        _player.Click(new Vector2(10, 10));
        Assert.Equal("你你好", field.Text);
        _player.Click(field);
        _player.Devices.Post(InputEvent.Composing("吗", 1));
        _player.Step();
        // Losing the window's focus also turns the composition into text. Backspace then removes
        // just that character; had it been lost, the one before it would be missing.
        _player.Host.SetFocused(false);
        _player.Host.SetFocused(true);
        _player.Press(Key.Backspace);
        Assert.Equal("你你好", field.Text);
        // With nothing being composed, Escape leaves the field.
        _player.Press(Key.Escape);
        Assert.Null(_player.Host.Get<Focus>().Control);
    }

    [Theory]
    [InlineData("👨‍👩‍👧", "")]
    [InlineData("e\u0301te\u0301", "e\u0301t")]
    [InlineData("🇩🇪", "")]
    public void ACharacterOfSeveralPartsIsOne(string text, string rest)
    {
        var field = _player.Show(new InputField { Text = text });
        field.Edit();
        _player.Press(Key.Backspace);
        Assert.Equal(rest, field.Text);
        (field.Limit, field.Text) = (text.Length - 1, text);
        // The limit is assigned before the text and is one less than its length, so the cut would
        // fall inside the last character. That character goes as a whole: with accented letters, 5
        // units and a limit of 4 leave 3.
        Assert.Equal(rest, field.Text);
        (field.Limit, field.Text) = (0, text);
        _player.Press(Key.Backspace, KeyModifiers.Control);
        Assert.Equal("", field.Text);
    }

    [Fact]
    public void TheGameSeesNoKeyButEscapeWhileAFieldIsEdited()
    {
        var field = _player.Show(new InputField());
        _player.Devices.Post(InputEvent.KeyDown(Key.W));
        _player.Step();
        Assert.True(_player.Devices.IsHeld(Key.W));
        _player.Click(field);
        // The key is still down, but counts as released for the game once the editing starts.
        Assert.False(_player.Devices.IsHeld(Key.W));
        // The two calls run from left to right: the first Enter ends the editing and is kept from
        // the game, the second finds no field and is seen.
        Assert.Equal((false, true), (Sees(Key.Enter), Sees(Key.Enter)));
        _player.Click(field);
        // Escape ends the editing too, but the game sees it, and after it W as well.
        Assert.Equal((true, true), (Sees(Key.Escape), Sees(Key.W)));

        bool Sees(Key key)
        {
            _player.Devices.Post(InputEvent.KeyDown(key));
            _player.Step();
            var seen = _player.Devices.IsPressed(key);
            _player.Devices.Post(InputEvent.KeyUp(key));
            _player.Step();
            return seen;
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AFieldThatGoesAwayGivesTheKeysBack(bool forGood)
    {
        var field = _player.Show(new InputField { Ended = t => _log.Add(t) });
        _player.Click(field);
        _player.Type("half");
        _player.Show(new Panel { Anchor = Anchor.Fill });
        // The panel covers the field, so this text must not get into it.
        _player.Type("covered");
        if (forGood)
            field.Object.Destroy();
        else
            field.Active = false;
        _player.Step();
        // Ended comes exactly once, with the text from before the panel, whether the field is
        // destroyed or only switched off.
        Assert.Equal(["half"], _log);
        _player.Press(Key.W);
        Assert.False(_player.Devices.IsEditing);
    }
}
