/*
 * Drives the window for nickname and flag the way a player does, by text, button presses and
 * passing frames, and compares the outcome with the stored player that Kept returns. The tests go
 * through refused names, the last free change and a bought one, the choice of a flag, and the
 * first name of a newcomer. Open and Write bring the window into a known state, and they let
 * frames pass so that it has reacted before anything is checked.
 */
using Duskroll.Data;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Players.Windows;
using Duskroll.Server;
using Duskroll.Tests.Ui;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Players;

public sealed class NameAndFlagTests : WindowTest
{
    /// <summary>
    /// xUnit creates the class anew for each case, so each one starts with its own subscription.
    /// </summary>
    public NameAndFlagTests() => ProfileReporter.Subscribe(Profile);

    [Theory]
    [InlineData("ab", "At least three letters.")]
    [InlineData("   ", "At least three letters.")]
    [InlineData("a b", "At least three letters.")]
    [InlineData("e\u0301a", "At least three letters.")]
    [InlineData("Rookie", "Every newcomer is called that. Choose a name of your own.")]
    [InlineData("a\u202Ebc", "Others couldn’t read this name.")]
    public void WhatIsNoNameIsntTaken(string name, string why)
    {
        var window = Open();
        Write(window, name);
        Press("That’s me");
        Assert.True(Manager.IsOnTop(window));
        Assert.Contains(window.GetAllBelow<Label>(), label => label.ActiveInScene && label.Text == why);
        // The reason takes the place of the line about free changes, so both must not be visible
        // together.
        Assert.DoesNotContain(
            window.GetAllBelow<Label>(),
            static label => label.ActiveInScene && label.Text.StartsWith("Free changes", StringComparison.Ordinal));
        Assert.Equal("Wren", Kept().name);
        // The input field keeps the focus.
        Host.Get<Devices>().Post(InputEvent.Typed("!"));
        Frames(3);
        // The refused text stays as it was typed, neither trimmed nor cleared, and typing goes on
        // at its end.
        Assert.Equal(name + "!", window.GetBelow<InputField>()!.Text);
    }

    /// <summary>The last free change asks for a confirmation. After that, a change costs gold, and only for a different name.</summary>
    [Fact]
    public void TheLastFreeChangeIsToldAndOneMoreIsBought()
    {
        var window = Open();
        // Outer spaces are dropped and inner runs become one space, so this is kept as "Ana Bo".
        Write(window, "  Ana   Bo ");
        Press("That’s me");
        Assert.Equal("Wren", Kept().name);
        Press("That’s me");
        Assert.Equal(("Ana Bo", 0), (Kept().name, Kept().availableNicknameChanges));
        Assert.False(Manager.IsOnTop(window));

        window = Open();
        // Without free changes, the free button is still there while the name is unchanged. Typing
        // another name takes it away.
        Assert.True(Button(window, isPaid: false).ActiveInScene);
        Write(window, "Carl");
        var gold = Kept().hardCurrency;
        Assert.False(Button(window, isPaid: false).ActiveInScene);
        // Called directly, since the button can't be pressed now. The name has to stay and the
        // window has to remain open.
        window.PressedOk();
        Assert.Equal(("Ana Bo", 0, true), (Profile.Nickname, Profile.AvaiableNicknameChanges, Manager.IsOnTop(window)));
        // Paying only buys a change: 100 hard currency go and the count rises from 0 to 1. The
        // name changes with the next press, which uses that change up.
        Press(Button(window, isPaid: true));
        Assert.Equal((gold - 100, 1), (Kept().hardCurrency, Kept().availableNicknameChanges));
        Press("That’s me");
        Assert.Equal(("Carl", "Carl", 0), (Kept().name, Profile.Nickname, Kept().availableNicknameChanges));
    }

    /// <summary>Flags are grouped by continent; "Back" leads to the continents, and then out.</summary>
    [Fact]
    public void AFlagIsChosenByContinent()
    {
        var window = Open();
        var picker = window.GetBelow<FlagSelectWindow>()!;
        Assert.Equal(Enum.GetValues<FlagData.Continent>(), picker.Items.Select(item => item.Continent));
        Press(picker.Items[3]);
        var names = picker.Items.Select(item => item.FlagData!.Name).ToList();
        // Only first letters are compared, so the order among flags with the same letter is left
        // open.
        Assert.Equal(names.Select(name => name[0]).Order(), names.Select(name => name[0]));
        // From the flags, Reset leads back to the continents, so item 3 is a continent again
        // below.
        picker.Reset();
        Frames(30, 0.02);
        Press(picker.Items[3]);
        var flag = picker.Items[2].FlagData!;
        Press(picker.Items[2]);
        Press("That’s me");
        // A new flag alone doesn't use up the free change.
        Assert.Equal((flag.UniqueId, "Wren", 1), (Kept().countryFlagId, Kept().name, Kept().availableNicknameChanges));

        var cancelled = 0;
        picker.CancelSelection += () => cancelled++;
        picker.Show();
        // Here the picker shows the continents, so the same call leaves it and raises
        // CancelSelection.
        picker.Reset();
        Assert.Equal(1, cancelled);
    }

    /// <summary>A newcomer has to choose a name, and is asked until then.</summary>
    [Fact]
    public void TheFirstNameHasNoWayBack()
    {
        Change(
            static player =>
                (player.User.finishedEditUserTutorial, player.User.name, player.User.availableNicknameChanges) = (false, "Rookie", 2));
        Fetch();
        ProfileReporter.Subscribe(Profile);
        EditNameTutorialWindow.Ask();
        FramesUntil(() => Manager.Top!.Windows is [EditNameTutorialWindow]);
        Frames(30, 0.02);
        // Escape must not close the window; it still has to be the single one after the frames.
        Manager.Escape();
        Frames(30, 0.02);
        var window = Assert.IsType<EditNameTutorialWindow>(Assert.Single(Manager.Top!.Windows));
        Assert.Equal("", window.GetBelow<InputField>()!.Text);
        // The input field has the focus from the start.
        Host.Get<Devices>().Post(InputEvent.Typed("Newcomer"));
        Frames(3);
        Press("That’s me");
        Assert.Equal(("Newcomer", true, 1), (Kept().name, Kept().finishedEditUserTutorial, Kept().availableNicknameChanges));
        // Once the tutorial is finished, asking again opens nothing.
        EditNameTutorialWindow.Ask();
        Assert.Empty(Manager.GetWindows());
    }

    private EditNameTutorialWindow Open()
    {
        EditNameTutorialWindow.Open();
        Frames(30, 0.02);
        return Manager.Take<EditNameTutorialWindow>();
    }

    private void Write(EditNameTutorialWindow window, string name)
    {
        window.GetBelow<InputField>()!.Text = name;
        Frames(3);
    }

    /// <summary>
    /// Only the paid button has a Run. Inactive buttons are searched too, since the tests check
    /// that a button is hidden; Single fails unless exactly one fits.
    /// </summary>
    private static MainButton Button(EditNameTutorialWindow window, bool isPaid) =>
        window.GetAllBelow<MainButton>(inactive: true).Single(button => button.Run != null == isPaid);
}
