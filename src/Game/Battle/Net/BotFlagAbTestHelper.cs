using Duskroll.Data;
using Duskroll.Services;

namespace Duskroll.Battle.Net;

/// <summary>A/B test of the country flags that bots show.</summary>
public static class BotFlagAbTestHelper
{
    /// <summary>Returns null for a random flag.</summary>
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
