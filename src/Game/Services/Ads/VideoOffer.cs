using Duskroll.Data;
using Duskroll.Engine.Storage;
using Duskroll.Players;

namespace Duskroll.Services.Ads;

/// <summary>A rewarded video in the menus, with a cooldown after each one. The cooldown is saved.</summary>
public sealed class VideoOffer(string key, TimeSpan pause, params string[] placements)
{
    /// <summary>Minimum of missing fuel for which a fuel video is offered.</summary>
    public const int CansForFuel = 3;

    /// <summary>The offer of fuel for a video, shared by all windows.</summary>
    public static VideoOffer Fuel => new("Fuel", TimeSpan.FromMinutes(5), "Fuel Refill");

    /// <summary>The first available placement; null when there is none. Called each frame, so it doesn't allocate.</summary>
    public AdsPlacementData? Placement
    {
        get
        {
            foreach (var name in placements)
            {
                if (Find(name) is { } placement && AdsManager.CanShowVideo(placement, isCustom: false, needVideo: true))
                    return placement;
            }
            return null;
        }
    }

    /// <summary>When the first placement becomes available again; null while it is.</summary>
    public DateTime? NextCycle => Find(placements[0]) is { } placement ? AdsManager.GetNextCycle(placement) : null;

    /// <summary>End of the cooldown; null when there is none. Called each frame, so it doesn't allocate.</summary>
    public DateTime? PauseEnd
    {
        get
        {
            if (!Preferences.Has(EndKey))
                return null;
            var end = Preferences.GetDate(EndKey) ?? BeginPause();
            return end > App.ServerTime ? end : null;
        }
    }

    private static Preferences Preferences => Host.Current.Get<Preferences>();

    private string StartKey { get; } = $"{key}AdStartTime";

    private string EndKey { get; } = $"{key}AdEndTime";

    public static AdsPlacementData? Find(string name)
    {
        var all = GameData.Current.AdsPlacements;
        for (var i = 0; i < all.Count; i++)
        {
            if (((DataRecord)all[i]).Name == name)
                return all[i];
        }
        return null;
    }

    /// <summary>Shows the video, reports its reward to the player and starts the cooldown. Returns null when no video is
    /// available.</summary>
    public Task? Watch() => Placement is not { } placement
        || PauseEnd != null ? null : AdsManager.ShowVideo(placement, isCustom: false).Then(() =>
    {
        if (placement.CurrencyReward.HardCurrency is > 0 and var gold)
            App.GameEvents?.NotificaDiamondReward(gold);
        if (placement.EnergyReward.Energy is > 0 and var fuel)
            App.GameEvents?.NotificaFuelReward(fuel);
        BeginPause();
    });

    private DateTime BeginPause()
    {
        var (now, end) = (App.ServerTime, App.ServerTime + pause);
        Preferences.Set(StartKey, now);
        Preferences.Set(EndKey, end);
        return end;
    }
}
