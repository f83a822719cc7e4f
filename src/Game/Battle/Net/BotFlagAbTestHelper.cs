using Duskroll.Data;
using Duskroll.Services;

namespace Duskroll.Battle.Net;

/// <summary>Chooses the flag that bots show to a player.</summary>
public static class BotFlagAbTestHelper
{
    /// <summary>None leaves the choice to chance.</summary>
    public static FlagData? GetBotFlag(FlagData? userFlag) =>
        ABTestManager.GetConfig<ABTestManager.BotFlagConfig>(ABTestManager.Test.BotsCountryFlag) switch
        {
            { Enabled: false } => null,
            { EnemyFlag: true } => GetEnemyFlag(userFlag),
            _ => userFlag,
        };

    public static FlagData? GetEnemyFlag(FlagData? userFlag) =>
        userFlag is { Enemys.Count: > 0 } ? userFlag.Enemys.RandomElement() : null;
}
