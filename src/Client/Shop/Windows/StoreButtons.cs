/*
 * Puts the store's button on the home screen, opens the store window from it, and turns its alert
 * on or off from StoreNews at each refresh.
 */
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Tracking;
using Duskroll.Ui;

namespace Duskroll.Shop.Windows;

[HomePart(HomeEdge.Bottom, 50)]
public sealed class StoreButton : HomeButton
{
    private (bool Crate, bool Gold) _videos;

    public StoreButton() : base("store", Texts.Store) => Components.Add(new DebtController());

    protected override void Open(ScreenManager menus)
    {
        menus.AppendWindow(menus.Take<StoreWindow>());
        Analytics.StoreButtonClicked("BottomBar");
    }

    /// <summary>Videos become available without a change of the profile.</summary>
    protected override void OnFrame()
    {
        base.OnFrame();
        if (StoreWindow.Videos is var videos && videos == _videos)
            return;
        // Stored before the profile is checked, so a change seen while there is no profile causes
        // no refresh later.
        _videos = videos;
        if (App.UserProfile is { } profile)
            Refresh(profile);
    }

    protected override void Refresh(LocalProfile profile) => Alert.IsOn = StoreNews.IsAny(profile);
}
