using Duskroll.Data;
using Duskroll.Engine.Storage;
using Duskroll.Players;

namespace Duskroll.Shop.Windows;

/// <summary>Marks shells of the current version as new until the player has seen them in the store.</summary>
public static class NewShells
{
    private static Preferences Kept => Host.Current.Get<Preferences>();

    public static bool IsNew(AmmoData ammo) => ammo is { Standard: false, IsNewAdd: true } && Kept.GetText(KeyOf(ammo)).Length == 0;

    public static void MarkAsSeen(AmmoData ammo) => Kept.Set(KeyOf(ammo), "1");

    /// <summary>Preference key per player, since several can use this machine.</summary>
    private static string KeyOf(AmmoData ammo) => $"{App.UserProfile?.PublicId.ToGuid():N}_{ammo.UniqueId.ToGuid():N}";
}
