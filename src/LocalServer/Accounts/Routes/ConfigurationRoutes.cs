using System.Text.Json.Nodes;
using Duskroll.Players.Records;
using Duskroll.Server.Routes;

namespace Duskroll.LocalServer.Accounts.Routes;

/// <summary>The game's configuration, and the captcha for suspected bots.</summary>
public static class ConfigurationRoutes
{
    private const int MaxWrongAnswers = 5;

    private static readonly TimeSpan _ban = TimeSpan.FromHours(1);

    [Route(MetagameHandler.GetMetadataHash)]
    public static JsonObject GetMetadataHash(AccountServer server, Client client) =>
        new() { ["shasum"] = client.ConfigurationHash = server.Configuration.Hash };

    [Route(MetagameHandler.ClearBotFlag)]
    public static BotDetectorCaptchaAnswer ClearBotFlag(Player player, AccountServer server, string answer)
    {
        if (server.Pages?.IsSolved(player.User.publicId, answer) == true)
        {
            (player.Account.IsTakenForBot, player.Account.WrongAnswers) = (false, 0);
            return new() { valid = true };
        }
        var isBanned = ++player.Account.WrongAnswers >= MaxWrongAnswers;
        if (isBanned)
            (player.User.bannedUntil, player.Account.WrongAnswers) = (player.Now + _ban, 0);
        return new() { banned = isBanned };
    }
}
