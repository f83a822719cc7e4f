using Duskroll.Data;
using Duskroll.Services;

namespace Duskroll.Battle.Net;

/// Chooses the flag that bots show to a player.
public static class BotFlagAbTestHelper
{
    /// None leaves the choice to chance.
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
