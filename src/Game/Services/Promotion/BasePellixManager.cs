/*
 * Picks one entry from a dictionary of recommended games, publishes it through Config and
 * App.PellixController, and keeps its icon. A derived class supplies the dictionary to
 * CheckConfig, which starts PreloadImage as a routine, so the icon appears in CacheIcons some time
 * after Config is set.
 */
using System.Collections;
using Duskroll.Engine.Web;

namespace Duskroll.Services.Promotion;

/// <summary>Selects the recommended game for this app and downloads its icon.</summary>
public abstract class BasePellixManager : IPellixManager
{
    private const string DEFAULT_ID = "default";

    private readonly Dictionary<string, Picture> _cacheIcons = [];

    public PellixConfigData? Config { get; private set; }

    public IReadOnlyDictionary<string, Picture> CacheIcons => _cacheIcons;

    private static string AppId => BuildInfo.Data?.ProductName ?? "";

    public abstract void Init();

    /// <summary>Selects the entry for this app, or the default entry.</summary>
    public void CheckConfig(Dictionary<string, PellixConfigData> data)
    {
        Config = data.GetValueOrDefault(AppId) ?? data.GetValueOrDefault(DEFAULT_ID);
        // Changes the entry itself, so each call needs freshly read entries; otherwise the suffix
        // is appended again.
        Config?.url += App.PellixController.PellixeUrlStrAdd;
        App.PellixController.SetData(Config);
        // The cache outlasts the call, so an unchanged icon isn't downloaded again, while a failed
        // one is retried at the next check.
        if (Config != null && !_cacheIcons.ContainsKey(Config.icon))
            App.Instance.StartRoutine(PreloadImage(Config.icon));
    }

    private IEnumerator PreloadImage(string address)
    {
        using var request = new WebRequest(address).Send();
        yield return request;
        if (request.IsSuccess && Picture.Load(request.Data, address) is var icon && icon != Picture.Missing)
            _cacheIcons[address] = icon;
        else
            Log.Info($"Downloading the icon of a recommended game failed: {request.Error}");
    }
}
