using Duskroll.Battle.Net;
using Duskroll.Engine.Interface;

namespace Duskroll.Battle.View.Hud;

/// <summary>Tells, whenever its label is shown, what leaving the battle now costs.</summary>
public sealed class HandleLeaveGameMessage : Component
{
    private TankNetworkManager? _networkManager;

    /// <summary>A battle that can still be won pays only those who stay.</summary>
    public static LocalizationKey GetMessage(TankNetworkManager battle) =>
        battle.GameRules is { CanRespawn: false } && battle.LocalController is { IsDead: true } ? Texts.RewardsAfter
            : battle.Tournament != null ? Texts.LoseCupBattle
            : Texts.LoseRewards;

    protected override void OnCreated() => _networkManager = App.NetworkManager;

    protected override void OnEnabled()
    {
        if (_networkManager.Exists())
            Get<Label>()?.Text = GetMessage(_networkManager);
    }
}
