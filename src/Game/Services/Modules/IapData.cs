namespace Duskroll.Services.Modules;

/// <summary>Settings of in-app purchases. They are off without a public key.</summary>
public sealed class IapData : ModuleData
{
    public string AndroidPublicKey = "";

    public string XiaomiAppId = "";
    public string XiaomiAndroidPublicKey = "";
    public string CafeBazaarAndroidPublicKey = "";
    public string ItemId = "";
    public string SubscriptionId = "";
    public string SubscriptionIdUpgrade = "";

    /// <summary>Set by the host, otherwise loaded from the settings file.</summary>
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
