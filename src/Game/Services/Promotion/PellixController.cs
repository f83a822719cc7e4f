using Duskroll.Data;
using Duskroll.Engine.Web;
using Duskroll.Players;

namespace Duskroll.Services.Promotion;

/// <summary>Decides after which battles another game is recommended.</summary>
public sealed class PellixController : Component
{
    private const int FirstLevel = 5;

    private PellixConfigData? _config;

    /// <summary>Put behind each address, so that who keeps the other game knows who sent the player.</summary>
    public string PellixeUrlStrAdd { get; set; } = "";

    public void Init() => App.PellixManager.Init();

    public PellixConfigData? GetData() => _config;

    public void SetData(PellixConfigData? data) => _config = data;

    /// <summary>None until it has been fetched.</summary>
    public Picture? GetIcon() => _config == null ? null : App.PellixManager.CacheIcons.GetValueOrDefault(_config.icon);

    /// <summary>After the two common modes, to those who know the game, and each address once.</summary>
    public bool RewardAvailable(GameMode? mode) => mode is GameMode.FreeForAll or GameMode.DeathMatch
        && App.UserProfile is { PlayerLevel.Level: >= FirstLevel } player
        && _config != null && !player.PellixSaveUrl.Contains(_config.url);

    /// <summary>Whether it could be opened.</summary>
    public bool GotoUrl(string url) => Host.Get<Browser>().Open(url);
}
