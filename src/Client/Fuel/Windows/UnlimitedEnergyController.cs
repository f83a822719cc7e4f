using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Services.Modules;
using Duskroll.Shop;
using Duskroll.Ui;

namespace Duskroll.Fuel.Windows;

/// <summary>Offers a week of free fuel during a campaign from the remote configuration.</summary>
public static class UnlimitedEnergyController
{
    private const string PackName = "Week of Free Fuel";
    private const int BattlesBefore = 5;

    public static DateTime ExpirationDate => Campaign.EndDate;

    /// <summary>The pack on offer; null when the content doesn't have it.</summary>
    public static PackItemData? Offer => GameData.Current.Packs.FirstOrDefault(static pack => pack.Name == PackName);

    private static Config Campaign => RemoteConfig.Get("UnlimitedEnergy", Host.Current.Get<Config>());

    /// <summary>True when the campaign applies to this player. Called every frame.</summary>
    public static bool IsActive() =>
        Campaign is { Enabled: true } campaign && campaign.StartDate <= App.ServerTime && campaign.EndDate >= App.ServerTime
        && App.UserProfile is { HasFreeEnergy: false } profile && profile.Stats.Battles > BattlesBefore;

    public static void ShowWindow()
    {
        if (App.ScreenManager is not { } menus || App.UserProfile is not { HasFreeEnergy: false, Stats.Battles: > 0 }
            || Offer is not { } offer)
            return;
        var window = menus.Take<UnlimitedEnergyWindow>();
        window.Init(offer.CreatePackItem());
        menus.AppendWindow(window);
    }

    /// <summary>Time of the campaign; disabled by default.</summary>
    public sealed class Config
    {
        public bool Enabled { get; set; }

        public DateTime StartDate { get; set; }

        public DateTime EndDate { get; set; }
    }
}
