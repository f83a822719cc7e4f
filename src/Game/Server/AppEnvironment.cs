using Duskroll.Engine.Storage;
using Duskroll.Players;

namespace Duskroll.Server;

/// <summary>Addresses of one server environment, and the private id that this device's player has there.</summary>
public sealed class AppEnvironment
{
    private const string DefaultKey = "app.env.default";
    private const int LengthOfPublicGuid = 8;

    public EnvironmentType _type;
    public string _customName = "";
    public string _url = "";
    public string _assetsUrl = "";
    public string _metagameUrl = "";
    public string _reportUrl = "";
    public int _port;
    public bool _useSSL;

    /// <summary>Public ids of testers and game masters.</summary>
    public List<string> tester = [];
    public List<string> gameMasters = [];

    public enum EnvironmentType
    {
        Production,
        Staging,
        Development,
        Local,
        Custom,
    }

    [Unused]
    public EnvironmentType Type => _type;

    public string Name => _type == EnvironmentType.Custom ? _customName : _type.ToString();

    public string Title => string.IsNullOrEmpty(_customName) ? _type.ToString() : $"{_type} ({_customName})";

    public string HostUrl => _url;

    public int Port => _port;

    /// <summary>Updates <see cref="_useSSL"/> before each connection, for servers that may restart with or without TLS.</summary>
    public Func<bool>? FindSSL { get; init; }

    public bool UseSSL => _useSSL = FindSSL?.Invoke() ?? _useSSL;

    /// <summary>The player's private id: whoever has it can sign in. Empty before there is an account.</summary>
    public string GUID
    {
        get => Credentials.Get(KeyOf(Name)) ?? "";
        set => Credentials.Set(KeyOf(Name), value);
    }

    /// <summary>The first characters of <see cref="GUID"/>, for logs.</summary>
    public string PublicGUID => GUID is { Length: > LengthOfPublicGuid } guid ? guid[..LengthOfPublicGuid] : GUID;

    public bool isTester => App.UserProfile is { } profile && tester.Contains(profile.PublicId.ToString());

    public string OriginalAssetsUrl => _assetsUrl;

    [Unused]
    public string AssetsRepositoryUrl => $"{_assetsUrl}{BuildInfo.AppVersion}/android/";

    /// <summary>Base URL of the configuration files: ends with a slash, or is empty.</summary>
    public string MetagameRepositoryUrl => _metagameUrl;

    [Unused]
    public string ReportUrl => _reportUrl;

    private static ProtectedStore Credentials => Host.Current.Get<ProtectedStore>();

    public static string GetEnvironment() => nameof(EnvironmentType.Production);

    [Unused]
    public static void SwitchEnvironment(EnvironmentType type) => SwitchEnvironment(type.ToString());

    [Unused]
    public static void SwitchEnvironment(string name)
    {
        Host.Current.Get<Preferences>().Set(DefaultKey, name);
        Log.Info($"Environment switched to: {name}");
    }

    /// <summary>Deletes the private id that is stored for the current environment.</summary>
    [Unused]
    public static void ResetEnvironment()
    {
        Credentials.Delete(KeyOf(GetEnvironment()));
        Log.Info($"Environment reset: {GetEnvironment()}");
    }

    public bool isGM(UniqueId playerId) => gameMasters.Contains(playerId.ToString());

    [Unused]
    public void ClearGUID() => Credentials.Delete(KeyOf(Name));

    public override string ToString() => $"{Title} [Type={_type}, HostUrl={_url}, Port={_port}, UseSSL={_useSSL}, PublicGUID={PublicGUID}]";

    private static string KeyOf(string name) => "env.keychain." + name;
}
