/*
 * Drives the options window through clicks and simulated frames, then checks what reached the
 * host's sound output, graphics, clipboard and preferences. Most tests open the window with
 * Manager.OpenOptions and run 30 short frames before they press anything. Speak changes the
 * language from inside the window and waits for the new garage, while Kept reads a stored number
 * as text, so that a key that was never saved differs from a saved 0.
 */
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Sound;
using Duskroll.Engine.Storage;
using Duskroll.Engine.Web;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Tests.Ui;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Home;

public sealed class OptionsWindowTests : WindowTest
{
    [Fact]
    public void WhatIsChangedWorksAtOnceAndIsKept()
    {
        Manager.OpenOptions();
        Frames(30, 0.02);
        var options = Manager.Options;
        // Neither key exists yet, so the values found further down can only come from the presses.
        Assert.Equal((1, "", ""), (Host.Get<AudioOutput>().Volume, Kept("AudioEnabled"), Kept("QualityOptions")));

        var switches = options.Object.GetAllBelow<Toggle>();
        Press(switches[0]);
        // The first switch mutes the output and also locks the second one. The music setting
        // itself stays on, as the next check shows.
        Assert.Equal((0, "0", false), (Host.Get<AudioOutput>().Volume, Kept("AudioEnabled"), switches[1].Placement.IsInteractable));
        Assert.True(App.MusicEnabled);

        // The quality is saved only when the player stays with it for some time, but applied at once.
        Choose("Ultra");
        // Ultra gets 40 frames of 0.1 s, about 4 seconds, and Low then gets 2 before the check
        // finds nothing stored. Another 60 frames bring Low to about 8 seconds, and its level 0 is
        // stored.
        Frames(40, 0.1);
        Choose("Low");
        Frames(20, 0.1);
        Assert.Equal((0, ""), (Host.Get<Graphics>().Level, Kept("QualityOptions")));
        Frames(60, 0.1);
        Assert.Equal("0", Kept("QualityOptions"));

        Press("Copy");
        Assert.Equal(App.Env.PublicGUID, IClipboard.Of(Host).Text);
        Press("My data");
        Assert.Contains(
            App.UserProfile!.Nickname,
            Manager.Take<PlayerStoredDataWindow>().Object.GetAllBelow<Label>().Select(label => label.Text).Aggregate(string.Concat));

        void Choose(string quality)
        {
            options.Object.GetAllBelow<Label>().First(label => label.Text == quality).GetAbove<Button>()!.Click();
            // Three frames of 0.02 s hardly add to the trial period that the test measures.
            Frames(3, 0.02);
        }
    }

    [Fact]
    public void NoWindowOpensWhenTheAnswerComesAfterThePlayerHasLeft()
    {
        Manager.OpenOptions();
        Frames(30, 0.02);
        // No frames run between this click and the change of screen, so the request is still under
        // way when the player leaves. Settle and the frames after it give the answer time to
        // arrive.
        Manager.Object.GetAllBelow<Label>().First(static label => label.Text == "My data").GetAbove<Button>()!.Click();
        Manager.ShowScreen(Manager.BootScreen);
        Settle();
        Frames(30, 0.02);
        Assert.False(Manager.Take<PlayerStoredDataWindow>().ActiveInScene);
    }

    /// <summary>Without a browser, the address can be copied and opened on another device.</summary>
    [Theory]
    [InlineData("Website", "game.html")]
    [InlineData("Privacy", "Privacy_Policy.html")]
    public void WithoutABrowserAPagesAddressCanBeCopied(string link, string page)
    {
        // Has to replace the host's browser before the link is pressed, since opening the page
        // must fail for the pop-up to appear.
        Host.Put<Browser>(new MissingBrowser());
        App.Env._assetsUrl = "http://127.0.0.1/";
        Manager.OpenOptions();
        Frames(30, 0.02);
        Press(link);
        var popup = Host.Scenes.FindAll<PopUpBuilder>()[^1];
        // Exactly one label may contain the page's file name. Its whole text is the address that
        // the clipboard must hold afterwards.
        var address = Assert.Single(popup.GetAllBelow<Label>(), label => label.Text.Contains(page)).Text;
        Press(popup.GetAllBelow<Label>().Single(static label => label.Text == "Copy").GetAbove<Button>()!);
        Assert.Equal(address, IClipboard.Of(Host).Text);
    }

    [Fact]
    public void TheSwitchForTheWholeScreenFollowsTheKeyForIt()
    {
        Manager.OpenOptions();
        Frames(30, 0.02);
        var graphics = Host.Get<Graphics>();
        var whole = Manager.Options.GetAllBelow<OptionRow>().Single(row => row.Title == "Full screen").GetAllBelow<Toggle>().Single();
        Press(whole);
        Assert.True(graphics.FullScreen);
        // Changes the mode without touching the switch, as the key does. The switch has to follow
        // within a single frame.
        graphics.FullScreen = false;
        Frames(1);
        Assert.False(whole.IsOn);
    }

    /// <summary>The new quality is saved although the menus or the game close before the trial period ends.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AQualityIsKeptByWhoLeavesAtOnce(bool isClosed)
    {
        Manager.OpenOptions();
        Frames(30, 0.02);
        Press("Low");
        // Nothing runs after Host.Quit, so the quality must be stored by the time it returns.
        // Destroyed menus get another 60 frames before the check.
        if (isClosed)
        {
            Host.Quit();
        }
        else
        {
            Manager.Object.Destroy();
            Frames(60, 0.1);
        }
        Assert.Equal("0", Kept("QualityOptions"));
    }

    [Fact]
    public void AnotherLanguageIsReadWithoutANewStart()
    {
        Speak("Deutsch");
        Assert.Contains(Host.Scenes.FindAll<Label>(), static label => label.Text == "Modus wählen");
        Assert.Equal("de", Host.Get<Preferences>().GetText(App.ChosenLanguageKey));
    }

    [Fact]
    public void InArabicTheMenusBeginAtTheRight()
    {
        Speak("العربية");
        var home = Host.Scenes.FindAll<MainButton>().First(static button => button.ActiveInScene);
        // In a mirrored layout the main button lies on the left, so even its right edge may not
        // pass the middle: at most 960 on a display 1920 wide.
        Assert.InRange(home.Placement.GetBounds().Right, 0, Host.Get<Display>().Width / 2);
        // This text is formatted with the current culture, so the check fails if choosing Arabic
        // also changes the separators of numbers.
        Assert.Equal("1,234.5", $"{1234.5:N1}");
    }

    /// <summary>Menus that are fading out would otherwise be mirrored.</summary>
    [Fact]
    public void TheFormerMenusKeepTheirLanguage()
    {
        Host.Scenes.Register(App.MenusScene, GarageHome.Open);
        OptionsWindow.SetLanguageTo("ar");
        // Stops at the first frame in which the display runs from the right. The old manager must
        // be gone by then, or it would be seen mirrored.
        FramesUntil(() => Host.Get<Display>().FromRight);
        Assert.False(Manager.Exists());
    }

    /// <summary>
    /// Works only while the menus are in English, because it presses that label to reach the list
    /// of languages. The scene is registered first, so that the change of language can load the
    /// menus again.
    /// </summary>
    private void Speak(string language)
    {
        Host.Scenes.Register(App.MenusScene, GarageHome.Open);
        Manager.OpenOptions();
        Frames(30, 0.02);
        Press("English");
        Press(language);
        FramesUntil(() => Host.Scenes.Find<GarageHome>() != null && !App.ScreenOverlay.IsFading());
    }

    /// <summary>
    /// Suits only keys that hold whole numbers; the chosen language is read with GetText instead.
    /// The "is var" pattern always matches and merely names the preferences.
    /// </summary>
    private string Kept(string key) => Host.Get<Preferences>() is var kept && kept.Has(key) ? $"{kept.GetInt(key)}" : "";

    private sealed class MissingBrowser : Browser
    {
        protected override void Launch(string address, Action? failed) => throw new InvalidOperationException("There is none");
    }
}
