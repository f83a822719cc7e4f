/*
 * Opens the rating popup for a player with 5 battles and a score of 40, then calls Press 0.6 s
 * later. The base page presses nothing; the derived one goes on to the text field.
 */
using Duskroll.Engine.Interface;
using Duskroll.Gallery.Windows;
using Duskroll.Players;
using Duskroll.Services.Windows;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Gallery.Home;

internal class RatingPage : WindowPage
{
    public override string Name => "screens/rating";

    public override Type Window => typeof(RatingPopUpScreen);

    public override float ShotAfter => 2;

    protected override void Open(ScreenManager manager)
    {
        var player = App.UserProfile!;
        // Copies the stats with two values changed, so the others stay as they were.
        player.Stats = player.Stats with { Battles = 5, Score = 40 };
        var popup = manager.Take<RatingPopUpScreen>();
        popup.Init(hardMessage: false);
        manager.AppendWindow(popup);
        manager.After(0.6f, () => Press(popup));
    }

    protected virtual void Press(RatingPopUpScreen popup)
    {
    }
}

/// <summary>A low rating, after which the player can write what is missing.</summary>
internal sealed class FewStarsPage : RatingPage
{
    public override string Name => "screens/rating-words";

    protected override void Press(RatingPopUpScreen popup)
    {
        popup.ChooseRating(3);
        // The button is looked up again for each click, and the text field only after both, so
        // that each step acts on what the popup shows then.
        popup.GetBelow<MainButton>()!.Click();
        popup.GetBelow<MainButton>()!.Click();
        popup.GetBelow<InputField>()!.Text = "More maps with trees. And a button that lets me wave at somebody who fought well.";
    }
}
