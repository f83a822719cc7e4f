using Duskroll.Battle.Net;
using Duskroll.Engine.Interface;

namespace Duskroll.Battle.View.Hud;

/// <summary>Label that shows what leaving the battle now would cost, updated when it is enabled.</summary>
public sealed class HandleLeaveGameMessage : Component
{
    private TankNetworkManager? _networkManager;

    /// <summary>Message for the current state: players who are out of a battle without respawns keep their rewards.</summary>
    public static LocalizationKey GetMessage(TankNetworkManager battle) =>
        battle.ClientState.IsOut ? Texts.RewardsAfter
            : battle.Tournament != null ? Texts.LoseCupBattle
            : Texts.LoseRewards;

    protected override void OnCreated() => _networkManager = App.NetworkManager;

    protected override void OnEnabled()
    {
        if (_networkManager.Exists())
            Get<Label>()?.Text = GetMessage(_networkManager);
    }
}
