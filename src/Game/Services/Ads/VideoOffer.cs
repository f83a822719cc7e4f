using System.Globalization;
using Duskroll.Data;
using Duskroll.Engine.Storage;
using Duskroll.Players;

namespace Duskroll.Services.Ads;

/// <summary>A gift for watching a video, offered somewhere in the menus. After each there is a pause, which outlives the run.</summary>
public sealed class VideoOffer(string key, TimeSpan pause, params string[] placements)
{
    /// <summary>So many cans have to be missing before a video for fuel is worth its time.</summary>
    public const int CansForFuel = 3;

    private const string DateForm = "MM/dd/yyyy HH:mm:ss";

    /// <summary>Fuel for a video, wherever it is offered.</summary>
    public static VideoOffer Fuel => new("Fuel", TimeSpan.FromMinutes(5), "Fuel Refill");

    /// <summary>The first of its placements that has a video now. The home screen asks in every frame, so it takes no memory.</summary>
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

    /// <summary>When its first placement has videos again, if all were seen.</summary>
    public DateTime? NextCycle => Find(placements[0]) is { } placement ? AdsManager.GetNextCycle(placement) : null;

    /// <summary>Until when there is none after the last one.</summary>
    public DateTime? PauseEnd
    {
        get
        {
            if (!Preferences.Has(EndKey))
                return null;
            if (!DateTime.TryParseExact(
                Preferences.GetText(EndKey), DateForm, CultureInfo.InvariantCulture, DateTimeStyles.None, out var end))
                end = BeginPause();
            return end > App.ServerTime ? end : null;
        }
    }

    private static Preferences Preferences => Host.Current.Get<Preferences>();

    private string EndKey => $"{key}AdEndTime";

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

    /// <summary>Shows the video, tells of what it paid, and begins the pause.</summary>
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
        Preferences.Set($"{key}AdStartTime", now.ToString(DateForm, CultureInfo.InvariantCulture));
        Preferences.Set(EndKey, end.ToString(DateForm, CultureInfo.InvariantCulture));
        Preferences.Save();
        return end;
    }
}
