/*
 * Covers the ways in which the game tells the player something: the banner, the message sequence,
 * the toasts and the floating texts, as well as the counted block on input. Most tests post
 * messages, step the player by a number of frames and read the labels. The frame counts rest on 50
 * frames a second and lie just before and just after the moment when a text should change, so a
 * new display time needs new counts.
 */
using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Tests.Interface;
using Duskroll.Ui;
using Duskroll.Ui.Unused;

namespace Duskroll.Tests.Ui;

public sealed class MessageTests : IDisposable
{
    private readonly Player _player = new();

    public void Dispose() => _player.Dispose();

    [Fact]
    public void TheLastOfSeveralMessagesStays()
    {
        App.ShowMessage("one");
        App.ShowWarningMessage("two");
        App.ShowErrorMessage("three");
        var banner = _player.Host.Scenes.Find<GenericMessage>()!;
        // While others wait, a message gets a single frame. The last has nothing behind it and
        // keeps its full time: it is still there 92 frames after the start and gone after 107.
        _player.Step();
        Assert.Equal("one", banner.GetBelow<Label>()!.Text);
        _player.Step();
        Assert.Equal("two", banner.GetBelow<Label>()!.Text);
        _player.Step(90);
        Assert.Equal("three", banner.GetBelow<Label>()!.Text);
        Assert.Equal("icons/error", banner.GetBelow<Image>()!.Picture!.Path);
        _player.Step(15);
        Assert.Null(banner.GetBelow<Label>());
    }

    /// <summary>
    /// The time on screen depends on the text. The first is still there after 5.5 * 50 = 275
    /// frames, the second after 165, and both are gone half a second later.
    /// </summary>
    [Theory]
    [InlineData("The connection dropped. Check whether it worked before you try again.", 5.5)]
    [InlineData("连接断开了。再试之前，先看看是否已经成功。", 3.3)]
    public void ALongMessageStaysUntilItIsRead(string text, double seconds)
    {
        App.ShowMessage(text);
        _player.Step((int)(seconds * 50));
        var banner = _player.Host.Scenes.Find<GenericMessage>()!;
        Assert.Equal(text, banner.GetBelow<Label>()?.Text);
        _player.Step(25);
        Assert.Null(banner.GetBelow<Label>());
    }

    [Fact]
    public void ASequenceGoesOnByItselfAndBack()
    {
        var window = new MessageSequenceWindow();
        window.Messages.AddRange([Message("first", 1.5f), Message("second", 1.5f)]);
        _player.Show(window);
        // The window writes the next message into this same label, so it is looked up once.
        var label = window.GetAllBelow<Label>().First(l => l.Text == "first");
        // 1.5 seconds are 75 frames: the first text still stands after 74, and the second is there
        // after 77.
        _player.Step(74);
        Assert.Equal("first", label.Text);
        _player.Step(3);
        Assert.Equal("second", label.Text);
        _player.Step(100);
        // Next stops at the last message, and the surplus calls of Previous stop at the first.
        window.Next();
        Assert.Equal("second", label.Text);
        window.Previous();
        window.Previous();
        window.Previous();
        Assert.Equal("first", label.Text);

        static InfoMessage Message(string text, float time) =>
            new(new LocalizationKey(text, [new("en", text)])) { Auto = true, DisplayTime = time };
    }

    /// <summary>
    /// Two near misses: "+5" is only the beginning of "+50" with the same icon, and "+3" comes
    /// twice with different icons. The picture is used just when the texts are equal; otherwise
    /// both toasts are silver.
    /// </summary>
    [Theory]
    [InlineData("+50", "+5", "gold")]
    [InlineData("+3", "+3", "gold")]
    public void OnlyTheSameOfTheSameIsARepeat(string first, string second, string picture)
    {
        var toasts = _player.Show(new NotificationsController());
        toasts.AddNotification(first, Icons.Get("silver"), NotificationsController.MessageType.TextIcon, 4);
        toasts.AddNotification(second, Icons.Get(first == second ? picture : "silver"), NotificationsController.MessageType.TextIcon, 4);
        _player.Step(30);
        // A toast that had counted a repeat would end in "(1)" and not match.
        Assert.Contains(toasts.GetAllBelow<Label>(), label => label.Text == first);
    }

    [Fact]
    public void ToastsComeOneAfterTheOtherAndRepeatsAreCounted()
    {
        var toasts = _player.Show(new NotificationsController());
        toasts.AddNotification("You earned 40 silver", 4);
        toasts.AddNotification("You earned 40 silver", 4);
        toasts.AddNotification("Level up", Icons.Get("selected"), NotificationsController.MessageType.IconText, 4);
        _player.Step(10);
        // The number counts the repeats, not the messages: two equal ones give (1).
        Assert.Equal(["You earned 40 silver (1)"], Shown());
        // Four seconds are 200 frames, so the first toast is still there after 180 and has made
        // way after 230.
        _player.Step(170);
        Assert.Equal(["You earned 40 silver (1)"], Shown());
        _player.Step(50);
        Assert.Equal(["Level up"], Shown());
        toasts.Locked = true;
        _player.Step(1000);
        // The lock hides the toast but does not end it: after 20 seconds its state is still
        // "Shown", at alpha 0.
        Assert.Equal(("Shown", 0), (toasts.Get<Animator>()!.State, toasts.Alpha));
        toasts.Locked = false;
        _player.Step(300);
        Assert.Equal("Hiding", toasts.Get<Animator>()!.State);
        // A controller that has already hidden itself must come back for a new toast.
        toasts.AddNotification("Much later", 4);
        _player.Step(100);
        Assert.Equal(["Much later"], Shown());
        Assert.Equal(1, toasts.Alpha);

        string[] Shown() => [.. toasts.GetAllBelow<Label>().Select(l => l.Text)];
    }

    [Fact]
    public void OnlyAFewTextsFloatAtATime()
    {
        var place = _player.Show(new Widget());
        var feedback = place.Object.Add(new QuickMessageFeedback());
        // Halving the index gives +0, +0, +1, +1, +2, +2, +3, which are four different texts.
        for (var i = 0; i < 7; i++)
            feedback.ShowMessage($"+{i / 2}", place.Object);
        // A repeated text only shakes instead of appearing again.
        Assert.Equal(4, place.GetAllBelow<Label>().Count);
        for (var i = 0; i < 7; i++)
            feedback.ShowMessage($"-{i}", place.Object);
        // Seven new texts join the four, but no more than six float at once.
        Assert.Equal(6, place.GetAllBelow<Label>().Count);
        // The texts last two seconds: all are there after 99 frames and none after 102.
        _player.Step(99);
        Assert.Equal(6, place.GetAllBelow<Label>().Count);
        _player.Step(3);
        Assert.Empty(place.GetAllBelow<Label>());
        feedback.ShowMessage("last", place.Object);
        feedback.Enabled = false;
        Assert.Empty(place.GetAllBelow<Label>());
    }

    [Fact]
    public void BlockedInputComesBackWithTheLastRelease()
    {
        var clicks = 0;
        var button = _player.Show(new Button("Go") { Clicked = () => clicks++ });
        // Blocks are counted, so two calls of Disable need two of Enable before a click gets
        // through.
        UIDisableInput.Disable();
        UIDisableInput.Disable();
        UIDisableInput.Enable(true);
        _player.Click(button);
        Assert.Equal(0, clicks);
        UIDisableInput.Enable(true);
        _player.Click(button);
        Assert.Equal(1, clicks);
    }
}
