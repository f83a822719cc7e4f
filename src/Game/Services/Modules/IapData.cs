namespace Duskroll.Services.Modules;

/// <summary>The settings of the shop for real money. Without a public key nothing is sold.</summary>
public sealed class IapData : ModuleData
{
    public string AndroidPublicKey = "";

    public string XiaomiAppId = "";
    public string XiaomiAndroidPublicKey = "";
    public string CafeBazaarAndroidPublicKey = "";
    public string ItemId = "";
    public string SubscriptionId = "";
    public string SubscriptionIdUpgrade = "";

    /// <summary>What this run was given, else the settings that the game ships with.</summary>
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
