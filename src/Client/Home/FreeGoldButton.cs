using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Services.Ads;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Home;

/// <summary>Gold for watching a video. During the cooldown the tile shows the time left.</summary>
[HomePart(HomeEdge.Left, 50)]
public sealed class FreeGoldButton : HomeButton
{
    private readonly VideoOffer _offer = new("", TimeSpan.FromMinutes(15), "Garage Gold", "Home Gold");

    /// <summary>No red warning near the end of the cooldown: red is hard to read on the grey tile, and nothing expires.</summary>
    public FreeGoldButton() : base("video", Texts.FreeGold) => (Time.Time.Ended, Time.Time.Warns) = (Update, false);

    public override bool IsThere => _offer.Placement != null;

    protected override void Open(ScreenManager menus) => _offer.Watch()?.OnFinished((Task _) => Update());

    protected override void Refresh(LocalProfile profile) => Update();

    private void Update()
    {
        Time.Until = _offer.PauseEnd;
        Interactable = Time.Until == null;
        Alert.IsOn = Interactable;
    }
}
