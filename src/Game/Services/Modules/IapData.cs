namespace Duskroll.Services.Modules;

/// The settings of the shop for real money. Without a public key nothing is sold.
public sealed class IapData : ModuleData
{
    public string AndroidPublicKey = "";

    public string XiaomiAppId = "";
    public string XiaomiAndroidPublicKey = "";
    public string CafeBazaarAndroidPublicKey = "";
    public string ItemId = "";
    public string SubscriptionId = "";
    public string SubscriptionIdUpgrade = "";

    /// What this run was given, else the settings that the game ships with.
    public static IapData Data
    {
        get
        {
            if (!Host.Current.Has<IapData>())
                Host.Current.Put(Load<IapData>() ?? new IapData());
            return Host.Current.Get<IapData>();
        }
    }
}
