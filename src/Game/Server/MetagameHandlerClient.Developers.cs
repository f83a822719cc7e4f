/*
 * Sends commands that change server state for testing: its date, check-in days, merit, missions,
 * purchases and tokens. The methods yield only a bool through Tell, except OffsetMilitaryMerit,
 * which stores and returns the merit through AskForMerit.
 */
using Duskroll.Players.Records;
using Duskroll.Server.Routes;

namespace Duskroll.Server;

/// <summary>Developers' commands; production servers refuse them.</summary>
public sealed partial class MetagameHandlerClient
{
    /// <summary>
    /// The three date commands build their body with CreateMessage instead of CreateUserIdMessage,
    /// because the date belongs to the server and not to one player.
    /// </summary>
    [Unused]
    public NetworkCoroutineTask<bool> MockServerDate(int day) =>
        Tell(MetagameHandler.ChangeServerDatePlease, Hold.Nothing, () => CreateMessage(("day", day)));

    [Unused]
    public NetworkCoroutineTask<bool> ResetServerDate() => Tell(MetagameHandler.ResetServerDatePlease, Hold.Nothing, () => CreateMessage());

    [Unused]
    public NetworkCoroutineTask<bool> RollBackServerDate() =>
        Tell(MetagameHandler.RollbackServerDatePlease, Hold.Nothing, () => CreateMessage());

    [Unused]
    public NetworkCoroutineTask<bool> SkipCheckinDayCheat(int days) =>
        Tell(MetagameHandler.SkipCheckinDayPlease, Hold.Profile, ("days", days));

    /// <summary>
    /// AskForMerit puts the category ahead of "days" in the body and writes the returned merit into
    /// the profile's AllMilitaryMeritData. No further step is needed afterwards, hence the null
    /// callback.
    /// </summary>
    [Unused]
    public NetworkCoroutineTask<MilitaryMerit?> OffsetMilitaryMerit(int category, int days) =>
        AskForMerit(MetagameHandler.OffsetMilitaryMerit, category, null, ("days", days));

    [Unused]
    public NetworkCoroutineTask<bool> SkipPlayerScoreActivityPlease() => Tell(MetagameHandler.SetNewPlayerScroeExpiredPlease, Hold.Profile);

    [Unused]
    public NetworkCoroutineTask<bool> ShowAllMission() => Tell(MetagameHandler.DebugAllMission, Hold.Nothing);

    [Unused]
    public NetworkCoroutineTask<bool> RuPurchasePlease(string itemId) =>
        Tell(MetagameHandler.RuPurchasePlease, Hold.Profile, ("itemId", itemId));

    [Unused]
    public NetworkCoroutineTask<bool> RuPurchaseCanclePlease(string mailId) =>
        Tell(MetagameHandler.RuPurchaseCanclePlease, Hold.Profile, ("mailId", mailId));

    /// <summary>
    /// The count travels as "amount", although ExchangeToken sends its own as "num".
    /// </summary>
    [Unused]
    public NetworkCoroutineTask<bool> GiveUserToken(string tokenId, int num) =>
        Tell(UserHandler.GiveMeSomeTokenPlease, Hold.Profile, ("tokenId", tokenId), ("amount", num));
}
