using System.Collections;
using Duskroll.Engine.Web;

namespace Duskroll.Services.Promotion;

/// <summary>Picks this app's entry from the list of recommended games, and fetches its icon.</summary>
public abstract class BasePellixManager : IPellixManager
{
    private const string DEFAULT_ID = "default";

    private readonly Dictionary<string, Picture> _cacheIcons = [];

    public PellixConfigData? Config { get; private set; }

    public IReadOnlyDictionary<string, Picture> CacheIcons => _cacheIcons;

    private static string AppId => BuildInfo.Data?.ProductName ?? "";

    public abstract void Init();

    /// <summary>Entries by the app that shows them; one may be there for all others.</summary>
    public void CheckConfig(Dictionary<string, PellixConfigData> data)
    {
        Config = data.GetValueOrDefault(AppId) ?? data.GetValueOrDefault(DEFAULT_ID);
        Config?.url += App.PellixController.PellixeUrlStrAdd;
        App.PellixController.SetData(Config);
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
            Log.Info($"The other game's icon can't be had: {request.Error}");
    }
}
