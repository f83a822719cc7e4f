/*
 * Offers gold for a video and locks itself during the pause between two. Update copies the offer's
 * state to the tile, and runs when the profile changes, when a video's task finishes and when the
 * countdown ends.
 */
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Services.Ads;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Home;

/// Gold for watching a video; between two the tile tells how long it takes.
[HomePart(HomeEdge.Right, 50)]
public sealed class FreeGoldButton : HomeButton
{
    private readonly VideoOffer _offer = new("", TimeSpan.FromMinutes(15), "Garage Gold", "Home Gold");
    private readonly TimeChip _pause = new() { Anchor = Anchor.Top, Position = new(0, 14), Active = false };

    public FreeGoldButton() : base("video", Texts.FreeGold)
    {
        _pause.Time.Ended = Update;
        Object.AddChild(_pause.Object);
    }

    public override bool IsThere => _offer.Placement != null;

    /// <summary>
    /// When Watch returns null there is nothing to wait for, and the tile stays as it is.
    /// </summary>
    protected override void Open(ScreenManager menus) => _offer.Watch()?.OnFinished((Task _) => Update());

    protected override void Refresh(LocalProfile profile) => Update();

    private void Update()
    {
        _pause.Until = _offer.PauseEnd;
        // No end of a pause means that a video can be watched now, so the alert is lit just while
        // the button can be pressed.
        Interactable = _pause.Until == null;
        Alert.IsOn = Interactable;
    }
}
