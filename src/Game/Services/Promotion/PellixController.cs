using Duskroll.Data;
using Duskroll.Engine.Web;
using Duskroll.Players;

namespace Duskroll.Services.Promotion;

/// <summary>Decides after which battles a recommended game is shown.</summary>
public sealed class PellixController : Component
{
    private const int FirstLevel = 5;

    private PellixConfigData? _config;

    /// <summary>Appended to each URL, to identify the referrer.</summary>
    public string PellixeUrlStrAdd { get; set; } = "";

    public void Init() => App.PellixManager.Init();

    public PellixConfigData? GetData() => _config;

    public void SetData(PellixConfigData? data) => _config = data;

    /// <summary>Null until the icon has been downloaded.</summary>
    public Picture? GetIcon() => _config == null ? null : App.PellixManager.CacheIcons.GetValueOrDefault(_config.icon);

    /// <summary>Only after the two most common modes, for experienced players, and once for each URL.</summary>
    public bool RewardAvailable(GameMode? mode) => mode is GameMode.FreeForAll or GameMode.DeathMatch
        && App.UserProfile is { PlayerLevel.Level: >= FirstLevel } player
        && _config != null && !player.PellixSaveUrl.Contains(_config.url);

    /// <summary>Returns whether the URL could be opened.</summary>
    public bool GotoUrl(string url) => Host.Get<Browser>().Open(url);
}
