using Duskroll.Crates.Windows;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Events.Windows;

/// Gives the player what the server has agreed to: it flies to where it is kept, and a crate opens before his eyes.
internal static class HandOver
{
    public static void Give(LocalProfile profile, Email.Annex bundle, ClanWarRewards? crates, Widget from)
    {
        profile.ApplyAnnexReward(bundle);
        profile.Touch();
        foreach (var item in BundleItem.Of(bundle).Take(3))
            FlyingGain.Show(from, item.Picture, 5);
        if (crates is { rewards: { Count: > 0 } opened })
        {
            opened.ForEach(rewards => profile.Reward(rewards, isDoubleChestReward: false));
            ChestOpeningView.Open(opened);
        }
        else
        {
            App.GarageAudio?.PlayPopUpOpen();
        }
    }
}
